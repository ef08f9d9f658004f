/*
 * Drives the recharge page through a lost order, a double tap, a cancelled payment and two
 * completed payments, the second of which loses its response. The first test is one continuous
 * story that starts at a balance of 268, and each completed payment of 100 adds 110, so every
 * later balance depends on the steps before it. Faults are set just before the tap whose request
 * they are meant to hit. The second test takes an account that must never send an order.
 */
import type { Page } from '@playwright/test'
import { expect, test } from './journey.ts'

const RECHARGE = '/#/pages/myPKG/recharge/main'

const balance = (page: Page, yuan: string) => page.getByText(`￥${yuan}`, { exact: true })

async function toCashier(page: Page) {
  await page.getByRole('button', { name: '立即充值' }).tap()
  await page.getByRole('button', { name: '确认跳转' }).tap()
}

/**
 * The cashier page and this dialog both have a button 确认支付, so the one that really pays has to be
 * looked up inside the dialog.
 */
const bank = (page: Page) => page.getByRole('dialog').filter({ hasText: '微信支付（模拟）' })

test('a member’s balance is recharged once per payment, and each recharge is listed', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto(RECHARGE)
  await expect(balance(page, '268')).toBeVisible()
  // The option is chosen only here. The later recharges rely on it staying chosen after the
  // visitor returns from the cashier.
  await page.getByRole('button', { name: '￥100 赠送10元，到账110元' }).tap()

  // The response to the order is lost. Nothing was paid, so another tap starts over.
  await journey.fault({ path: '/member/mb-recharge-order/placeOrder', kind: 'lost' })
  await page.getByRole('button', { name: '立即充值' }).tap()
  await expect(page.getByText('网络不给力，请稍后再试')).toBeVisible()

  // Two taps place one order.
  const orders: string[] = []
  // Listening starts after the lost order, so that request isn't counted.
  page.on('request', (request) => void (request.url().includes('placeOrder') && orders.push(request.url())))
  await page.getByRole('button', { name: '立即充值' }).dblclick()
  await page.getByRole('button', { name: '确认跳转' }).tap()
  await expect(page.getByText('¥100.00')).toBeVisible()
  // The amount above is visible only once the cashier is open, so by now a second order would have
  // been recorded.
  expect(orders).toHaveLength(1)

  // The visitor cancels the payment, and the balance stays the same.
  await page.getByRole('button', { name: '确认支付' }).tap()
  await bank(page).getByRole('button', { name: '取消' }).tap()
  await expect(page).toHaveURL(/recharge\/main/, { timeout: 15_000 })
  await expect(balance(page, '268')).toBeVisible()

  await toCashier(page)
  await page.getByRole('button', { name: '确认支付' }).tap()
  await bank(page).getByRole('button', { name: '确认支付' }).tap()
  await expect(page).toHaveURL(/recharge\/main/, { timeout: 15_000 })
  // The pay service receives the payment a moment later.
  await expect(balance(page, '378')).toBeVisible({ timeout: 15_000 })
  await expect(page.getByText('正在到账')).toHaveCount(0)

  // The visitor pays, but the response is lost.
  await toCashier(page)
  await journey.fault({ path: '/sandbox/payment', kind: 'lost' })
  await page.getByRole('button', { name: '确认支付' }).tap()
  await bank(page).getByRole('button', { name: '确认支付' }).tap()
  await expect(page).toHaveURL(/recharge\/main/, { timeout: 15_000 })
  // 268 + 110 + 110 = 488: the payment counts once although its response never arrived.
  await expect(balance(page, '488')).toBeVisible({ timeout: 15_000 })

  await page.getByRole('button', { name: '余额明细' }).tap()
  // Only the two completed payments are listed, not the lost order or the cancelled payment.
  await expect(page.getByText('+110')).toHaveCount(2)
  await expect(page.getByText('用户充值').first()).toBeVisible()
  await expect(page.getByText('-12.50')).toBeVisible()
})

test('a member with a frozen account is told whom to call, and can’t recharge', async ({ page, journey }) => {
  await journey.signIn('13800001008')
  await page.goto(RECHARGE)
  // The listener has to be in place before the tap, or an order sent at once would go unnoticed.
  page.on('request', (request) => expect(request.url()).not.toContain('placeOrder'))
  await page.getByRole('button', { name: '立即充值' }).tap()
  await expect(page.getByText('请联系【0850-5550000,0850-5550011】')).toBeVisible()
  await page.getByRole('button', { name: '立即联系' }).tap()
  await expect(page.getByText('0850-5550011', { exact: true })).toBeVisible()
})
