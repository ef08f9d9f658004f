import type { Page } from '@playwright/test'
import { tapDay } from './calendar.ts'
import { expect, test, toast } from './journey.ts'
import { goToCashier, shopOrders } from './shopOrders.ts'

const checkout = (page: Page, id: string, query = '') =>
  page.goto(`/#/pages/myPKG/order/order-pay?id=${id}&mchId=900${query}`)
const submit = (page: Page) => page.getByRole('button', { name: '提交订单' })
const remark = (page: Page) => page.getByPlaceholder('在此给商家留言')
const toPay = (page: Page) => page.locator('.bottom-bar .to-pay b')
/** Waits for the price. Until it is known, a tap on the button only shows a message. */
const priced = (page: Page) => expect(page.locator('.to-pay p:not(.waiting)')).toBeVisible()
const day = (page: Page, name: string) => page.getByRole('radiogroup', { name: /日期/ }).getByRole('radio', { name })

test('an order goes to the picked address, and costs the same at the cashier as in the checkout', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  await checkout(page, '3001', '&skuId=1&quantity=2')
  await remark(page).fill('请放前台')
  await expect(toPay(page)).toHaveText('¥324.00')
  await page.getByRole('button', { name: /优惠券/ }).tap()
  await page.getByRole('radio', { name: '霁川好物满减券' }).tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(toPay(page)).toHaveText('¥325.50')
  // A new quantity preselects the best coupon for it.
  await page.locator('.van-stepper__plus').tap()
  await expect(toPay(page)).toHaveText('¥492.00')
  // Nobody buys a number that they have neither typed nor seen.
  await page.getByRole('spinbutton').fill('9999')
  await submit(page).tap()
  await expect(page.getByText(/当前购买数量为\d+，请核对后再提交/)).toBeVisible()
  await page.getByRole('spinbutton').fill('3')
  await expect(toPay(page)).toHaveText('¥492.00')

  await page.getByRole('button', { name: /林城东路/ }).tap()
  await page.getByRole('button', { name: /滨河路/ }).tap()
  await expect(page.getByRole('button', { name: /滨河路/ })).toBeVisible()
  await submit(page).tap()
  await goToCashier(page)
  await expect(page.locator('.amount strong')).toHaveText('¥492.00')
  // The balance can't be combined with a coupon, as the checkout says.
  await expect(page.getByRole('radio', { name: '微信支付' })).toBeVisible()
  await expect(page.getByRole('radio', { name: /会员余额/ })).toBeHidden()
  await page.getByRole('button', { name: '确认支付' }).tap()
  await page.getByRole('dialog').getByRole('button', { name: '确认支付' }).last().tap()
  await expect(page.getByText('支付成功').last()).toBeVisible()

  const [order] = await shopOrders(page)
  expect(order).toMatchObject({ quantity: 3, paidPrice: 49200, remark: '请放前台', purchaserName: '林见山' })
})

test('points can be exchanged for balance, even if the response is lost', async ({ page, journey }) => {
  await journey.signIn()
  await checkout(page, '3002')
  await journey.fault({ path: '/member/integral-deduction/integralExchangeBalance', kind: 'lost' })
  await page.getByRole('button', { name: '全部兑换' }).tap()
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).tap()
  await expect(page.getByText('兑换成功')).toBeVisible()
  await expect(page.getByText('会员积分（0）')).toBeVisible()
})

test('a checkout doesn’t offer an address that was deleted in the address book', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto('/#/pages/myPKG/contacts/main?tab=1')
  await page.getByRole('button', { name: '编辑' }).first().tap()
  await expect(page.getByLabel('详细地址')).toHaveValue(/林城东路/)
  await page.getByRole('button', { name: '删除' }).tap()
  await expect(page.getByText('删除成功')).toBeVisible()
  await checkout(page, '3002')
  await expect(page.getByRole('button', { name: /滨河路/ })).toBeVisible()
})

