/*
 * These tests buy the vendor's goods in a browser, from the choice of a specification through the
 * confirmation to the cashier, and compare the amounts due with the orders that the server has
 * recorded. Each one breaks the path somewhere: a missing sign-in, a failed or lost response,
 * sold-out stock, or a sale that starts or ends. The sandbox requests change the server's state
 * behind the page's back, so their place between the taps matters. The number of orders is always
 * compared with an earlier count or read from the newest entries.
 */
import type { Page } from '@playwright/test'
import { expect, test } from './journey.ts'
import { vendorOrders } from './orderForm.ts'
import { signInWhenAsked } from './signIn.ts'

/** The vendor's shop, from its goods to a paid order. */

const goods = (page: Page, id: string, query = '') => page.goto(`/#/pages/shopPKG/marlix/detail?id=${id}${query}`)
const buy = (page: Page) => page.getByRole('button', { name: '立即购买' })
const sheet = (page: Page) => page.getByRole('dialog').filter({ hasText: '选择规格' })
const value = (page: Page, name: string) => sheet(page).getByRole('button', { name })
const confirm = (page: Page) => sheet(page).getByRole('button', { name: '确定' })
const submit = (page: Page) => page.getByRole('button', { name: '提交订单' })
/**
 * Leaves out the paragraph marked as waiting. Until an amount is there, the locator finds nothing
 * and the expectations keep trying.
 */
const due = (page: Page) => page.locator('.to-pay p:not(.waiting) b')
const remark = (page: Page) => page.getByPlaceholder('选填，请先和商家协商一致')
const toCashier = (page: Page) => page.getByRole('button', { name: '确认跳转' }).tap()

/**
 * Opens the confirmation directly, without the goods page. One piece with delivery `1` is the
 * default, and `purchase` can override both as it is spread last. The cast only satisfies the
 * types: URLSearchParams turns numbers into strings itself.
 */
const confirmation = (page: Page, purchase: Record<string, string | number>) =>
  page.goto(
    `/#/pages/shopPKG/marlix/confirm?${new URLSearchParams({ num: '1', delivery: '1', ...purchase } as Record<string, string>)}`,
  )
/**
 * Reads the orders from the server rather than the screen. The newest comes first. `price` is a
 * number for money alone, but a string such as ¥176+50积分 if points are part of it.
 */
const orders = async (page: Page) =>
  (await vendorOrders(page, 'shop')).orderList as unknown as {
    orderId: string
    price: number | string
    orderStatus: string
  }[]

/**
 * `from` matches the address shown now, and `to` the one to choose. The last line waits for the
 * new address, as the fee and the amount depend on it.
 */
async function pickAddress(page: Page, from: RegExp, to: RegExp) {
  await page.getByRole('button', { name: from }).tap()
  await page.getByRole('button', { name: to }).tap()
  await expect(page.getByRole('button', { name: to })).toBeVisible()
}

