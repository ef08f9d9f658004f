/*
 * Walks a member through verifying a payout account: from a withdrawal that is held back, through
 * the form and the photo page, and back to the withdrawal. The tests check both what the pages
 * show and what leaves the app, using the list that `sentAccounts` fills while the page runs.
 * Faults are set just before the action whose request they should hit, so moving such a line
 * changes which request fails. Opening or reloading the form or the photo page brings up a prompt
 * again, which `agree` has to confirm before the fields are used.
 */
import type { Locator, Page } from '@playwright/test'
import type { PhotoCopies } from '../src/pages/distributor/account/api'
import type { PayoutAccount } from '../src/pages/distributor/payout'
import { expect, test } from './journey.ts'

const FORM = '/#/pages/distributor/bindingCard'
const PHOTOS = '/#/pages/distributor/bindingBankCard'
/**
 * `sentAccounts` compares this with the end of a request's path, and `journey.fault` takes it as
 * it stands.
 */
const SAVE = '/api/distribution/distributorAccount.json'
const LOOK = '/api/distribution/findMxDistributorAccount.json'

/**
 * The title inside the image names its side, so a decoded Base64 copy still tells which photo was
 * sent.
 */
const photo = (name: string) => ({
  name: `${name}.svg`,
  mimeType: 'image/svg+xml',
  buffer: Buffer.from(`<svg xmlns="http://www.w3.org/2000/svg" width="9" height="6"><title>${name}</title></svg>`),
})

async function choose(page: Page, side: string) {
  // The wait starts before the tap and is awaited after it. Otherwise the chooser could open
  // before anyone listens.
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: side }).tap()
  await (await chooser).setFiles(photo(side))
}

/** Collects the accounts that the app sends to the vendor. */
function sentAccounts(page: Page) {
  // Returned while still empty and filled by the listener, so a test must call this before the
  // first save and read the list afterwards.
  const sent: (PayoutAccount & PhotoCopies)[] = []
  page.on('request', (request) => {
    // The body of such a POST names the vendor's path and holds the actual content as a string.
    // Other requests give `{}`, whose missing path is skipped below.
    const { path, bodyParams } = (
      request.method() === 'POST' && /marlix/.test(request.url()) ? request.postDataJSON() : {}
    ) as Record<string, string>
    // `bodyParams` is JSON within JSON, so it needs a second parse.
    if (path?.endsWith(SAVE)) sent.push(JSON.parse(bodyParams!))
  })
  return sent
}

const agree = (page: Page) => page.getByRole('button', { name: '已确认' }).tap()
/**
 * Matches the text anywhere in a dialog, not just in its title.
 */
const alertOf = (page: Page, title: string): Locator => page.getByRole('dialog').filter({ hasText: title })
const confirm = (page: Page, title: string) => alertOf(page, title).getByRole('button', { name: '确定' }).tap()