test('a time slot is cleared when another day is chosen, in the list or the calendar', async ({ page, journey }) => {
  await journey.signIn()
  await checkout(page, '3010')
  const slot = page.getByRole('radio', { name: '21:30-22:10' })
  await submit(page).tap()
  await expect(page.getByText('请先选择场次时间')).toBeVisible()
  await day(page, '明天').tap()
  await slot.tap()
  await expect(slot).toBeChecked()
  await day(page, '后天').tap()
  await expect(slot).not.toBeChecked()

  await slot.tap()
  await page.getByRole('button', { name: /更多/ }).tap()
  const calendar = page.getByRole('dialog').filter({ hasText: '选择日期' })
  await tapDay(calendar, 1)
  await calendar.getByRole('button', { name: '确定' }).tap()
  await expect(day(page, '明天')).toBeChecked()
  await expect(slot).not.toBeChecked()
  await slot.tap()
  await submit(page).tap()
  await goToCashier(page)
  await expect(page.locator('.amount')).toBeVisible()
  const [order] = await shopOrders(page)
  expect(order!.orderProductAttribute).toMatchObject({ periodStartTime: '21:30:00' })
})

test('a stay costs the sum of its nights, and a calendar closed halfway starts over', async ({ page, journey }) => {
  await journey.signIn()
  await checkout(page, '3013')
  await page.getByRole('button', { name: /入离日期/ }).tap()
  const calendar = page.getByRole('dialog').filter({ hasText: '选择入离日期' })
  // A visitor who closes the calendar halfway has to start again.
  await tapDay(calendar, 0)
  await calendar.getByRole('button', { name: '关闭' }).tap()
  await expect(page.getByText('未选择离店日期，入离日期没有更改')).toBeVisible()
  await page.getByRole('button', { name: /入离日期/ }).tap()
  await tapDay(calendar, 0)
  await tapDay(calendar, 2)
  await expect(page.getByText('2晚')).toBeVisible()
  await page.locator('.van-stepper__plus').tap()
  await page.getByRole('button', { name: '林见山' }).first().tap()
  await submit(page).tap()
  const shown = Number((await toPay(page).innerText()).slice(1)) * 100
  await goToCashier(page)
  await expect(page.locator('.amount')).toBeVisible()
  const [order] = await shopOrders(page)
  expect(order).toMatchObject({ hotelSpecification: 2, quantity: 2, paidPrice: Math.round(shown) })
})

test('a ticket can’t be ordered until all its visitors are chosen, and the form is kept', async ({ page, journey }) => {
  await journey.signIn()
  await checkout(page, '3015', '&quantity=3')
  await day(page, '后天').tap()
  await page.getByRole('button', { name: '点击选择来源地' }).tap()
  await page.getByRole('dialog').getByRole('button', { name: '确认' }).tap()
  await priced(page)
  await submit(page).tap()
  await expect(page.getByText('请选择3位游客')).toBeVisible()
  await expect(day(page, '后天')).toBeChecked()
  await page.getByRole('button', { name: '林见山' }).last().tap()
  // Typing keeps the chosen visitors, also if it passes through smaller numbers.
  await page.getByRole('spinbutton').fill('')
  await page.getByRole('spinbutton').pressSequentially('12')
  await page.getByRole('spinbutton').fill('2')
  // The tap that takes over the typed quantity doesn't order yet.
  await submit(page).tap()
  await expect(page.getByText('当前购买数量为2，请核对后再提交')).toBeVisible()
  const shown = await toPay(page).innerText()
  await submit(page).tap()
  await goToCashier(page)
  await expect(page.locator('.amount strong')).toHaveText(shown)
  expect((await shopOrders(page))[0]!.orderPersonList).toEqual([{ name: '林疏桐' }, { name: '林见山' }])
})

