import type { Page } from '@playwright/test'
import { expect, holdRequests, test } from './journey.ts'
import { goToCashier, shopOrders } from './shopOrders.ts'

const tea = { productId: '3001', skuId: '1', quantity: 2 }
const cakes = { productId: '3003', skuId: '', quantity: 2 }

const checkout = (page: Page, ...lines: object[]) =>
  page.goto(`/#/pages/myPKG/order/cart-pay?productList=${encodeURIComponent(JSON.stringify(lines))}`)
const submit = (page: Page) => page.getByRole('button', { name: '提交订单' })
const toPay = (page: Page) => page.locator('.to-pay p:not(.waiting) b').filter({ visible: true })
const remark = (page: Page, name: string) =>
  page.getByRole('article').filter({ hasText: name }).getByPlaceholder('在此给商家留言')
const coupon = async (page: Page, name: string) => {
  await page.getByRole('button', { name: /优惠券/ }).tap()
  await page.getByRole('radio', { name }).tap()
  await page.getByRole('button', { name: '确定' }).tap()
}

test('a checkout keeps its contents after the address book and a reload, and places its orders only once', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  await checkout(page, tea, cakes)
  // The coupon that saves most is preselected.
  await expect(toPay(page)).toHaveText('¥403.80')
  await remark(page, '高山绿茶').fill('要礼袋')
  await remark(page, '老街酥饼').fill('少放糖')
  await page.getByRole('button', { name: /优惠券/ }).tap()
  await page.getByRole('radio', { name: '霁川好物满减券' }).tap()
  await page.locator('.van-overlay').tap({ position: { x: 20, y: 20 } })
  await expect(toPay(page)).toHaveText('¥405.30')
  await page.getByRole('button', { name: /林城东路/ }).tap()
  await page.getByRole('button', { name: /滨河路/ }).tap()
  const expectAll = async () => {
    await expect(page.getByRole('button', { name: /滨河路/ })).toBeVisible()
    await expect(remark(page, '老街酥饼')).toHaveValue('少放糖')
    await expect(toPay(page)).toHaveText('¥405.30')
  }
  await expectAll()
  await page.reload()
  await expectAll()

  const before = (await shopOrders(page)).length
  await submit(page).dblclick()
  await goToCashier(page)
  await expect(page.locator('.amount strong')).toHaveText('¥405.30')
  await page.getByRole('button', { name: '确认支付' }).tap()
  await page.getByRole('dialog').getByRole('button', { name: '取消' }).tap()
  // The payment was declined: the orders of both stores are still to be paid together.
  await expect(page).toHaveURL(/order\/main\?tab=1/)
  const orders = await shopOrders(page)
  expect(orders).toHaveLength(before + 2)
  const [one, other] = orders
  expect([one!.remark, other!.remark].sort()).toEqual(['少放糖', '要礼袋'].sort())
  expect([one!.parentId, one!.status, one!.purchaserName]).toEqual([other!.parentId, 1, '林见山'])
  expect(one!.paidPrice + other!.paidPrice).toBe(40530)

  await page.getByRole('article').filter({ hasText: '高山绿茶' }).getByRole('button', { name: '立即支付' }).tap()
  const together = page.getByRole('dialog').filter({ hasText: '以下订单一起支付' })
  await expect(together).toContainText('老街酥饼')
  await together.getByRole('button', { name: '立即支付' }).tap()
  await goToCashier(page)
  await expect(page.locator('.amount strong')).toHaveText('¥405.30')
})

test('a checkout never places an order for a different amount than the one shown', async ({ page, journey }) => {
  await journey.signIn()
  await checkout(page, tea, cakes)
  await expect(toPay(page)).toHaveText('¥403.80')
  const before = (await shopOrders(page)).length
  await journey.fault({ path: '/shopCard/calculatePrice', kind: 'slow' })
  await coupon(page, '霁川好物满减券')
  await submit(page).tap()
  await expect(page.getByText('正在计算价格，请稍候')).toBeVisible()
  await expect(toPay(page)).toHaveText('¥405.30')

  await page.request.post('/api/sandbox/product', { data: { id: '3003', currentPrice: 4990 } })
  await submit(page).tap()
  await expect(page.getByText('价格有变动，请核对后再提交')).toBeVisible()
  await expect(toPay(page)).toHaveText('¥425.30')
  expect(await shopOrders(page)).toHaveLength(before)

  // The response to the order is lost.
  await journey.fault({ path: '/order/order/placeOrder', kind: 'lost' })
  await submit(page).tap()
  await expect(page).toHaveURL(/order\/main\?tab=1/, { timeout: 15_000 })
  expect(await shopOrders(page)).toHaveLength(before + 2)
})