test('a withdrawal requires a verified account, and a refused form keeps its fields and photos', async ({
  page,
  journey,
}) => {
  const sent = sentAccounts(page)
  await journey.signIn('13800001003')
  await page.goto('/#/pages/distributor/exchange')
  await page.getByRole('button', { name: '下次再说' }).tap()
  const balance = page.getByText(/^¥[\d.]+ 可提取/)
  // For "¥250.5 可提取", `slice` drops the currency sign and `parseFloat` stops at the space, which
  // gives 250.5.
  const before = parseFloat((await balance.innerText()).slice(1))
  const amount = page.getByLabel('请输入提取积分')
  await amount.fill('100')
  const send = page.getByRole('button', { name: '提交' })
  await send.tap()
  await confirm(page, '实名后才能提现')
  await agree(page)
  await send.tap()
  await expect(page.getByText('请输入姓名')).toBeVisible()

  // Makes the upload of the front photo fail. The form must still send that photo, as the check of
  // `sent[1]` shows.
  await journey.fault({ path: 'upload-api/upload', kind: 'failed' })
  await choose(page, '人像面')
  await expect(page.getByText('上传失败')).toBeVisible()
  await choose(page, '国徽面')
  await page.getByPlaceholder('请输入您身份证上的姓名').fill('石清和')
  await page.getByPlaceholder('请输入您的手机号码').fill('13800001003')
  await page.getByRole('button', { name: '获取验证码' }).tap()
  const dialog = alertOf(page, '图形验证码')
  await expect(dialog.getByRole('img', { name: '图形验证码' })).toBeVisible()
  // The captcha is read after its image is visible, because the code has been issued by then.
  await dialog.getByPlaceholder('请输入右侧验证码').fill((await journey.look<{ captcha: string }>('codes')).captcha)
  await dialog.getByRole('button', { name: '获取验证码' }).tap()
  // The countdown, such as "59S", shows that the text message was requested, so its code can be
  // looked up next.
  await expect(page.getByRole('button', { name: /^\d+S$/ })).toBeVisible()
  await page.getByPlaceholder('请输入短信验证码').fill((await journey.look<{ sms: string }>('codes')).sms)
  await page.getByPlaceholder('请输入您的身份证号码').fill('522201199003074518')
  // One character shorter than the name on the identity card, which makes the vendor refuse the
  // account below.
  await page.getByPlaceholder('请输入您的收款人户名').fill('石清')
  await page.getByPlaceholder('请输入您的收款人手机').fill('13800001003')

  await page.getByPlaceholder('请输入您的收款银行名称').tap()
  // Wait for the full list before filtering. Otherwise the check that this bank is hidden would
  // also pass on a list that hasn't loaded.
  await expect(page.getByRole('button', { name: '招商银行' })).toBeVisible()
  await page.getByPlaceholder('请输入银行名称').fill('工商')
  await expect(page.getByRole('button', { name: '招商银行' })).toBeHidden()
  await page.getByRole('button', { name: '中国工商银行' }).tap()
  const card = page.getByPlaceholder('请输入您的银行卡号')
  // Differs from the valid number in the last digit alone. Its Luhn sum is 41, while the final 4
  // used below gives 40, a multiple of 10.
  await card.fill('6222 0202 0011 2230 005')
  await send.tap()
  await expect(page.getByText('请输入正确的银行卡号')).toBeVisible()
  await card.fill('6222 0202 0011 2230 004')

  // The vendor refuses the payee. The code of the text message isn't needed a second time.
  await send.tap()
  await expect(alertOf(page, '认证失败')).toContainText('收款人户名与身份证姓名不一致')
  await confirm(page, '认证失败')
  await page.getByPlaceholder('请输入您的收款人户名').fill('石清和')
  await journey.fault({ path: SAVE, kind: 'lost' })
  // Combines a double tap with a lost response, either of which could lead to a duplicate save.
  await send.dblclick()
  await confirm(page, '认证成功')

  // One refused save and one accepted save. The invalid card number, the double tap and the lost
  // response added none.
  expect(sent).toHaveLength(2)
  expect(sent[1]).toMatchObject({ name: '石清和', bankCode: 'ICBC', recvCardNo: '6222020200112230004' })
  expect(Buffer.from(sent[1]!.idCardFrontBase64, 'base64').toString()).toContain('<title>人像面')
  expect(Buffer.from(sent[1]!.idCardBackBase64, 'base64').toString()).toContain('<title>国徽面')

  // Back on the withdrawal page, the withdrawal can be sent.
  await expect(page.getByText('6222*********30004')).toBeVisible()
  await expect(alertOf(page, '实名后才能提现')).toBeHidden()
  // The amount typed before the detour to the form is still there.
  await expect(amount).toHaveValue('100')
  await send.tap()
  await page.getByRole('button', { name: '查看提现记录' }).tap()
  await expect(page.getByRole('listitem').first()).toContainText('¥100')
  await page.goBack()
  await page.goBack()
  // Rounding to cents removes floating-point residue from the subtraction. The trailing space
  // keeps "¥20" from matching "¥200".
  await expect(balance).toContainText(`¥${Math.round((before - 100) * 100) / 100} `)
})

