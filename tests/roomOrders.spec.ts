/*
 * Takes one unpaid hotel order through payment, refund, expiry and a payment that is reported
 * late. The tests act through the pages and use money to compare them with what the sandbox has
 * booked, or to change the time left to pay. Each test signs in first and works on the same order
 * number, so it needs the order to be unpaid when it starts.
 */
import type { Page } from '@playwright/test'
import { expect, test } from './journey.ts'

const UNPAID = 'MR20001012'
const show = (page: Page) => page.goto(`/#/pages/hotelPKG/order/detail?orderNo=${UNPAID}&hotelCode=VH2001`)
const state = (page: Page) => page.getByRole('status').getByRole('heading')

/** Returns the payments for the order, and the refunds as negative numbers. */
async function money(page: Page, secondsToPay?: number): Promise<number[]> {
  // JSON leaves out an undefined secondsToPay, so a plain call doesn't send a new deadline. A
  // value of 5 leaves five seconds, and -5 puts the deadline into the past.
  const answer = await page.request.post('/api/sandbox/roomOrder', { data: { orderNo: UNPAID, secondsToPay } })
  return (await answer.json()).data
}

test('a room can be paid and refunded from its order', async ({ page, journey }) => {
  await journey.signIn()
  await show(page)
  await expect(state(page)).toHaveText('待付款')
  // The price is read from the page instead of being fixed here. “￥320” becomes the number 320,
  // which is compared with the cashier and the booked payments.
  const due = Number((await page.getByText(/^￥\d+/).innerText()).replace('￥', ''))
  await page.getByRole('button', { name: '支付订单' }).tap()
  await page.getByRole('button', { name: '确认跳转' }).tap()
  await expect(page.getByText(`合计 ￥${due}`, { exact: true })).toBeVisible()
  await page.getByRole('button', { name: /立即支付/ }).tap()
  await page.getByRole('button', { name: '确认支付' }).tap()
  await page.getByRole('button', { name: '查看订单' }).tap()
  await expect(state(page)).toHaveText('待使用')
  expect(await money(page)).toEqual([due])

  await page.getByRole('button', { name: '申请退款' }).tap()
  await page.getByRole('button', { name: '提交' }).tap()
  await expect(page.getByText('请选择取消原因').last()).toBeVisible()
  await page.getByRole('radio', { name: '其他' }).last().tap()
  const reason = page.getByPlaceholder('请输入取消原因')
  await reason.fill('孩子发烧，走不了')
  // The phone ends the app.
  await page.evaluate(() => sessionStorage.clear())
  // A reload alone would keep sessionStorage. As it has just been emptied, the reason can only
  // come back from a more lasting store.
  await page.reload()
  await expect(reason).toHaveValue('孩子发烧，走不了')
  await page.getByRole('button', { name: '提交' }).dblclick()
  await expect(state(page)).toHaveText('退款中')
  // A second refund from the double tap would appear as a third entry.
  expect(await money(page)).toEqual([due, -due])
})

test('a room stays booked if the time to pay runs out just after the payment', async ({ page, journey }) => {
  await journey.signIn()
  await show(page)
  await page.getByRole('button', { name: '支付订单' }).tap()
  await page.getByRole('button', { name: '确认跳转' }).tap()
  await page.getByRole('button', { name: /立即支付/ }).tap()
  await page.getByRole('button', { name: '确认支付' }).tap()
  // The payment has to be complete before the deadline is moved, or the order would really expire
  // unpaid.
  await expect(page.getByRole('button', { name: '查看订单' })).toBeVisible()
  await money(page, -5)
  await page.getByRole('button', { name: '查看订单' }).tap()
  await expect(state(page)).toHaveText('待使用')
  // One entry means that the payment was neither repeated nor refunded.
  expect(await money(page)).toHaveLength(1)
})

test('a room that was paid isn’t to be paid again, even if the hotel learns of the payment late', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  await show(page)
  await page.getByRole('button', { name: '支付订单' }).tap()
  await page.getByRole('button', { name: '确认跳转' }).tap()
  await page.getByRole('button', { name: /立即支付/ }).tap()
  let payment: unknown
  // The page is told that the payment succeeded, but the request never reaches the server. Its
  // body is kept so that it can be delivered later.
  await page.route('**/sandbox/payment', (route) => {
    payment = route.request().postDataJSON()
    return route.fulfill({ json: { errorCode: '00000', data: null } })
  })
  await page.getByRole('button', { name: '确认支付' }).tap()
  await page.getByRole('button', { name: '查看订单' }).tap()
  await expect(state(page)).toHaveText('支付确认中')
  await expect(page.getByText('支付结果确认中，请稍候')).toBeVisible()
  // While the payment is being confirmed, neither the button nor the countdown may invite the
  // visitor to pay twice.
  await expect(page.getByRole('button', { name: '支付订单' })).toBeHidden()
  await expect(page.getByText(/内完成支付/)).toBeHidden()

  await page.goto('/#/pages/myPKG/order/marlix')
  const listed = page.getByRole('article').filter({ hasText: UNPAID })
  await expect(listed).toContainText('支付确认中')
  await expect(listed.getByRole('button', { name: '支付', exact: true })).toBeHidden()
  // Delivers the kept payment. The list isn't reloaded, so it has to learn of the new state by
  // itself.
  await page.request.post('/api/sandbox/payment', { data: payment })
  await expect(listed).toContainText('待使用')
})

test('a room that isn’t paid in time is cancelled, and its hotel can be booked again', async ({ page, journey }) => {
  await journey.signIn()
  // The deadline is set before the order is opened, and it passes while the page is shown.
  await money(page, 5)
  await show(page)
  await expect(state(page)).toHaveText('已取消')
  await page.getByRole('button', { name: '再次预订' }).tap()
  await expect(page).toHaveURL(/hotelDetail\/main\?code=VH2001/)
})
