/*
 * Covers the visitor's saved travellers and addresses, both in the address book and in the pickers
 * that a checkout uses. Most tests disturb a request (refused, slow, lost, held back or answered
 * late) and then look at the list, to see that it agrees with what the back end has saved. Others
 * leave or reload a form halfway, to see what is kept and what must not be. Entries are mostly
 * found by their text, so a changed name or street is also the proof that a change has arrived.
 */
import type { Page, Route } from '@playwright/test'
import { expect, holdRequests, test } from './journey.ts'
import { signInWhenAsked } from './signIn.ts'

/**
 * The text matches any part of the card. A locator searches again at each use, so after a change
 * of name the old name finds nothing and the new name finds the card.
 */
const card = (page: Page, text: string) => page.locator('.card').filter({ hasText: text })

test('a visitor adds a traveller by a photo of the identity card, and loses nothing if saving is refused', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  await page.goto('/#/pages/myPKG/contacts/main')
  await page.getByRole('button', { name: '添加常用联系人' }).tap()
  // Closes a hint over the form. The other tests that open a traveller's form store
  // `scan-mask-show` beforehand and don't meet it.
  await page.getByRole('button', { name: '我知道了' }).tap()

  await page.getByRole('button', { name: '拍照识别证件' }).tap()
  // The file holds nothing but zero bytes, so only its size differs between the calls: with 100
  // bytes the card is refused, with 3000 it is recognised.
  const choose = async (bytes: number) => {
    const chooser = page.waitForEvent('filechooser')
    await page.getByRole('button', { name: '拍摄正面' }).tap()
    await (await chooser).setFiles({ name: 'card.jpg', mimeType: 'image/jpeg', buffer: Buffer.alloc(bytes) })
  }
  await choose(100)
  await expect(page.getByText('请重新上传清晰的证件照正面')).toBeVisible()
  await page.getByRole('button', { name: '我知道了' }).tap()
  await choose(3000)
  const popup = page.getByRole('dialog').filter({ hasText: '请拍照并上传您的身份证照片' })
  await expect(popup.getByLabel('姓名')).toHaveValue('周云起')
  await popup.getByRole('button', { name: '提交' }).tap()

  await expect(page.getByLabel('证件类型')).toHaveValue('身份证')
  const save = page.getByRole('button', { name: '保存', exact: true })
  // The card has supplied the name and the number, but the phone number is still missing.
  await expect(save).toBeDisabled()
  // The country code and the spaces are dropped: the restored form below shows `13900007788`.
  await page.getByLabel('手机号').fill('+86 139 0000 7788')
  await journey.fault({ path: '/merchant/contact/createContact', kind: 'refused', message: '系统维护中' })
  await save.tap()
  await expect(page.getByText('系统维护中')).toBeVisible()

  // Even a visitor who leaves by mistake gets everything back.
  await page.goBack()
  await page.getByRole('button', { name: '添加常用联系人' }).tap()
  await expect(page.getByText('已为您恢复上次未保存的内容')).toBeVisible()
  await expect(page.getByLabel('手机号')).toHaveValue('13900007788')
  // The fault was for one request, so this save succeeds. The second click must not add a second
  // traveller, which the count below checks.
  await save.dblclick()
  await expect(card(page, '周云起')).toContainText('139****7788')
  await expect(card(page, '周云起')).toHaveCount(1)

  await page.getByRole('button', { name: '添加常用联系人' }).tap()
  // A successful save ends the draft. A new form has to start empty, and no `draft/` key may be
  // left in the session's storage.
  await expect(page.getByLabel('手机号')).toHaveValue('')
  expect(await page.evaluate(() => Object.keys(sessionStorage).filter((key) => key.startsWith('draft/')))).toEqual([])
})

