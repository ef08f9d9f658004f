import type { Page } from '@playwright/test'
import { expect, test } from './journey.ts'
import { signInWhenAsked } from './signIn.ts'

/** From a scenic area to a paid ticket and a partial refund. */

const section = (page: Page, title: string) =>
  page.locator('.order-section').filter({ has: page.getByRole('heading', { name: title, exact: true }) })

const yuan = async (page: Page) =>
  Number((await page.locator('.bottom-bar .price:visible').innerText()).replace(/[^\d.]/g, ''))

/** Goes from the order form to the cashier. */
async function order(page: Page) {
  await page.getByRole('button', { name: '立即购买' }).tap()
  await page.getByRole('button', { name: '确认跳转' }).tap()
  await expect(page.getByText('选择支付方式')).toBeVisible()
}

/** Confirms or cancels the payment in the platform's own window. */
async function answerPayment(page: Page, answer: '确认支付' | '取消') {
  await page.getByRole('button', { name: '立即支付' }).tap()
  await page.getByRole('dialog').filter({ hasText: '微信支付' }).getByRole('button', { name: answer }).tap()
}

/** Returns the payments for the order, and the refunds as negative numbers. */
async function moneyOf(page: Page): Promise<number[]> {
  const orderCode = /orderCode=(\w+)/.exec(page.url())![1]
  return (await (await page.request.post('/api/sandbox/ticketOrder', { data: { orderCode } })).json()).data
}

test('a visitor finds an area, buys two tickets with a coupon, gets their codes, and has one refunded', async ({
  page,
  journey,
}) => {
  await journey.remember({ getLocation_permission: 'authorized' })
  await page.goto('/#/pages/scenicPKG/detail/main?id=1001')
  await signInWhenAsked(page)
  await page.getByRole('button', { name: '预订云隐山成人票' }).tap()
  await page.getByRole('button', { name: '立即预订' }).tap()

  await section(page, '游玩日期').getByRole('radio', { name: '明天' }).tap()
  await section(page, '购买数量').getByRole('button', { name: '增加' }).tap()
  await page.getByRole('button', { name: '+ 选择出行人' }).tap()
  const holders = page.getByRole('dialog').filter({ hasText: '选择联系人' })
  await holders.getByRole('checkbox', { name: '林疏桐' }).tap()
  await holders.getByRole('checkbox', { name: '苏晚晴' }).tap()
  await holders.getByRole('button', { name: '保存' }).tap()
  const full = await yuan(page)
  await section(page, '优惠券').getByRole('button').tap()
  await page.getByRole('button', { name: '门票满减券' }).tap()
  await expect.poll(() => yuan(page)).toBe(full - 20)
  const due = full - 20

  await order(page)
  await expect(page.getByText(`合计 ￥${due}`, { exact: true })).toBeVisible()
  await answerPayment(page, '确认支付')
  await page.getByRole('button', { name: '查看订单' }).tap()
  await expect(page.getByRole('status').filter({ hasText: '待使用' })).toBeVisible()
  await expect(page.getByRole('img', { name: '苏晚晴入园二维码' })).toBeVisible()

  await page.getByRole('button', { name: '申请退款' }).tap()
  await page.getByRole('checkbox', { name: '苏晚晴' }).tap()
  await expect(page.getByText(`可退金额：¥${due / 2}`, { exact: true })).toBeVisible()
  await page.getByRole('button', { name: '确认退款' }).dblclick()
  await expect(page.getByText('部分退款')).toBeVisible()
  expect(await moneyOf(page)).toEqual([due, -due / 2])

  // "Back" skips the order form, so that the visitor doesn't order again.
  await page.goBack()
  await expect(page).toHaveURL(/marlixTicket\/info/)
})

test('a visitor is told if a ticket is sold out, or an order refused, unpaid or expired', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto('/#/pages/scenicPKG/marlixTicket/ticketOrder?productCode=SQGZ-Y')
  await section(page, '游玩日期').getByRole('radio', { name: '明天' }).tap()
  await expect(section(page, '时间').getByRole('radio', { name: '末班' })).toHaveAttribute('aria-disabled', 'true')
  await section(page, '时间').getByRole('radio', { name: '次班' }).tap()

  await journey.fault({ path: 'api/hotel/bookOrder', kind: 'refused', message: '余票不足，请重新选择' })
  await page.getByRole('button', { name: '立即购买' }).tap()
  await expect(page.getByText('余票不足，请重新选择')).toBeVisible()

  await order(page)
  await answerPayment(page, '取消')
  await expect(page.getByText('支付失败')).toBeVisible()
  await page.goBack()
  await expect(page.getByRole('status').filter({ hasText: '待支付 剩余' })).toBeVisible()
  expect(await moneyOf(page)).toEqual([])

  const orderCode = /orderCode=(\w+)/.exec(page.url())![1]
  await page.request.post('/api/sandbox/ticketOrder', { data: { orderCode, secondsToPay: 2 } })
  await page.reload()
  await expect(page.getByRole('status').filter({ hasText: '已取消' })).toBeVisible()
  await expect(page.getByRole('button', { name: '立即支付' })).toBeHidden()
})
