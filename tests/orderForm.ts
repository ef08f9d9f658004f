import type { Page } from '@playwright/test'
import { expect } from './journey.ts'

/** Helpers for the order forms of tickets and packages, and for the visitor's orders at the vendor. */

export const section = (page: Page, title: string) =>
  page.locator('.order-section').filter({ has: page.getByRole('heading', { name: title, exact: true }) })
export const price = (page: Page) => page.locator('.bottom-bar .price')
export const submit = (page: Page) => page.getByRole('button', { name: '立即购买' })

export const untilPriced = (page: Page) => expect(page.locator('.bottom-bar .price:not(.waiting)')).toBeVisible()
/**
 * Waits until a ticket's form has its price and its contact, the first visitor. Until then, a tap on its button only
 * shows a message.
 */
export async function untilReady(page: Page) {
  await untilPriced(page)
  await expect(page.getByLabel('姓名')).toHaveValue('林疏桐')
}

/** Picks people from the visitor's saved travellers. `button` opens their list. */
export async function pick(page: Page, button: string, ...names: string[]) {
  await page.getByRole('button', { name: button }).tap()
  const dialog = page.getByRole('dialog').filter({ hasText: '选择联系人' })
  for (const name of names) await dialog.getByRole('checkbox', { name }).tap()
  await dialog.getByRole('button', { name: '保存' }).tap()
}

/** The visitor's orders at the vendor, the newest first. */
export const vendorOrders = (page: Page, channel: 'ticket' | 'pack' | 'shop' | 'room') =>
  page.evaluate(async (channel) => {
    const read = (key: string) => JSON.parse(localStorage.getItem(key)!)
    const response = await fetch('/api/qel-app-api/marlix/get', {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', Authorization: read('token') },
      body: JSON.stringify({
        path: '/guardian/api/orderAggregation/orderList.json',
        queryParams: JSON.stringify({ channel, memberid: read('mxUserInfo').memberId }),
      }),
    })
    return (await response.json()).data.retVal as { orderList: { orderNo: string; title: string }[]; totalRows: number }
  }, channel)