test('the number of an identity card is typed on its own keyboard', async ({ page, journey }) => {
  await journey.signIn()
  await journey.remember({ 'scan-mask-show': true })
  await page.goto('/#/pages/myPKG/contacts/addContacts?contactId=8002')
  const number = page.getByLabel('证件号')
  // 4 + 14 characters: a complete number of 18.
  await expect(number).toHaveValue(/^5299.{14}$/)
  await number.tap()
  // Puts the cursor at the end, so that the delete key takes the last character.
  await number.press('End')
  // Taps a key of the on-screen keyboard. The match is exact, so that `1` can't find a key with a
  // longer label.
  const press = (key: string) => page.locator('.van-key').getByText(key, { exact: true }).tap()
  await page.locator('.van-key--delete').tap()
  // Deleting has left 17 characters, and `3` makes it 18 again. The `X` after it is one too many
  // and is ignored.
  await press('3')
  await press('X')
  // The number is complete: no more characters are accepted.
  await expect(number).toHaveValue(/^5299.{13}3$/)
  // Selects the first four characters, which `1` then replaces: 18 - 4 + 1 = 15. Now there is room
  // for the `X`, which has to land behind the `1` and not at the end, and the number has 16
  // characters.
  await number.evaluate((input: HTMLInputElement) => input.setSelectionRange(0, 4))
  await press('1')
  await press('X')
  await expect(number).toHaveValue(/^1X.{13}3$/)
  await page.getByText('完成').tap()

  await page.getByRole('button', { name: '保存', exact: true }).tap()
  // With its 16 characters the number can't be saved.
  await expect(page.getByText('请输入有效的身份证号码')).toBeVisible()

  // On a small phone the popup moves up for the keyboard, and stays there until a tap below the field has been handled.
  await page.setViewportSize({ width: 320, height: 568 })
  await page.getByRole('button', { name: '拍照识别证件' }).tap()
  const popup = page.getByRole('dialog')
  await popup.getByLabel('姓名').fill('林小山')
  await popup.getByLabel('证件号').tap()
  // The spaces are removed when the number is taken over into the form.
  await popup.getByLabel('证件号').fill('529902 20150708 370X')
  await popup.getByRole('button', { name: '提交' }).tap()
  // The popup has a field with the same label. `first` keeps the locator from failing while both
  // are in the page.
  await expect(number.first()).toHaveValue('52990220150708370X')
})

test('the default traveller changes only if the back end accepts it', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto('/#/pages/myPKG/contacts/main')
  // Each card has a radio button that marks the default traveller.
  const isDefault = (name: string) => card(page, name).getByRole('radio')
  await expect(isDefault('林疏桐')).toBeChecked()

  // After the refusal the mark has to be where it was, on the old default, and not on the card
  // that was tapped.
  await journey.fault({ path: '/merchant/contact/updateContact', kind: 'refused', message: '设置失败了' })
  await isDefault('苏晚晴').tap()
  await expect(page.getByText('设置失败了')).toBeVisible()
  await expect(isDefault('林疏桐')).toBeChecked()
  await expect(isDefault('苏晚晴')).not.toBeChecked()

  // The code says success but `data` is false, so nothing was saved. The page has to treat this as
  // a failure and show the message. With `times: 1` the next tap reaches the back end again.
  const notSaved = { errorCode: '00000', message: '没有保存', data: false }
  await page.route('**/contact/updateContact', (route) => route.fulfill({ json: notSaved }), { times: 1 })
  await isDefault('苏晚晴').tap()
  await expect(page.getByText('没有保存')).toBeVisible()
  await expect(isDefault('林疏桐')).toBeChecked()

  await isDefault('苏晚晴').tap()
  await expect(page.getByText('设置成功')).toBeVisible()
  await expect(isDefault('林疏桐')).not.toBeChecked()

  await card(page, '苏晚晴').getByRole('button', { name: '删除' }).tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(card(page, '苏晚晴')).toBeHidden()
  await page.reload()
  // The back end has deleted her as well, and there is no default traveller now.
  await expect(page.getByRole('radio')).toHaveCount(3)
  // The count of three above has already waited for the list. On a page that is still loading,
  // this check would pass without proving anything.
  await expect(page.locator('[role=radio][aria-checked=true]')).toHaveCount(0)
})

test('an address can still be changed after the phone has ended the app', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto('/#/pages/myPKG/contacts/main?tab=1')
  await card(page, '望平街道').getByRole('button', { name: '编辑' }).tap()
  await page.getByLabel('详细地址').fill('望平街道滨河路79号')
  // The reload stands for the app being ended: what was in memory is gone. Both the address being
  // edited and the typed change have to come back.
  await page.reload()
  await expect(page.getByLabel('收货人')).toHaveValue('林见山')
  await expect(page.getByLabel('详细地址')).toHaveValue('望平街道滨河路79号')
  await page.getByRole('button', { name: '保存', exact: true }).tap()
  await expect(card(page, '滨河路79号')).toBeVisible()
  // Still two addresses, so the form has remembered which one it was changing and hasn't added a
  // third.
  await expect(page.locator('.card')).toHaveCount(2)
})

