import type { Page } from '@playwright/test'
import type { PlatformOrder } from '../src/components/shop/orders'

/** The visitor's orders at the operator's shop, loaded from the back end, the newest first. */
export const shopOrders = (page: Page) =>
  page.evaluate(async () => {
    const response = await fetch('/api/qel-app-api/order/query/queryOrderListForClient', {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', Authorization: JSON.parse(localStorage.getItem('token')!) },
      body: JSON.stringify({ pageNo: 1, pageSize: 100 }),
    })
    return (await response.json()).data.records as PlatformOrder[]
  })

/** Agrees to open the cashier in the messaging platform's mini program. */
export const goToCashier = (page: Page) => page.getByRole('button', { name: '确认跳转' }).tap()
