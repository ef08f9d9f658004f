import type { Page } from '@playwright/test'
import { expect, test } from './journey.ts'

/** The partner's mall, where members pay with points and money. */

const mall = (page: Page) => page.locator('iframe').filter({ visible: true }).contentFrame()
const pay = (page: Page) => page.getByRole('button', { name: '去支付' })
const bank = (page: Page) => page.getByRole('dialog').filter({ hasText: '微信支付（模拟）' })

/** Orders an item in the mall, which opens the payment. Returns the order's number. */
async function order(page: Page, name: string): Promise<string> {
  await page.goto('/#/pages/myPKG/jdShop/main')
  await mall(page).getByRole('article').filter({ hasText: name }).getByRole('button', { name: '购买' }).tap()
  await expect(page).toHaveURL(/pay-mini\?orderId=JD/)
  return new URLSearchParams(page.url().split('?')[1]).get('orderId')!
}

test('the points are charged only once, even if the payment of the money fails', async ({ page, journey }) => {
  await journey.signIn()
  const orderId = await order(page, '晴雨两用伞')
  await expect(page.getByText('500积分 + 35元')).toHaveCount(2)

  // The response to the payment of points is lost, and the order doesn't show it at once.
  await journey.fault({ path: '/api/shop/jdJinLiPay', kind: 'lost' })
  await journey.fault({ path: '/api/shop/payJd', kind: 'refused', message: '支付系统维护中' })
  await pay(page).dblclick()
  await expect(page.getByText('支付系统维护中')).toBeVisible()
  await expect(page.getByText('积分已支付，还需支付35元')).toBeVisible()
  await pay(page).tap()
  await bank(page).getByRole('button', { name: '取消' }).tap()
  await expect(page.getByText('支付失败')).toBeVisible()
  await pay(page).tap()
  await bank(page).getByRole('button', { name: '确认支付' }).tap()
  await expect(page.getByText('支付成功')).toBeVisible()

  expect(await journey.look(`mallPoints?orderId=${orderId}`)).toEqual([500])
  expect(await journey.look(`platformPayments?orderId=${orderId}`)).toEqual([3500])
  // The money isn't charged again, even if the mall hasn't received it yet.
  await page.goto(`/#/pages/myPKG/jdShop/pay-mini?orderId=${orderId}`)
  await pay(page).tap()
  await expect(page.getByText(/支付结果确认中|订单已支付/)).toBeVisible()
  expect(await journey.look(`platformPayments?orderId=${orderId}`)).toEqual([3500])
})

test('an order can be paid with points alone, and the mall shows it on return', async ({ page, journey }) => {
  await journey.signIn()
  const orderId = await order(page, '便携保温杯')
  await pay(page).tap()
  await expect(page.getByText('积分支付成功')).toBeVisible()
  await expect(mall(page).getByRole('heading', { name: '我的订单' })).toBeVisible()
  expect(await journey.look(`mallPoints?orderId=${orderId}`)).toEqual([600])

  // The points aren't charged again, even if the order doesn't show them yet.
  await page.goto(`/#/pages/myPKG/jdShop/pay-mini?orderId=${orderId}`)
  await pay(page).tap()
  await expect(page.getByText('订单已支付')).toBeVisible()
  expect(await journey.look(`mallPoints?orderId=${orderId}`)).toEqual([600])
})

test('the mall only opens a web URL', async ({ page, journey }) => {
  await journey.signIn()
  await journey.fault({ path: '/api/shop/AutoLogin', kind: 'refused', message: 'javascript:alert(1)' })
  await page.goto('/#/pages/myPKG/jdShop/main')
  await expect(page.getByText('参数获取失败，请联系管理员')).toBeVisible()
  await expect(page.locator('iframe')).toHaveCount(0)
})
