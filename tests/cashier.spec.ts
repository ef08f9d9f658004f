import type { APIRequestContext, Page } from '@playwright/test'
import { expect, test } from './journey.ts'

/** Parking fees at the platform's cashier. */

interface Fee {
  orderId: string
  payContent: { orderId: string }
}

const paid = (number: string) => `platformPayments?orderId=${number}`

/** Orders a parking fee as its page does, and opens the cashier from the parking page. */
async function toCashier(
  page: Page,
  request: APIRequestContext,
  car = { plate: '贵D58K26', parkNumber: 'P10011' },
): Promise<Fee> {
  await page.goto('/#/pages/scenicPKG/park/main')
  const token = await page.evaluate(() => JSON.parse(localStorage.getItem('token')!) as string)
  const ask = async <T>(path: string, data: object) => {
    const answer = await request.post(`/api/qel-app-api/parkade/${path}`, { data, headers: { Authorization: token } })
    return ((await answer.json()) as { data: T }).data
  }
  const { orderId } = await ask<{ orderId: string }>('calculate-fee/getPayFee', car)
  const fee = await ask<Fee>('order/payForOrder', { ...car, orderId })
  const query = {
    payType: 5,
    orderId: fee.payContent.orderId,
    parkOrderId: fee.orderId,
    successUrl: `/pages/scenicPKG/park/pay-success?parkNumber=${car.parkNumber}&plate=${car.plate}`,
  }
  await page.goto(`/#/pages/pay/main?query=${encodeURIComponent(JSON.stringify(query))}`)
  await expect(page.getByText('¥12.00')).toBeVisible()
  return fee
}

const pay = (page: Page) => page.getByRole('dialog').getByRole('button', { name: '确认支付' })
const bank = (page: Page) => page.getByRole('dialog').filter({ hasText: '微信支付（模拟）' })

test('a parking fee can be paid after a declined payment, and only once even if the button is double-tapped', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  await journey.remember({ getLocation_permission: 'authorized' })
  const { payContent } = await toCashier(page, page.request)
  const cashier = page.url()
  await pay(page).tap()
  await bank(page).getByRole('button', { name: '取消' }).tap()
  await expect(page.getByText('支付失败')).toBeVisible()
  await expect(bank(page)).toBeHidden()
  await expect(page.getByText('¥12.00')).toBeVisible()

  await pay(page).dblclick()
  await bank(page).getByRole('button', { name: '确认支付' }).dblclick()
  await expect(page).toHaveURL(/park\/pay-success/)
  expect(await journey.look(paid(payContent.orderId))).toEqual([1200])

  // The fee can't be paid twice, even if the pay service hasn't recorded the payment yet.
  await page.goto(cashier)
  await expect(page.getByText(/请勿重复支付/)).toBeVisible()
  await expect(page).toHaveURL(/park\/pay-success/)
})

test('a payment whose response is lost is neither shown as failed nor made again', async ({ page, journey }) => {
  await journey.signIn()
  await journey.remember({ getLocation_permission: 'authorized' })
  const { payContent } = await toCashier(page, page.request)
  await journey.fault({ path: 'sandbox/payment', kind: 'lost' })
  await pay(page).tap()
  await bank(page).getByRole('button', { name: '确认支付' }).tap()
  await expect(page.getByText('停车费已支付，请勿重复支付')).toBeVisible()
  await expect(page).toHaveURL(/park\/main/)

  const second = await toCashier(page, page.request, { plate: '贵DF06688', parkNumber: 'P10031' })
  await page.getByRole('radio', { name: /会员余额/ }).tap()
  await journey.fault({ path: 'pay/prePay', kind: 'lost' })
  await pay(page).tap()
  await expect(page.getByText('停车费已支付，请勿重复支付')).toBeVisible()
  await expect(page).toHaveURL(/park\/main/)
  for (const number of [payContent.orderId, second.payContent.orderId]) {
    expect(await journey.look(paid(number))).toEqual([1200])
  }
})

test('closing the cashier cancels the parking order', async ({ page, journey }) => {
  await journey.signIn()
  await journey.remember({ getLocation_permission: 'authorized' })
  const { payContent } = await toCashier(page, page.request)
  await page.getByRole('button', { name: '关闭' }).tap()
  await expect(page).toHaveURL(/park\/main/)
  await page.goto(
    `/#/pages/pay/main?query=${encodeURIComponent(JSON.stringify({ payType: 5, orderId: payContent.orderId }))}`,
  )
  await expect(page.getByText('停车订单已取消')).toBeVisible()
})
