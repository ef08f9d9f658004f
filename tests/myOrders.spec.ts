import type { Page } from '@playwright/test'
import { expect, test } from './journey.ts'

/** Orders of the operator's shop, from the payment to the refund and the review. */

// An order's page shows what is near the visitor.
test.beforeEach(({ journey }) => journey.remember({ getLocation_permission: 'authorized' }))

const card = (page: Page, name: string) => page.getByRole('article').filter({ hasText: name }).first()
const tab = (page: Page, name: string) => page.getByRole('tab', { name }).tap()
const agree = (page: Page, question: string, answer = '确定') =>
  page.getByRole('dialog').filter({ hasText: question }).getByRole('button', { name: answer }).tap()

test('the orders of a checkout are paid together, and then wait to be sent', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto('/#/pages/myPKG/order/main?tab=1')
  await expect(page.getByRole('article')).toHaveCount(2)
  await card(page, '蓝染方巾').getByRole('button', { name: '立即支付' }).tap()
  const together = page.getByRole('dialog').filter({ hasText: '以下订单一起支付' })
  await expect(together).toContainText('老街酥饼礼盒')
  await together.getByRole('button', { name: '立即支付' }).tap()
  await agree(page, '跳转微信小程序说明', '确认跳转')
  await expect(page.getByText('¥148.80')).toBeVisible()
  await page.getByRole('button', { name: '确认支付' }).tap()
  await agree(page, '微信支付（模拟）', '确认支付')
  await page.getByRole('button', { name: '查看订单' }).tap()
  // The shop receives the payment a moment later.
  await expect(card(page, '蓝染方巾')).toContainText('待发货')

  // The list below the cashier no longer offers to pay.
  await page.goBack()
  await expect(page.getByText('暂无订单')).toBeVisible()
  await expect(together).toBeHidden()
})

test('a checkout is cancelled as a whole from one of its orders', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto('/#/pages/myPKG/order/main?tab=1')
  // The whole card opens the order, not only its picture and its name.
  const unpaid = card(page, '老街酥饼礼盒')
  const { height } = (await unpaid.boundingBox())!
  await unpaid.tap({ position: { x: 5, y: height - 5 } })
  await expect(page.getByText(/付款剩余时间：2\d分\d\d秒/)).toBeVisible()
  await page.getByRole('button', { name: '取消订单' }).tap()
  await page.getByRole('button', { name: '立即取消' }).tap()
  await expect(page).toHaveURL(/order\/main$/)
  await expect(card(page, '蓝染方巾')).toContainText('已取消')
  await expect(card(page, '老街酥饼礼盒')).toContainText('已取消')
})

test('a refund is requested once with a picture, followed, and withdrawn', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto('/#/pages/myPKG/order/main?tab=2')
  await card(page, '云雾红茶礼盒').getByRole('button', { name: '退款' }).tap()
  await agree(page, '是否确认退款')
  await expect(page.getByText('实退金额')).toBeVisible()
  await page.getByRole('textbox').fill('收到时盒子压扁了')
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '最多6张' }).tap()
  const buffer = Buffer.from('<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>')
  await (await chooser).setFiles([{ name: 'box.svg', mimeType: 'image/svg+xml', buffer }])
  await journey.fault({ path: 'refund/orderRefundApply', kind: 'lost' })
  await page.getByRole('button', { name: '提交' }).dblclick()
  await agree(page, '确认退款')

  await expect(page).toHaveURL(/refund-detail/)
  await expect(page.getByText('收到时盒子压扁了')).toBeVisible()
  await expect(page.getByRole('button', { name: '图片1' })).toBeVisible()
  await page.getByRole('button', { name: '返回' }).last().tap()
  await tab(page, '退款单')
  await card(page, '云雾红茶礼盒').getByRole('button', { name: '取消退款' }).tap()
  await journey.fault({ path: 'refund/cancelRefundApply', kind: 'lost' })
  await agree(page, '您确定要取消退款吗')
  await expect(card(page, '云雾红茶礼盒')).toBeHidden()
  await tab(page, '已付款')
  await card(page, '云雾红茶礼盒').getByRole('button', { name: '查看物流' }).tap()
  await expect(page.getByText('SF1407209866')).toBeVisible()
  await expect(page.getByText('顺丰速运已收件')).toBeVisible()
})

test('a room that a visitor has cancelled isn’t shown as refused by the hotel', async ({ page, journey }) => {
  const refused = page.getByText('订单被拒绝预订')
  await journey.signIn()
  await page.goto('/#/pages/myPKG/order/main?tab=4')
  await card(page, '溪口木屋').tap()
  await expect(refused).toBeVisible()
  await expect(page.getByText('理由：当日满房，无法安排')).toBeVisible()

  await page.goto('/#/pages/myPKG/order/main?tab=2')
  await card(page, '溪口木屋').tap()
  await page.getByRole('button', { name: '退款' }).tap()
  await agree(page, '是否确认退款')
  await page.getByRole('textbox').fill('孩子发烧，去不了了')
  await page.getByRole('button', { name: '提交' }).tap()
  await agree(page, '确认退款')
  await expect(page).toHaveURL(/refund-detail/)
  const orderId = new URLSearchParams(page.url().split('?')[1]).get('id')
  await page.request.post('/api/sandbox/shopOrder', { data: { orderId, status: 7 } })
  await page.goBack()
  await expect(page.getByText('商家同意退款')).toBeVisible()
  await expect(refused).toBeHidden()
})