test('a new card number is always sent instead of the old one', async ({ page, journey }) => {
  const sent = sentAccounts(page)
  await journey.signIn()
  // If the settings and the account fail to load, the visitor isn't asked to verify themselves again.
  await journey.fault({ path: '/api/cache/sysOptions/getConfigSysOptionFromCache', kind: 'failed' })
  await journey.fault({ path: LOOK, kind: 'failed' })
  await page.goto(FORM)
  const retry = page.getByRole('button', { name: '重新加载' })
  // Two loads fail, so it takes two retries, with the prompt between them.
  await retry.tap()
  await agree(page)
  await retry.tap()

  const card = page.getByPlaceholder('请输入您的银行卡号')
  // This check comes first because it waits for the account. The checks for hidden elements below
  // would also pass on a page that is still empty.
  await expect(card).toHaveValue('6222*********30004')
  await expect(page.getByPlaceholder('请输入您身份证上的姓名')).not.toBeEditable()
  await expect(page.getByPlaceholder('请输入短信验证码')).toBeHidden()
  await expect(page.getByText('请上传身份证')).toBeHidden()

  const send = page.getByRole('button', { name: '提交' })
  // The mask without its last digit is neither the unchanged mask nor a card number, so it must be
  // refused and nothing sent.
  await card.fill('6222*********3000')
  await send.tap()
  await expect(page.getByText('请输入正确的银行卡号')).toBeVisible()
  expect(sent).toEqual([])
  // The exact mask stands for the stored card. The save then carries the full number
  // 6222020200112230004, not the asterisks.
  await card.fill('6222*********30004')
  await send.tap()
  await confirm(page, '认证成功')
  await page.goto(FORM)
  await agree(page)
  await card.fill('6228480402564890018')
  // The app blocks "back" during the save, as the visitor would still find the old card there.
  await journey.fault({ path: SAVE, kind: 'slow' })
  await send.tap()
  await page.goBack()
  await expect(alertOf(page, '认证成功')).toBeVisible()
  expect(sent.map(({ recvCardNo }) => recvCardNo)).toEqual(['6222020200112230004', '6228480402564890018'])
})

test('missing photos can be added to an account, even after a reload or a failed upload', async ({
  page,
  journey,
  context,
}) => {
  await journey.signIn()
  const account = { name: '林疏桐', mobile: '13800001001', idNo: '522201199003074518' }
  // Stores a verified account without photos directly in the sandbox. This must happen before the
  // form opens and loads the account.
  await context.request.post('/api/sandbox/distributor', { data: { phone: '13800001001', account } })
  await page.goto(FORM)
  await agree(page)
  await expect(page.getByText('请上传身份证')).toBeVisible()

  await page.goto(PHOTOS)
  await agree(page)
  // Reloading before the upload has finished could cut it off, and the front photo would be
  // missing afterwards.
  const uploaded = page.waitForResponse(/upload-api/)
  await choose(page, '人像面')
  await uploaded
  await page.reload()
  await agree(page)
  const send = page.getByRole('button', { name: '提交' })
  await send.tap()
  // Just the back is requested, so the front photo has survived the reload.
  await expect(page.getByText('请输入身份证国徽面')).toBeVisible()
  // A photo that can't be read is requested again instead of being left out.
  await page.route(/img\/upload/, (route) => route.abort())
  await send.tap()
  await expect(page.getByText('身份证人像面照片读取失败，请重新上传')).toBeVisible()
  await page.unroute(/img\/upload/)
  await choose(page, '人像面')
  await journey.fault({ path: 'upload-api/upload', kind: 'failed' })
  // This upload fails, yet the photos can still be submitted: the next message is the vendor's
  // refusal, not a request for the back.
  await choose(page, '国徽面')

  const supplement = '/api/distribution/distributorAccountMakeUp'
  await journey.fault({ path: supplement, kind: 'refused', message: '照片不清晰' })
  await send.tap()
  await expect(page.getByText('照片不清晰')).toBeVisible()
  await expect(page.getByRole('img', { name: '人像面' })).toBeVisible()
  // The second attempt succeeds without choosing the photos again, as the refusal left them in
  // place.
  await send.tap()
  // The pattern doesn't match the photo page, whose path contains `bindingBankCard`, so it proves
  // that the app has moved on.
  await expect(page).toHaveURL(/bindingCard/)
})