test('a visitor chooses goods of two specifications, signs in, picks another address, and pays', async ({
  page,
  journey,
}) => {
  await goods(page, '84005')
  // Set before the tap, because opening the sheet requests the specifications.
  await journey.fault({ path: '/api/shop/goodsSku', kind: 'failed' })
  await buy(page).tap()
  await sheet(page).getByRole('button', { name: '重新加载' }).tap()
  await expect(sheet(page)).toContainText('¥199')
  // This height only exists in one colour, which is sold out.
  await value(page, '低枕').tap()
  await expect(sheet(page)).toContainText('库存：0')
  await expect(confirm(page)).toBeDisabled()
  await value(page, '竹青').tap()
  await expect(sheet(page)).toContainText('该规格暂无商品')
  await expect(confirm(page)).toBeDisabled()
  // Completes a combination that exists: this colour in the greater height, at ¥209.
  await value(page, '高枕').tap()
  await expect(sheet(page)).toContainText('¥209')
  await sheet(page).getByRole('spinbutton').fill('7')
  await confirm(page).tap()
  await signInWhenAsked(page)
  // The first tap only led to the sign-in. The chosen specification is still there afterwards, but
  // has to be confirmed again.
  await confirm(page).tap()

  // Only two are left. The largest coupon is preselected.
  await expect(page.getByText('x2', { exact: true })).toBeVisible()
  // Two pieces at ¥209 are ¥418, and the coupon takes off ¥20. The 15% coupon chosen next replaces
  // it: 418 × 0.85 = 355.30.
  await expect(due(page)).toHaveText('¥398.00')
  await page.getByRole('button', { name: /优惠券/ }).tap()
  await page.getByRole('checkbox', { name: /八五折/ }).tap()
  await expect(due(page)).toHaveText('¥355.30')
  await pickAddress(page, /林城东路/, /滨河路/)
  await expect(page.getByText('到付')).toBeVisible()
  // The recipient pays for this delivery on arrival, so the amount due here doesn't change.
  await expect(due(page)).toHaveText('¥355.30')

  await submit(page).tap()
  await toCashier(page)
  await expect(page.getByText('￥355.3', { exact: true })).toBeVisible()
  await page.getByRole('button', { name: '立即支付' }).tap()
  const platform = page.getByRole('dialog').filter({ hasText: '微信支付' })
  await platform.getByRole('button', { name: '取消' }).tap()
  await expect(page.getByText('支付失败')).toBeVisible()
  // A cancelled payment leaves the order open, and the same order is paid at the second try.
  await page.getByRole('button', { name: '立即支付' }).tap()
  await platform.getByRole('button', { name: '确认支付' }).tap()
  await expect(page).toHaveURL(/pay-success/)
  expect((await orders(page))[0]).toMatchObject({ price: 355.3, orderStatus: '3' })
})

test('a confirmation places one order, even after a double tap or a lost response', async ({ page, journey }) => {
  await journey.signIn()
  const towels = { goodsId: '84006', price: 59 }
  await confirmation(page, towels)
  const before = (await orders(page)).length
  // Counts from the orders that existed before, so earlier ones don't matter.
  const count = async () => (await orders(page)).length - before
  // If a coupon is worth more than the goods, only the delivery fee remains to be paid.
  await expect(due(page)).toHaveText('¥8.00')
  await submit(page).dblclick()
  // Declines the jump to the cashier. The order has been placed by then, which is why the count is
  // already one.
  await page.getByRole('button', { name: '取消' }).tap()
  expect(await count()).toBe(1)
  await page.getByRole('button', { name: '查看订单' }).tap()
  await expect(page).toHaveURL(/marlix\/order\?orderId=/)
  expect(await count()).toBe(1)

  // The response is lost.
  await confirmation(page, towels)
  await remark(page).fill('送人的，不要放价格单')
  // ¥59 and ¥8 for delivery make ¥67, and a coupon takes off ¥20. The next order costs the full
  // ¥67, as no coupon is left for it.
  await expect(due(page)).toHaveText('¥47.00')
  await journey.fault({ path: '/api/shop/submitOrder', kind: 'lost' })
  await submit(page).tap()
  await expect(page).toHaveURL(/marlix\/order\?orderId=/)
  expect(await count()).toBe(2)

  // The response is lost, and the page reloads before the outcome is known.
  await confirmation(page, towels)
  await remark(page).fill('请放前台')
  await expect(due(page)).toHaveText('¥67.00')
  // The handler passes the request to the server but never answers the page, so the order exists
  // while the page goes on waiting.
  await page.route('**/marlix/post', async (route) => void (await route.fetch()), { times: 1 })
  await submit(page).tap()
  // The reload must wait until the server has the order. Otherwise the second submission could be
  // the first to arrive, and the test would prove nothing.
  await expect.poll(count).toBe(3)
  await page.reload()
  await expect(remark(page)).toHaveValue('请放前台')
  await expect(due(page)).toBeVisible()
  await submit(page).tap()
  await expect(page).toHaveURL(/marlix\/order\?orderId=/)
  // Submitting again after the reload led to the order that was already there, not to a fourth.
  expect(await count()).toBe(3)
})

