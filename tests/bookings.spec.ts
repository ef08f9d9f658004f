import type { Page } from '@playwright/test'
import { expect, test } from './journey.ts'
import { submit, untilReady } from './orderForm.ts'

/** The list of all orders at the vendor. */

const LIST = '/#/pages/myPKG/order/marlix?channelCode=ticket&tab=1'
const cards = (page: Page) => page.getByRole('article')

/** Orders a ticket without paying, and opens the list of unpaid orders. */
async function orderUnpaid(page: Page) {
  await page.goto('/#/pages/scenicPKG/marlixTicket/ticketOrder?productCode=SQGZ-M')
  await untilReady(page)
  await submit(page).tap()
  await page.getByRole('dialog').filter({ hasText: '跳转微信小程序说明' }).getByRole('button', { name: '取消' }).tap()
  await page.goto(LIST)
  await expect(cards(page)).toHaveCount(1)
}

/** Pays the only unpaid order from the list. */
async function payFromList(page: Page) {
  await cards(page).getByRole('button', { name: '支付' }).tap()
  await page.getByRole('button', { name: '确认跳转' }).tap()
  await page.getByRole('button', { name: '立即支付' }).tap()
  await page.getByRole('dialog').filter({ hasText: '微信支付' }).getByRole('button', { name: '确认支付' }).tap()
  await expect(page).toHaveURL(/pay-success/)
}

async function cancel(page: Page) {
  await cards(page).getByRole('button', { name: '取消订单' }).tap()
  await page.getByRole('button', { name: '确认取消' }).tap()
}

test('an order can be paid from the list, and another one cancelled', async ({ page, journey }) => {
  await journey.signIn()
  await orderUnpaid(page)
  await payFromList(page)
  await orderUnpaid(page)
  await cancel(page)
  await expect(page.getByText('暂无订单')).toBeVisible()
  await page.getByRole('tab', { name: '全部' }).tap()
  await expect(cards(page).first()).toContainText('已取消')
  // The whole card opens the order, not only its picture and its name.
  const card = cards(page).first()
  const { height } = (await card.boundingBox())!
  await card.tap({ position: { x: 5, y: height - 5 } })
  await expect(page).toHaveURL(/ticketOrderInfo/)
})

test('an order that was paid in another window is not cancelled', async ({ page, context, journey }) => {
  await journey.signIn()
  await orderUnpaid(page)
  const other = await context.newPage()
  await other.goto(LIST)
  await payFromList(other)
  await cancel(page)
  await expect(page).toHaveURL(/ticketOrderInfo/)
  await expect(page.getByRole('status').filter({ hasText: '待使用' })).toBeVisible()
})
