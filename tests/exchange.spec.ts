/*
 * Exchanges codes and a verified phone number for goods, and checks that each exchange happens
 * once even if the visitor taps twice, the response is lost or the app ends in between. What the
 * page says is compared with the vendor's order list, which is read separately from the page. To
 * imitate an app that was ended, the tests let a request reach the back end, withhold its
 * response, clear the session storage and load the page again.
 */
import type { Page } from '@playwright/test'
import { expect, test } from './journey.ts'
import { vendorOrders } from './orderForm.ts'

/** The exchange zone gives goods for a code, or for a phone number that the vendor knows. */

const ZONE = '/#/pages/myPKG/tkExchange/main'
const redeem = (page: Page) => page.getByRole('button', { name: '立即兑换' })
const card = (page: Page, name: string) => page.getByRole('listitem').filter({ hasText: name })
const submit = (page: Page) => page.getByRole('button', { name: '提交' })

/**
 * Reads the vendor's shop orders and keeps the titles of the two kinds of goods exchanged below,
 * so other orders in the list don't affect the count. One title means one exchange.
 */
const titles = async (page: Page) =>
  (await vendorOrders(page, 'shop')).orderList.map(({ title }) => title).filter((title) => /茶礼盒|毛巾/.test(title))

test('a scanned code is exchanged once, and the goods go to the address that was picked', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto(ZONE)
  await redeem(page).tap()
  await expect(page.getByText('请输入兑换码').last()).toBeVisible()
  await page.getByRole('button', { name: '扫一扫' }).tap()
  await page.getByRole('textbox', { name: '号码' }).fill('VEL2026TEA')
  await page.getByRole('button', { name: '确定' }).tap()
  await redeem(page).tap()

  await expect(card(page, '月饼').getByRole('button')).toHaveText('已兑完')
  await expect(card(page, '新米')).toContainText('活动已结束')
  await expect(card(page, '新米').getByRole('button')).toBeDisabled()
  await card(page, '茶礼盒').getByRole('button', { name: '兑换' }).tap()
  await expect(page.getByText('物流配送/自提')).toBeVisible()
  await page.getByRole('button', { name: '确定兑换' }).tap()
  // The address shown at first is replaced by another one from the list, and the form has to show
  // the new one before the exchange is submitted.
  await page.getByRole('button', { name: /林疏桐.*修改/ }).tap()
  await page.getByRole('button', { name: /望平街道/ }).tap()
  await expect(page.getByRole('button', { name: /林见山.*望平街道/ })).toBeVisible()

  // The exchange is made and the code used up, but the phone ends the app before the response arrives.
  await page.route('**/marlix/post', async (route) => void (await route.fetch()), { times: 1 })
  await submit(page).dblclick()
  // The double click returns before the back end has answered, so the order list is polled. It
  // must be settled before the reload, or the exchange might not have been made yet.
  await expect.poll(() => titles(page)).toHaveLength(1)
  // Whatever the page needs to recognise the unfinished exchange has to be kept somewhere other
  // than the session storage.
  await page.evaluate(() => sessionStorage.clear())
  await page.reload()
  await expect(page.getByText('恭喜您，兑换成功')).toBeVisible()
  expect(await titles(page)).toHaveLength(1)
  await page.getByRole('button', { name: '查看订单' }).tap()
  await expect(page).toHaveURL(/shopPKG\/marlix\/order\?orderId=\d+/)

  await page.goto(ZONE)
  // The code is spent by now, so it has to be refused, and the visitor stays in the exchange zone.
  await page.getByPlaceholder('请输入兑换码').fill('VEL2026TEA')
  await redeem(page).tap()
  await expect(page.getByText('兑换码错误')).toBeVisible()
  await expect(page).toHaveURL(/tkExchange/)
})

test('a phone number is verified once for all pages, and then gives its goods', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto(ZONE)
  await page.getByRole('tab', { name: '手机号' }).tap()
  const phone = page.getByPlaceholder('请输入手机号码')
  const code = page.getByPlaceholder('请输入验证码')
  // This number has the right length of eleven digits and differs from the valid one below only in
  // its second digit, so a check of the length alone wouldn't refuse it.
  await phone.fill('11800001001')
  await page.getByRole('button', { name: '获取验证码' }).tap()
  await expect(page.getByText('请输入正确的手机号')).toBeVisible()
  await phone.fill('13800001001')
  await page.getByRole('button', { name: '获取验证码' }).tap()
  await expect(page.getByRole('img', { name: '图形验证码' })).toBeVisible()
  const { captcha } = await journey.look<{ captcha: string }>('codes')
  await page.getByPlaceholder('输入验证码', { exact: true }).fill(captcha)
  await page.getByRole('button', { name: '提交' }).tap()
  await expect(page.getByRole('button', { name: /\d+s再次获取/ })).toBeVisible()

  // The visitor reads the text message in another app, and the phone ends this one.
  const { sms } = await journey.look<{ sms: string }>('codes')
  // After the reload the phone number has to be filled in again by the page, and the code sent
  // before it must still be accepted.
  await page.reload()
  await expect(phone).toHaveValue('13800001001')
  await code.fill(sms)
  await redeem(page).tap()
  await card(page, '毛巾').getByRole('button', { name: '兑换' }).tap()
  await page.getByRole('button', { name: '确定兑换' }).tap()
  await expect(page.getByText('到对应门店自提')).toBeVisible()

  await journey.fault({ path: '/api/shop/shopExchageGoods', kind: 'lost' })
  await submit(page).dblclick()
  await expect(page.getByText('恭喜您，兑换成功')).toBeVisible()
  expect(await titles(page)).toHaveLength(1)
})

test('a code entered again after the app has restarted shows its exchange only once', async ({ page, journey }) => {
  await journey.signIn()
  const enter = async () => {
    await page.goto(ZONE)
    // In groups of four, as codes are printed.
    await page.getByPlaceholder('请输入兑换码').fill('VEL2 026B ATH')
    await redeem(page).tap()
  }
  await enter()
  await card(page, '私汤').getByRole('button', { name: '兑换' }).tap()
  await page.getByRole('button', { name: '确定兑换' }).tap()
  // Resolves once the back end has answered, while the page itself gets no response. Without
  // waiting for it, the storage could be cleared before the exchange was made.
  const arrived = new Promise<void>((resolve) =>
    page.route('**/marlix/post', async (route) => (await route.fetch(), resolve()), { times: 1 }),
  )
  await submit(page).tap()
  await arrived
  await page.evaluate(() => sessionStorage.clear())
  // An address without a hash loads the document anew. Moving from one hash to another would keep
  // the running app and all it has in memory.
  await page.goto('/')
  await enter()
  await expect(page.getByText('恭喜您，兑换成功')).toBeVisible()
  // The success page was the answer to the first entry after the restart. From the second on, the
  // code is treated like any other used one.
  await enter()
  await expect(page.getByText('兑换码错误')).toBeVisible()
})