test('goods can’t be ordered if they are sold out or aren’t sent to the address', async ({ page, journey }) => {
  await journey.signIn()
  await confirmation(page, { goodsId: '84004', price: 168, credit: 50 })
  const before = (await orders(page)).length
  // ¥168 and ¥8 for delivery, less a coupon of ¥20.
  await expect(due(page)).toHaveText('¥156.00')
  await remark(page).fill('少糖')
  await pickAddress(page, /林城东路/, /滨河路/)
  await expect(page.getByText('该地区不在配送范围内')).toBeVisible()
  await submit(page).tap()
  // One notice stays on the page, and the tap adds a second one.
  await expect(page.getByText('该地区不在配送范围内')).toHaveCount(2)

  // The delivery fee for the new address comes by itself if the first request for it has failed.
  await journey.fault({ path: '/api/shop/deliveryPrice', kind: 'failed' })
  await pickAddress(page, /滨河路/, /林城东路/)
  await expect(page.getByText('￥8')).toBeVisible()

  // The session expires, and the goods are sold to others in the meantime.
  await page.request.post('/api/sandbox/expire')
  await submit(page).tap()
  await signInWhenAsked(page)
  await expect(due(page)).toHaveText('¥156.00')
  // The goods run out only after the visitor has signed in again, so it is the submission that has
  // to find out.
  await page.request.post('/api/sandbox/vendorGoods', { data: { goodsId: '84004', left: 0 } })
  await submit(page).tap()
  await expect(page.getByText('库存不足')).toBeVisible()
  await expect(remark(page)).toHaveValue('少糖')
  expect(await orders(page)).toHaveLength(before)
})

test('a flash sale starts while its page is open, and its price only applies to goods opened from it', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  await page.request.post('/api/sandbox/flashSale', { data: { id: '7002', startsIn: 12 } })
  await page.goto('/#/pages/shopPKG/marlix/flash?id=7002')
  const cakes = page.getByRole('button', { name: /月饼/ })
  await expect(cakes).toContainText('未开始')
  await expect(cakes).toBeDisabled()
  // The button changes without a reload, so the page must follow the start of the sale itself.
  await expect(cakes).toContainText('马上抢')
  await cakes.tap()
  await expect(page.getByText('距活动结束')).toBeVisible()
  await buy(page).tap()
  await expect(sheet(page)).toContainText('¥128')
  await sheet(page).getByRole('button', { name: '自提' }).tap()
  await confirm(page).tap()
  // Collected goods have no delivery fee: ¥128 less a coupon of ¥20.
  await expect(page.getByText('应付金额：¥108.00')).toBeVisible()
  await submit(page).tap()
  await toCashier(page)
  await expect(page.getByText('￥108', { exact: true })).toBeVisible()

  // The same goods, opened outside the sale.
  await goods(page, '84004')
  await buy(page).tap()
  await confirm(page).tap()
  await expect(page.getByText('￥168+50积分')).toBeVisible()
  await submit(page).tap()
  await toCashier(page)
  // The usual price with delivery and no coupon: 168 + 8 = 176.
  await expect(page.getByText('￥176', { exact: true })).toBeVisible()
  expect((await orders(page)).slice(0, 2).map(({ price }) => price)).toEqual(['¥176+50积分', 108])
})

test('a flash sale that ends while the specifications are open lets nobody on', async ({ page }) => {
  await page.request.post('/api/sandbox/flashSale', { data: { id: '7001', endsIn: 12 } })
  await goods(page, '84005', '&productType=flash&flashTimeSlotRelitionId=70011')
  await buy(page).tap()
  // Has to come first: it shows that the sale was still on when the sheet opened.
  await expect(confirm(page)).toBeEnabled()
  await expect(sheet(page).getByRole('button', { name: '活动已结束' })).toBeDisabled()
})

test('blind boxes can only be bought up to their limit', async ({ page, journey }) => {
  await journey.signIn()
  await goods(page, '9201', '&productType=blindBox')
  await page.getByRole('button', { name: '开奖名单' }).tap()
  await expect(page.getByText('欧**山')).toBeVisible()
  await page.getByRole('button', { name: '知道了' }).tap()
  await buy(page).tap()
  await sheet(page).getByRole('spinbutton').fill('2')
  await confirm(page).tap()
  // Two boxes at ¥49, and ¥8 for delivery.
  await expect(due(page)).toHaveText('¥106.00')
  await submit(page).tap()
  // The order stays unpaid, yet its two boxes count towards the limit when the visitor tries
  // again.
  await page.getByRole('button', { name: '取消' }).tap()
  await page.getByRole('button', { name: '返回' }).tap()
  await buy(page).tap()
  await confirm(page).tap()
  await expect(page.getByText('您已达到最大购买数2件')).toBeVisible()
})