test('an address that is too long for its field stays whole, and can only be shortened', async ({ page, journey }) => {
  await journey.signIn()
  const street = '望平街道滨河路77号'
  const long = street.repeat(12)
  // Passes requests on to the back end and changes only the text of the answer. `replace` with a
  // string changes the first match only. The street has 10 characters, so the long one has 120.
  await page.route('**/marlix/get', async (route) => {
    const response = await route.fetch()
    await route.fulfill({ response, body: (await response.text()).replace(street, long) })
  })
  await page.goto('/#/pages/myPKG/contacts/main?tab=1')
  await card(page, street).getByRole('button', { name: '编辑' }).tap()
  const field = page.getByLabel('详细地址')
  await expect(field).toHaveValue(long)
  // Moves the cursor to the start. A character typed there must neither be added nor push one off
  // the end.
  await field.press('Control+Home')
  await field.pressSequentially('东')
  await expect(field).toHaveValue(long)
  // Deleting is allowed although the rest, 119 characters, is still long. Only the first character
  // may go.
  await field.press('Delete')
  await expect(field).toHaveValue(long.slice(1))
  await page.getByLabel('手机号').fill('13900001001')
  const saved = page.waitForRequest(/marlix\/post$/)
  await page.getByRole('button', { name: '保存', exact: true }).tap()
  // The address is in a JSON text inside the JSON body, so its closing quote is escaped. With a
  // quote on either side, the check fails if the value was cut or has anything added.
  expect((await saved).postData()).toContain(`"${long.slice(1)}\\"`)
  // The list may still be reloading.
  await page.unrouteAll({ behavior: 'ignoreErrors' })
})

test('a form that is left while it is being saved doesn’t block others, and its changes show in the list', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  await journey.remember({ 'scan-mask-show': true })
  const save = page.getByRole('button', { name: '保存', exact: true })
  await page.goto('/#/pages/myPKG/contacts/main')
  await card(page, '林见山').getByRole('button', { name: '编辑' }).tap()
  await page.getByLabel('姓名').fill('林小山')
  // Holds only the first such request, until `goOn` is called. The second traveller's save below
  // uses the same address and goes through.
  const goOn = await holdRequests(page, '**/contact/updateContact', { times: 1 })
  await save.tap()
  await page.goBack()
  // This traveller's change is still on its way, so another change to the same one is turned down
  // with a message.
  await card(page, '林见山').getByRole('radio').tap()
  await expect(page.getByText('您的修改正在保存，请稍候')).toBeVisible()
  await card(page, '苏晚晴').getByRole('button', { name: '编辑' }).tap()
  await page.getByLabel('姓名').fill('苏小晴')
  await save.tap()
  await expect(card(page, '苏小晴')).toBeVisible()
  // The held change hasn't been made yet, so the old name is still right. The new one may show
  // only after `goOn`.
  await expect(card(page, '林见山')).toBeVisible()
  goOn()
  await expect(card(page, '林小山')).toBeVisible()

  await page.getByRole('tab', { name: '收货地址' }).tap()
  await card(page, '望平街道').getByRole('button', { name: '编辑' }).tap()
  await page.getByLabel('详细地址').fill('望平街道滨河路79号')
  // The same for an address: the visitor is back on the list before the slow save has finished,
  // and the list has to catch up by itself.
  await journey.fault({ path: '/api/member/shippingAddress', kind: 'slow' })
  await save.tap()
  await page.goBack()
  await expect(card(page, '滨河路79号')).toBeVisible()
})

test('a new address never overwrites the one that was open before', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto('/#/pages/myPKG/contacts/main?tab=1')
  // Opens an existing address and leaves it again. If the form kept hold of it, the save further
  // down would change this address instead of adding one.
  await card(page, '望平街道').getByRole('button', { name: '编辑' }).tap()
  await page.getByRole('button', { name: '取消' }).tap()

  // A checkout opens the form directly.
  await page.evaluate(() => (location.hash = '#/pages/myPKG/contacts/addAddr'))
  // Changing only the hash doesn't reload the page, so whatever the app had in memory is still
  // there. The heading has to be the one for a new address nevertheless.
  await expect(page.getByRole('heading', { name: '新增常用地址' })).toBeVisible()
  await page.getByLabel('收货人').fill('田禾')
  // This has eleven digits too, so it is refused for its beginning and not for its length.
  await page.getByLabel('手机号').fill('12900001001')
  const save = page.getByRole('button', { name: '保存', exact: true })
  await save.tap()
  await expect(page.getByText('手机号码格式不正确!')).toBeVisible()
  await page.getByLabel('手机号').fill('13900001001')
  await page.getByLabel('所在地区').tap()
  // The three levels are picked in turn. Each tap waits until its region is in the list.
  for (const region of ['贵州省', '遵义市', '红花岗区']) await page.getByRole('listitem').getByText(region).tap()
  await expect(page.getByLabel('所在地区')).toHaveValue('贵州省遵义市红花岗区')
  await page.getByLabel('详细地址').fill('老城街道子尹路1号')
  // Refuse both the search for an equal address, whose failure doesn't prevent saving, and the save itself.
  await journey.fault({ path: '/api/member/shippingAddress', kind: 'refused', message: '地址服务繁忙', times: 2 })
  await save.tap()
  await expect(page.getByText('地址服务繁忙')).toBeVisible()
  // Both refusals are used up by now, so the same form can be saved without typing anything again.
  await save.tap()
  await expect(page.getByText('保存成功')).toBeVisible()
  // The two addresses from before and the new one: none was overwritten.
  await expect(page.locator('.card')).toHaveCount(3)
})

