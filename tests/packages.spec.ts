/*
 * Books packages through the order form and follows them to payment, cancellation or refund. The
 * page's messages are only half of the proof: the visitor's orders are read from the vendor before
 * and after a step, which shows whether it created exactly one order or none. Money is checked
 * through the sandbox's own record of an order.
 */
import type { Page } from '@playwright/test'
import { expect, loseVendor, test, toast } from './journey.ts'
import { pick, price, section, submit, vendorOrders } from './orderForm.ts'

const order = (page: Page, productCode: string, query = '') =>
  page.goto(`/#/pages/scenicPKG/marlixTicket/pack?productCode=${productCode}${query}`)

/** The numbers of the visitor's package orders, the newest first. */
const ordersOf = async (page: Page) => (await vendorOrders(page, 'pack')).orderList.map(({ orderNo }) => orderNo)

test('a visitor books a stay with tickets only once, pays, gets its code, and is refunded minus a fee', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  await order(page, 'PACK-YYS5')
  await section(page, '入住日期').getByRole('radio', { name: '明天' }).tap()
  await section(page, '游玩日期').getByRole('radio').nth(1).tap()
  await section(page, '游玩时间').getByRole('radio', { name: '下午场' }).tap()
  // Makes it two packages, so a single traveller is refused until the second one is picked.
  await section(page, '购买数量').getByRole('button', { name: '增加' }).tap()
  await pick(page, '选择联系人', '林疏桐')
  await pick(page, '+ 选择出行人', '林疏桐')
  await submit(page).tap()
  await expect(page.getByText('门票数和持票人数不一致')).toBeVisible()
  await pick(page, '+ 选择出行人', '苏晚晴')
  await section(page, '优惠券').getByRole('button').tap()
  await page.getByRole('button', { name: '门票满减券' }).tap()
  // Read after the coupon is applied, so the amounts paid and refunded below are compared with the
  // reduced price.
  const due = (await price(page).innerText()).replace('￥', '')

  const before = await ordersOf(page)
  await submit(page).dblclick()
  await page.getByRole('button', { name: '取消' }).tap()
  await page.getByRole('button', { name: '查看订单' }).tap()
  await expect(page).toHaveURL(/packOrderDetail\?orderNo=MP/)
  // The newest order comes first. If the rest equals the earlier list, the double tap has added
  // exactly one order.
  const [orderNo, ...others] = await ordersOf(page)
  expect(others).toEqual(before)
  await expect(page.getByText('待付款')).toBeVisible()
  // An unpaid order must not show its code yet; the same code is expected after the payment.
  await expect(page.getByAltText('核销二维码')).toBeHidden()

  await page.getByRole('button', { name: /立即支付/ }).tap()
  await page.getByRole('button', { name: '确认跳转' }).tap()
  await page.getByRole('button', { name: /立即支付/ }).tap()
  await page.getByRole('button', { name: '确认支付' }).tap()
  await page.getByRole('button', { name: '查看订单' }).tap()
  await expect(page.getByAltText('核销二维码')).toBeVisible()
  await expect(page.getByText(`￥${due}`, { exact: true })).toBeVisible()
  await page.getByRole('button', { name: '查看全部套餐信息' }).tap()
  await expect(page.getByText(/联票（下午场）/)).toBeVisible()

  await page.getByRole('button', { name: '申请退款' }).tap()
  await expect(page.getByText('现在退款将扣除20%手续费')).toBeVisible()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(page.getByText('退款中')).toBeVisible()
  const money = await page.request.post('/api/sandbox/packageOrder', { data: { orderNo } })
  // The fee of 20% leaves 80% to refund. Multiplying by 80, rounding and dividing by 100 gives
  // whole cents: 33.33 becomes 2666.4, then 2666, then 26.66. The refund is recorded as a negative
  // amount.
  expect((await money.json()).data).toEqual([Number(due), -Math.round(Number(due) * 80) / 100])
})

test('a package order whose response was lost is found again, and a free one needs no cashier', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  await order(page, 'PACK-YYS2')
  const before = await ordersOf(page)
  await pick(page, '选择联系人', '林疏桐')
  await journey.fault({ path: '/api/hotel/saveOrder', kind: 'lost' })
  await submit(page).tap()
  await expect(page).toHaveURL(/packOrderDetail\?orderNo=MP/)
  // One more order, not two: the app has to find the order it saved instead of sending it again.
  expect(await ordersOf(page)).toHaveLength(before.length + 1)

  await order(page, 'PACK-YYS0')
  await pick(page, '选择联系人', '林疏桐')
  await submit(page).tap()
  await expect(page).toHaveURL(/pay-success/)
  await page.getByRole('button', { name: '查看订单' }).tap()
  await expect(page.getByText('已支付')).toBeVisible()
  await page.getByRole('button', { name: '申请取消' }).tap()
  await expect(page.getByText('是否取消订单?')).toBeVisible()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(page.getByText('已取消')).toBeVisible()
  // The pattern covers the codes under either of their names, as a cancelled order may show none.
  await expect(page.getByAltText(/二维码/)).toBeHidden()
})

test('a package that was paid in the vendor’s shop shows its code, and is refunded', async ({ page, journey }) => {
  await journey.signIn()
  const orderNo = 'MP20001003'
  await page.goto(`/#/pages/scenicPKG/marlixTicket/packOrderDetail?orderNo=${orderNo}`)
  await expect(page.getByAltText('取票二维码')).toBeVisible()
  await page.getByRole('button', { name: '申请退款' }).tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(page.getByText('退款中')).toBeVisible()
  const money = await page.request.post('/api/sandbox/packageOrder', { data: { orderNo } })
  // Unlike the stay above, this package is refunded in full, without a fee.
  expect((await money.json()).data).toEqual([238, -238])
})

test('a package can’t be ordered before its slots have loaded, nor for a sold-out slot', async ({ page, journey }) => {
  await journey.signIn()
  // Has to be set up before the form opens, as the form asks for its slots while loading. The
  // returned function delivers them later.
  const sendSlots = await loseVendor(page, '/api/hotel/queryTicketTimeFrame')
  await order(page, 'PACK-LX1')
  // Reading the orders needs a page of the app to be open, because the token and the member come
  // from its local storage.
  const before = await ordersOf(page)
  await pick(page, '选择联系人', '林疏桐')
  await submit(page).tap()
  await expect(toast(page)).toContainText('正在查询可订日期和时间')
  await sendSlots()
  await expect(section(page, '游玩时间')).toBeVisible()
  // The tap made before the slots arrived must not have been kept and turned into an order.
  expect(await ordersOf(page)).toEqual(before)

  // Tomorrow's last slot is sold out, so it isn't kept if the visitor had chosen it on another day.
  const slots = section(page, '游玩时间').getByRole('radio')
  // On this day the last slot is still free. Moving to tomorrow must drop it and fall back to the
  // first slot.
  await section(page, '游玩日期').getByRole('radio').nth(2).tap()
  await slots.last().tap()
  await expect(slots.last()).toBeChecked()
  await section(page, '游玩日期').getByRole('radio', { name: '明天' }).tap()
  await expect(slots.last()).toHaveAttribute('aria-disabled', 'true')
  await expect(slots.first()).toBeChecked()

  await order(page, 'PACK-YYS3')
  await expect(page.getByText('近期已售罄')).toBeVisible()
  await submit(page).tap()
  // With every date sold out, none is chosen, so the button can only ask for one.
  await expect(toast(page)).toHaveText('请选择入住日期')
})
