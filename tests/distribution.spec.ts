/*
 * Takes members through becoming a distributor and reading their earnings. The application tests
 * differ in who applies: someone who joins a hotel's staff, someone who was refused before, and
 * someone who first has to verify a phone number. Review decisions are made through a sandbox
 * request, and captcha and text message codes are looked up with the journey fixture, so no person
 * or phone is needed. The last test covers earnings that fail to load.
 */
import { expect, test } from './journey.ts'
import { signInWhenAsked } from './signIn.ts'

const HOME = '/#/pages/distributor/distributorIndex'

test('a member applies as staff of a hotel, is accepted, and sees their earnings', async ({
  page,
  context,
  journey,
}) => {
  const phone = '13800001006'
  // Gives the history an entry outside the distributor pages. Going back from the review notice
  // further down has to end up there and not in the form again.
  await page.goto('/')
  await page.goto(HOME)
  await signInWhenAsked(page, phone)

  await expect(page).toHaveURL(/distributorApply/)
  const send = page.getByRole('button', { name: '提交' })
  // Sending the empty form first shows that the hotel is asked for before anything is submitted.
  await send.tap()
  await expect(page.getByText('请选择酒店！')).toBeVisible()
  await page.getByPlaceholder('请选择酒店').tap()
  await page.getByPlaceholder('请输入所属门店').fill('揽云')
  await page.getByRole('button', { name: '云隐山揽云度假酒店' }).tap()
  await page.getByPlaceholder('请选择部门').tap()
  await page.getByRole('button', { name: '前厅部' }).tap()
  await page.getByPlaceholder('请填写职务').fill('前台')
  await page.getByPlaceholder('请填写姓名').fill('田知秋')

  // The response is lost, but the application has arrived.
  await journey.fault({ path: '/api/distribution/registerDistributorNew.json', kind: 'lost' })
  await send.tap()
  await expect(page.getByText('正在审核')).toBeVisible()
  await page.goBack()
  await expect(page).not.toHaveURL(/distributor/)

  // A member whose application is in review isn't asked to apply again.
  await page.goto('/#/pages/distributor/achievement')
  await expect(page.getByText('正在审核')).toBeVisible()
  // Changes the application on the back end, behind the page's back, so the reload is needed
  // before the new state can show.
  await context.request.post('/api/sandbox/distributor', { data: { phone, sta: 'I', sells: true } })
  await page.reload()
  await expect(page.getByRole('heading', { name: '分销中心' })).toBeVisible()
  await page.getByRole('button', { name: '下次再说' }).tap()
  await page.getByRole('button', { name: '我的业绩' }).first().tap()

  await expect(page.getByText('账户余额')).toBeVisible()
  await expect(page.getByText('14笔订单')).toBeVisible()
  // Both counts differ from the 14 orders seen before, so a tab that kept showing the previous
  // earnings would fail here.
  for (const [tab, count] of [
    ['门票', '12笔订单'],
    ['组合', '3笔订单'],
  ] as const) {
    await page.getByRole('tab', { name: tab }).tap()
    await expect(page.getByText(count)).toBeVisible()
  }
  const heading = page.getByRole('heading', { name: /年\d\d月.*笔订单/ })
  // Remember the heading before another month is chosen. The test needs no fixed month this way
  // and works on whatever day it runs.
  const thisMonth = await heading.innerText()
  await page.getByRole('button', { name: '选择月份' }).tap()
  await page.getByRole('menuitem').nth(1).tap()
  await expect(heading).not.toHaveText(thisMonth)
  await expect(page.getByText('状态：已结算').filter({ visible: true }).first()).toBeVisible()
})

test('a member whose application was refused reads why, and applies again', async ({ page, journey }) => {
  await journey.signIn('13800001022')
  await page.goto(HOME)
  await expect(page.getByText('姓名与会员信息不一致')).toBeVisible()
  await page.getByRole('button', { name: '点此重新申请' }).tap()
  // They had applied for themselves, so the form has no field for a hotel.
  await expect(page.getByPlaceholder('请填写姓名')).toBeVisible()
  // This holds on an empty page too, so it has to follow the check that the name field is visible.
  await expect(page.getByPlaceholder('请选择酒店')).toBeHidden()
  await page.getByPlaceholder('请填写姓名').fill('杨布云')
  await page.getByRole('button', { name: '提交' }).tap()
  await expect(page.getByRole('heading', { name: '分销中心' })).toBeVisible()
})