test('an address can be picked for a checkout, but not in the address book itself', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto('/tests/gallery/index.html#/gallery/Travellers')
  await page.getByRole('button', { name: '收货地址' }).tap()
  // In the picker there are no tabs, so a checkout that wants an address can't end up among the
  // travellers.
  await expect(page.getByRole('tab')).toHaveCount(0)
  // The address chosen so far is marked before another is tapped.
  await expect(page.locator('.card.active')).toContainText('林城东路')
  await page.getByRole('button', { name: /望平街道/ }).tap()
  await expect(page.getByRole('button', { name: '收货地址' })).toContainText('望平街道滨河路77号')

  await page.goto('/#/pages/myPKG/contacts/main?tab=1')
  await page.getByText('望平街道').tap()
  // The tab is still there after the tap, so in the address book nothing was picked and the page
  // hasn't been left.
  await expect(page.getByRole('tab', { name: '收货地址' })).toBeVisible()
})

test('a traveller who is added while the list is loading appears in it', async ({ page, journey }) => {
  await journey.signIn()
  await journey.remember({ 'scan-mask-show': true })
  // The promise's function runs at once, so `arrive` is already the real `resolve` when the route
  // is set up.
  let arrive = () => {}
  const late = new Promise<void>((resolve) => (arrive = resolve))
  // Gets the answer straight away but delivers it only after `arrive`. The list it carries was
  // therefore read before the new traveller was saved, and doesn't contain him.
  const holdBack = async (route: Route) => {
    const response = await route.fetch()
    await late
    await route.fulfill({ response })
  }
  await page.route('**/contact/queryList', holdBack, { times: 1 })
  await page.goto('/tests/gallery/index.html#/gallery/Travellers')
  const picker = page.locator('.contact').filter({ hasText: '游客信息' })
  await picker.getByRole('button', { name: '新增/更换' }).tap()
  // The visitor may already have travellers: the dialog waits for them instead of opening the form.
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('button', { name: '添加常用联系人信息' }).tap()
  await page.getByLabel('姓名').fill('田小满')
  await page.getByLabel('手机号').fill('13900001111')
  await page.getByRole('button', { name: '保存', exact: true }).tap()
  // The first answer is still held back here, so this list can't come from it.
  await expect(dialog.getByRole('checkbox', { name: '林疏桐' })).toBeChecked()
  // Now the outdated list arrives. It must not replace the newer one, which the dialog shows when
  // it is opened again.
  arrive()
  await dialog.getByRole('button', { name: '取消' }).tap()
  await picker.getByRole('button', { name: '新增/更换' }).tap()
  await expect(dialog.getByRole('checkbox', { name: '田小满' })).toBeVisible()
})