test('a visitor confirms a parcel, and their review is saved only once even if its response is lost', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  await page.goto('/#/pages/myPKG/order/main?tab=2')
  await page.getByRole('button', { name: /云雾红茶礼盒/ }).tap()
  await page.getByRole('button', { name: '确认收货' }).tap()
  await agree(page, '您是否要确认收货')
  await page.getByRole('button', { name: '评价' }).tap()

  const send = page.getByRole('button', { name: '提交' })
  await page.getByRole('button', { name: '包装用心' }).tap()
  await page.getByRole('tab', { name: '不满意' }).tap()
  await send.tap()
  await expect(page.getByText(/未填写标签评价/)).toBeVisible()
  await page.getByRole('button', { name: '发货慢' }).tap()
  await page.getByRole('textbox').fill('等了六天，茶倒是好茶。')
  await page.getByRole('radio', { name: '差评' }).tap()

  await page.reload()
  await expect(page.getByText('已为您恢复上次未保存的内容')).toBeVisible()
  await expect(page.getByRole('button', { name: '发货慢' })).toHaveAttribute('aria-pressed', 'true')

  await journey.fault({ path: 'comment/saveComment', kind: 'lost' })
  await send.dblclick()
  await expect(page).toHaveURL(/shopEvaluate\/main/)
  const review = page.getByRole('article')
  await expect(review).toHaveCount(1)
  await expect(review).toContainText('等了六天')
  await expect(review).toContainText('发货慢')
  await tab(page, '好评')
  await expect(page.getByText('暂无评价')).toBeVisible()
  await tab(page, '差评')
  await page.getByRole('button', { name: '删除评价' }).tap()
  await agree(page, '确定要删除这条评价吗')
  await expect(page.getByText('暂无评价')).toBeVisible()
})

test('the review form of a disabled store says so and closes', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto('/#/pages/my/main')
  const query = { resourceId: '3002', orderId: 'P1', subMchId: '907', scene: 'GOODS' }
  await page.goto(`/#/pages/myPKG/shopEvaluateTo/main?query=${encodeURIComponent(JSON.stringify(query))}`)
  await agree(page, '该店铺已停用', '我知道了')
  await expect(page).not.toHaveURL(/shopEvaluateTo/)
})

test('a ticket’s code is available at the gate without a network, but its order can’t be changed', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  await page.goto('/#/pages/myPKG/order/main?tab=2')
  await card(page, '云隐茶园小火车票').getByRole('button', { name: '立即使用' }).tap()
  const code = page.getByRole('img', { name: '核销码' })
  const refund = page.getByRole('button', { name: '退款' })
  await expect(code).toBeVisible()
  await expect(refund).toBeVisible()

  const order = '**/query/queryOrderForClient'
  await page.route(order, (route) => route.abort())
  await page.reload()
  await expect(page.getByText('网络不给力，以下是上次查看时的订单')).toBeVisible()
  await expect(code).toBeVisible()
  await expect(refund).toBeHidden()
  // Once the signal is back, the order reloads by itself, even if this tap came too early.
  await page.getByRole('button', { name: '刷新' }).tap()
  await page.unroute(order)
  await expect(refund).toBeVisible()

  // A visitor who starts the app at the gate can't load the list of their orders.
  await page.route(/\/api\//, (route) => route.abort())
  await page.goto('/#/pages/my/main')
  await page.reload()
  await page.getByRole('button', { name: '全部订单' }).tap()
  const copy = page.getByRole('button', { name: '云隐茶园小火车票' })
  await copy.tap()
  await expect(code).toBeVisible()

  // After a refund from the list, the ticket's saved code is no longer offered there.
  await page.unroute(/\/api\//)
  await page.goto('/#/pages/myPKG/order/marlix?channelCode=shop')
  await page.getByRole('button', { name: '查看其他订单' }).tap()
  await tab(page, '已付款')
  await card(page, '云隐茶园小火车票').getByRole('button', { name: '退款' }).tap()
  await agree(page, '退款')
  await page.getByRole('button', { name: '提交' }).tap()
  await agree(page, '确认退款')
  await expect(page).toHaveURL(/refund-detail/)
  await page.route(/\/api\//, (route) => route.abort())
  await page.goto('/#/pages/myPKG/order/main')
  await page.reload()
  await expect(page.getByText('加载失败')).toBeVisible()
  await expect(copy).toBeHidden()
})