test('a study tour is booked for the first day on offer by default', async ({ page, journey }) => {
  await journey.signIn()
  await checkout(page, '3011')
  const chosen = page.getByRole('radiogroup', { name: '使用日期' }).getByRole('button', { pressed: true })
  const [, date] = (await chosen.innerText()).match(/(\d\d-\d\d)/)!
  await priced(page)
  await submit(page).tap()
  await goToCashier(page)
  await expect(page.locator('.amount')).toBeVisible()
  const [order] = await shopOrders(page)
  expect(order!.useStartTime).toContain(date)
  expect(order!.orderProductAttribute!.validityStartTime).toBe(order!.useStartTime)
})

test('an order that costs nothing is completed without the cashier', async ({ page, journey }) => {
  await journey.signIn()
  await checkout(page, '3023')
  await priced(page)
  await submit(page).tap()
  await expect(page.getByText('支付成功').last()).toBeVisible()
  expect((await shopOrders(page))[0]).toMatchObject({ productId: '3023', status: 16 })
})

test('an order that costs nothing can be completed from the unpaid orders if that failed at first', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  await checkout(page, '3023')
  await priced(page)
  await journey.fault({ path: '/order/order/payBack', kind: 'failed' })
  await submit(page).tap()
  await expect(page).toHaveURL(/order\/main\?tab=1/)
  await page.getByRole('button', { name: '立即支付' }).first().tap()
  await page.getByRole('dialog').getByRole('button', { name: '立即支付' }).tap()
  await expect(page.getByText('支付成功').last()).toBeVisible()
  expect((await shopOrders(page))[0]).toMatchObject({ productId: '3023', status: 16 })
})

test('a checkout places one order, even after a double tap or a lost response', async ({ page, journey }) => {
  await journey.signIn()
  await checkout(page, '3002')
  await priced(page)
  const before = (await shopOrders(page)).length
  const count = async () => (await shopOrders(page)).length - before
  await submit(page).dblclick()
  await page.getByRole('button', { name: '取消' }).tap()
  // A visitor who doesn't want to pay now finds the order in the list.
  await page.getByRole('button', { name: '查看订单' }).tap()
  await expect(page).toHaveURL(/order\/main$/)
  expect(await count()).toBe(1)

  // The first order has used the best coupon. Another one gets the next.
  await checkout(page, '3002')
  await expect(toPay(page)).toHaveText('¥117.50')
  await remark(page).fill('不要发票')
  await journey.fault({ path: '/order/order/placeOrder', kind: 'lost' })
  await submit(page).tap()
  await expect(page).toHaveURL(/order\/main\?tab=1/, { timeout: 15_000 })
  expect(await count()).toBe(2)
})

test('a checkout can place another order only if the first one couldn’t be created', async ({ page, journey }) => {
  await journey.signIn()
  await checkout(page, '3005', '&quantity=3')
  await remark(page).fill('要新蜜')
  await priced(page)
  const before = (await shopOrders(page)).length
  const change = (data: object) => page.request.post('/api/sandbox/product', { data: { id: '3005', ...data } })
  await change({ stock: 2, repertoryType: 1 })
  await submit(page).tap()
  await expect(toast(page)).toHaveText('库存不足')
  // The message also appears if the app reloads before the outcome is known, and the form keeps its text.
  await journey.fault({ path: '/order/query/queryAsynOrder', kind: 'slow' })
  const asked = page.waitForRequest(/queryAsynOrder/)
  await submit(page).tap()
  await asked
  await page.reload()
  await expect(toast(page)).toHaveText('库存不足')
  await expect(remark(page)).toHaveValue('要新蜜')
  await priced(page)
  await change({ stock: 8, currentPrice: 6000 })
  await submit(page).tap()
  await expect(page.getByText('价格或库存有变动')).toBeVisible()
  expect(await shopOrders(page)).toHaveLength(before)
  await submit(page).tap()
  await goToCashier(page)
  await expect(page.locator('.amount')).toBeVisible()
  expect((await shopOrders(page))[0]).toMatchObject({ remark: '要新蜜', currentPrice: 18000 })
  expect(await shopOrders(page)).toHaveLength(before + 1)
})