test('a checkout takes people from the visitor’s saved travellers', async ({ page, journey }) => {
  await journey.signIn()
  await journey.remember({ 'scan-mask-show': true })
  await page.goto('/tests/gallery/index.html#/gallery/Travellers')
  const picker = page.locator('.contact').filter({ hasText: '游客信息' })
  /** Every choice that the checkout has received, the oldest first. */
  const told = page.getByLabel('游客', { exact: true })
  // In this text ` | ` separates one choice from the next, and `、` the people within a choice.
  await expect(told).toHaveText('林疏桐')

  await page.locator('.van-stepper__plus').tap()
  await picker.getByRole('button', { name: '新增/更换' }).tap()
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('checkbox', { name: '苏晚晴' }).tap()
  await dialog.getByRole('button', { name: '添加常用联系人信息' }).tap()
  await expect(page).toHaveURL(/addContacts/)
  // The form was a page of its own, and going back has to bring up the dialog again, still open.
  await page.goBack()
  // The travellers who were ticked before still are.
  await dialog.getByRole('checkbox', { name: '林见山' }).tap()
  await dialog.getByRole('checkbox', { name: 'Claire Moore' }).tap()
  await dialog.getByRole('button', { name: '确定' }).tap()
  // Four people were ticked or tapped, but the last one isn't taken: three is the limit here. The
  // order isn't that of the taps either, as the third person was tapped before the second.
  await expect(told).toHaveText('林疏桐 | 林疏桐、林见山、苏晚晴')

  await picker.getByRole('button', { name: '编辑' }).nth(2).tap()
  await page.getByLabel('姓名').fill('苏小晴')
  await page.getByRole('button', { name: '保存', exact: true }).tap()
  // Only the end of the text is matched, which is the latest choice. The checkout has to receive
  // the new name without the traveller being chosen again.
  await expect(told).toHaveText(/林疏桐、林见山、苏小晴$/)

  await picker.getByRole('button', { name: '编辑' }).first().tap()
  await page.getByRole('button', { name: '删除' }).tap()
  await page.getByRole('button', { name: '确定' }).tap()
  // A deleted traveller also leaves the choice, and the checkout is told of it.
  await expect(told).toHaveText(/ \| 林见山、苏小晴$/)
  // The others are still chosen after the list has reloaded.
  await expect(picker.getByRole('button', { name: '林见山', exact: true })).toHaveAttribute('aria-pressed', 'true')

  await page.getByRole('spinbutton').fill('1')
  await page.getByRole('spinbutton').blur()
  await expect(page.getByText('当前购买数量为1')).toBeVisible()
  // With a quantity of 1, the choice is cut from two people to the first of them.
  await expect(told).toHaveText(/ \| 林见山、苏小晴 \| 林见山$/)
  await picker.getByRole('button', { name: '苏小晴', exact: true }).tap()
  // At the limit, a further tap gives a message and doesn't swap the people.
  await expect(page.getByText('最多可选1项')).toBeVisible()
})

test('a traveller is added once, and deleted once, even if the responses are lost', async ({ page, journey }) => {
  await journey.signIn()
  await journey.remember({ 'scan-mask-show': true })
  await page.goto('/#/pages/myPKG/contacts/main')
  await page.getByRole('button', { name: '添加常用联系人' }).tap()
  await page.getByLabel('姓名').fill('秦知春')
  await page.getByLabel('手机号').fill('13800000009')
  // The back end creates the traveller, but the page gets no answer. The save has to end in
  // success all the same, with one entry and not two.
  await journey.fault({ path: '/contact/createContact', kind: 'lost' })
  await page.getByRole('button', { name: '保存' }).tap()
  await expect(page.getByText('保存成功')).toBeVisible()
  await expect(page.getByText('秦知春')).toHaveCount(1)

  // The deletion has been made as well, although its response is lost.
  const card = page.locator('section').filter({ hasText: '秦知春' })
  await journey.fault({ path: '/contact/deleteContact', kind: 'lost' })
  // In this test `card` is a locator and hides the helper of the same name.
  await card.getByRole('button', { name: '删除' }).tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(card).toHaveCount(0)
})

test('an address that is open for editing closes when a different visitor signs in', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto('/#/pages/myPKG/contacts/main?tab=1')
  await expect(page.getByText('林城东路')).toBeVisible()
  const edit = page.getByRole('button', { name: '编辑' }).first()
  await edit.tap()
  // The address was opened under a valid session that ends here, so the save is the first step to
  // ask for signing in.
  await page.request.post('/api/sandbox/expire')
  const save = page.getByRole('button', { name: '保存' })
  // Turns down the request to sign in. It is needed twice, because going back to the list asks
  // again.
  const decline = () => page.getByRole('dialog').getByRole('button', { name: '取消' }).tap()
  await save.tap()
  await decline()
  await page.goBack()
  await decline()
  // The same applies if the address was opened after the session had expired.
  await edit.tap()
  await save.tap()
  // Signs in as someone other than the visitor whose address is open. The form has to close
  // unsaved, and the list must show the new visitor's addresses, of which there are none.
  await signInWhenAsked(page, '13800001006')
  await expect(page.getByText('添加收货地址')).toBeVisible()
  await expect(page.getByText('林城东路')).toBeHidden()
})