test('a member without a card has to verify their phone number', async ({ page, journey }) => {
  await page.goto('/#/pages/distributor/distributorApply')
  await signInWhenAsked(page, '13800001007')
  await page.getByPlaceholder('请选择酒店').tap()
  // Leaves a started hotel application behind. The second form below must not pick up anything
  // from it.
  await page.getByRole('button', { name: '云隐山揽云度假酒店' }).tap()

  // Applying for oneself is a separate application: nothing is restored there, and no hotel is sent.
  await page.goto('/#/pages/my/main')
  await page.getByRole('button', { name: '成为分销员' }).tap()
  const name = page.getByPlaceholder('请填写姓名')
  // Wait until the form has filled in a name by itself. If the test typed earlier, the late value
  // could overwrite what it typed.
  await expect(name).toHaveValue(/./)
  await expect(page.getByText('已为您恢复上次未保存的内容')).toBeHidden()
  await name.fill('龙黎')
  const send = page.getByRole('button', { name: '提交' })
  await send.tap()
  await expect(page.getByText('请输入验证码', { exact: true })).toBeVisible()

  await page.getByRole('button', { name: '获取验证码' }).tap()
  const dialog = page.getByRole('dialog').filter({ hasText: '图形验证码' })
  await expect(dialog.getByRole('img', { name: '图形验证码' })).toBeVisible()
  // The captcha is looked up once its picture is visible, so that the code belongs to the picture
  // on the screen.
  await dialog.getByPlaceholder('请输入右侧验证码').fill((await journey.look<{ captcha: string }>('codes')).captcha)
  await dialog.getByRole('button', { name: '获取验证码' }).tap()
  // The button now counts down, with a name such as "59S", which shows that the text message was
  // requested.
  await expect(page.getByRole('button', { name: /^\d+S$/ })).toBeVisible()
  const code = page.getByPlaceholder('请输入短信验证码')
  // A wrong code comes first: the refusal has to leave the form usable, so that the right code can
  // be sent from the same page.
  await code.fill('000000')
  await send.tap()
  await expect(page.getByText('短信验证码错误')).toBeVisible()
  await code.fill((await journey.look<{ sms: string }>('codes')).sms)
  // The request is recognised by its body, since the operation's name is looked for there and not
  // in the address. Requests without a body give undefined, which Boolean turns into false. The
  // wait starts before the tap so that the request can't slip past.
  const sent = page.waitForRequest((request) => Boolean(request.postData()?.includes('registerDistributorNew')))
  await send.tap()
  expect((await sent).postData()).not.toContain('VH2001')
  await expect(page.getByRole('heading', { name: '分销中心' })).toBeVisible()
})

test('earnings that fail to load offer a retry', async ({ page, journey }) => {
  await journey.signIn()
  // The page loads the balance and the orders with separate requests. Each gets a fault of its
  // own, which is why two retry buttons are expected.
  await journey.fault({ path: '/api/distribution/myPerformance', kind: 'failed' })
  await journey.fault({ path: '/api/distribution/achievementAjax', kind: 'failed' })
  await page.goto('/#/pages/distributor/achievement')
  const retry = page.getByRole('button', { name: '重新加载' })
  await expect(retry).toHaveCount(2)
  // A failed request must not look like earnings of zero.
  await expect(page.getByText('¥0')).toHaveCount(0)
  await retry.first().tap()
  // The locator is looked up again for each tap, so once the first button has gone, this one
  // reaches the other.
  await retry.first().tap()
  await expect(page.getByText('账户余额')).toBeVisible()
  await expect(page.getByText('14笔订单')).toBeVisible()

  // On a weak signal, a distributor who comes back still finds the earnings of all tabs that were open.
  await page.getByRole('tab', { name: '门票' }).tap()
  await expect(page.getByText('12笔订单')).toBeVisible()
  await page.getByRole('button', { name: '我的分销' }).tap()
  await expect(page.getByRole('heading', { name: '分销中心' })).toBeVisible()
  // Nine failures are more than one visit should use up, so automatic retries fail as well, and
  // the counts seen after going back can't come from a new response.
  await journey.fault({ path: '/api/distribution/achievementAjax', kind: 'failed', times: 9 })
  await page.goBack()
  await page.getByRole('tab', { name: '客房' }).tap()
  await expect(page.getByText('14笔订单')).toBeVisible()
})