test('the checkout names a product that doesn’t have enough stock', async ({ page, journey }) => {
  await journey.signIn()
  await checkout(page, tea, cakes)
  await expect(toPay(page)).toHaveText('¥403.80')
  // Others have bought the product in the meantime: the order is refused.
  await page.request.post('/api/sandbox/product', { data: { id: '3003', stock: 1 } })
  await submit(page).tap()
  const notice = page.getByRole('dialog').filter({ hasText: '老街酥饼礼盒 八枚装仅剩1件，请返回购物车修改' })
  await notice.getByRole('button', { name: '确定' }).tap()
  await expect(notice).toBeHidden()
  // The page now has the new stock, so no order is sent.
  const orders: string[] = []
  page.on('request', (request) => orders.push(...(request.url().match(/placeOrder/) ?? [])))
  await submit(page).tap()
  await expect(notice).toBeVisible()
  expect(orders).toEqual([])
})

test('an order whose response was lost is found again, even if it has used up the stock itself', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  await page.request.post('/api/sandbox/product', { data: { id: '3003', stock: 3 } })
  await checkout(page, tea, cakes)
  await expect(toPay(page)).toHaveText('¥403.80')
  const before = (await shopOrders(page)).length
  await journey.fault({ path: '/order/order/placeOrder', kind: 'lost' })
  await journey.fault({ path: '/order/query/queryOrderListForClient', kind: 'failed', times: 2 })
  await submit(page).tap()
  const notice = page.getByRole('dialog').filter({ hasText: '不会重复下单' })
  await notice.getByRole('button', { name: '确定' }).tap()
  // The page reloads the stock when the visitor comes back to it.
  const refreshed = page.waitForResponse('**/shopCard/calculatePrice')
  await page.getByRole('button', { name: /林城东路/ }).tap()
  await page.goBack()
  await refreshed
  await submit(page).tap()
  await expect(page).toHaveURL(/order\/main\?tab=1/)
  expect(await shopOrders(page)).toHaveLength(before + 2)
})

test('coupons that failed to load are searched for again before an order can be placed without them', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  const path = '/couponActivity/queryCanUsedCouponForShop'
  await journey.fault({ path, kind: 'failed' })
  await checkout(page, tea, cakes)
  await expect(toPay(page)).toHaveText('¥415.80')
  const release = await holdRequests(page, `**${path}`)
  const search = page.waitForRequest(`**${path}`)
  await page.getByRole('button', { name: '优惠券加载失败，点击重试' }).tap()
  await search
  await expect(page.getByRole('button', { name: /优惠券.*查询中/ })).toBeVisible()
  await submit(page).tap()
  await expect(page.getByText('正在计算价格，请稍候')).toBeVisible()
  release()
  await expect(toPay(page)).toHaveText('¥403.80')
})

test('a coupon that was used in another order is removed with a notice', async ({ page, journey }) => {
  await journey.signIn()
  await checkout(page, tea)
  // The visitor chooses the coupon that was preselected anyway.
  await coupon(page, '霁川好物满减券')
  await coupon(page, '九折最高减12元')
  await expect(toPay(page)).toHaveText('¥324.00')

  await page.goto('/#/pages/myPKG/order/order-pay?id=3002&mchId=900')
  await expect(toPay(page)).toHaveText('¥116.00')
  await submit(page).tap()
  await expect(page.getByText('跳转微信小程序说明')).toBeVisible()

  await page.goBack()
  // This "back" has only closed the dialog: the browser is still on the page.
  await expect(page).toHaveURL(/order-pay/)
  await page.goBack()
  await expect(page.getByText('所选优惠券已不可用')).toBeVisible()
  await expect(toPay(page)).toHaveText('¥325.50')
})

test('an address that is added during a checkout is used for the order', async ({ page, journey }) => {
  await journey.signIn('13800001003')
  await checkout(page, cakes)
  await submit(page).tap()
  await expect(page.getByText('请填写收货信息')).toBeVisible()
  await page.getByRole('button', { name: '请添加收货地址' }).tap()
  await page.getByLabel('收货人').fill('石清和')
  await page.getByLabel('手机号').fill('13800001003')
  await page.getByLabel('所在地区').tap()
  for (const region of ['贵州省', '遵义市', '红花岗区']) await page.getByRole('listitem').getByText(region).tap()
  await page.getByLabel('详细地址').fill('老城街道子尹路1号')
  await page.getByRole('button', { name: '保存', exact: true }).tap()
  const address = page.getByRole('button', { name: /子尹路1号/ })
  await expect(address).toBeVisible()

  // Change the address in the address book: it needn't be picked again there.
  await address.tap()
  await page.getByRole('button', { name: '编辑' }).tap()
  await page.getByLabel('详细地址').fill('老城街道子尹路2号')
  await page.getByRole('button', { name: '保存', exact: true }).tap()
  await expect(page.getByRole('button', { name: /子尹路2号/ })).toBeVisible()
  await page.getByRole('button', { name: '返回' }).tap()
  await expect(page.getByRole('button', { name: /子尹路2号/ })).toBeVisible()
  await submit(page).tap()
  await goToCashier(page)
  await expect(page.locator('.amount')).toBeVisible()
  expect((await shopOrders(page))[0]!.receiptInfo).toMatchObject({ address: '老城街道子尹路2号' })
})
