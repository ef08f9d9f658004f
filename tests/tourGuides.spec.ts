import type { Page } from '@playwright/test'
import { tapDay } from './calendar.ts'
import { expect, test } from './journey.ts'

/** Hiring a tour guide for a day. */

const bank = (page: Page) => page.getByRole('dialog').filter({ hasText: '微信支付（模拟）' })

async function fillIn(page: Page) {
  await page.getByPlaceholder('请输入姓名').fill('林疏桐')
  await page.getByPlaceholder('请输入联系方式').fill('13800001001')
}

test('a visitor books a guide for a day and pays, and the guide redeems the code once', async ({ page, journey }) => {
  await journey.signIn('13800001003')
  await page.goto('/#/pages/guide/main')
  await page.getByText('语种').tap()
  await page.getByText('普通话', { exact: true }).tap()
  await expect(page.getByText('龙阿朵')).toBeHidden()
  await page.getByRole('button', { name: /石清和/ }).tap()
  await expect(page.getByText('普通话', { exact: true }).last()).toBeVisible()
  await page.getByRole('button', { name: '导游预订' }).tap()

  await fillIn(page)
  const price = page.locator('.bottom-bar b').last()
  await expect(price).toHaveText(/￥\d+\.00/)
  const paid = (await price.innerText()).replace('￥', '')
  // Two taps and a lost response place only one order.
  await journey.fault({ path: '/guide/order/placeOrder', kind: 'lost' })
  const sent: string[] = []
  page.on('request', (request) => void (request.url().endsWith('/guide/order/placeOrder') && sent.push(request.url())))
  await page.getByRole('button', { name: '导游预订' }).last().dblclick()
  await expect(page).toHaveURL(/guide\/order-detail\?id=DY/)
  await expect(page.getByText('过期时间：04:')).toBeVisible()
  expect(sent).toHaveLength(1)

  // The payment is declined at first.
  const orderUrl = page.url()
  for (const answer of ['取消', '确认支付']) {
    await page.getByRole('button', { name: '立即支付' }).tap()
    await page.getByRole('button', { name: '确认跳转' }).tap()
    await expect(page.getByText('余额不足')).toBeVisible()
    await page.getByRole('button', { name: '确认支付' }).tap()
    await bank(page).getByRole('button', { name: answer }).tap()
    await expect(page).toHaveURL(orderUrl)
  }
  const code = page.locator('.hexiao-code .text')
  await expect(code).toHaveText(/^55500\d+$/)
  const exchangeCode = await code.innerText()

  const scan = async () => {
    await page.goto('/#/pages/my/main')
    await page.getByRole('button', { name: '核销' }).tap()
    await page.getByRole('textbox', { name: '号码' }).fill(exchangeCode)
    await page.getByRole('button', { name: '确定' }).tap()
  }
  await page.goto('/#/pages/guide/admin/income')
  const income = page.locator('section', { hasText: '累计收入' }).locator('strong')
  const before = Number(await income.innerText())
  await scan()
  await page.getByRole('dialog').filter({ hasText: '确定核销该订单吗？' }).getByRole('button', { name: '确定' }).tap()
  await expect(page.getByText('核销成功')).toBeVisible()
  await expect(page.getByText('已完成')).toBeVisible()
  await expect(page.getByRole('button', { name: '立即核销' })).toBeHidden()
  await scan()
  await expect(page.getByText('订单已经被核销过')).toBeVisible()
  await page.getByRole('button', { name: '我知道了' }).tap()
  await page.goto('/#/pages/guide/admin/income')
  await expect(income).toHaveText((before + Number(paid)).toFixed(2))
})

test('a fully booked day has to be changed, and an order not paid in time is cancelled', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto('/#/pages/guide/place-order?id=5005')
  await fillIn(page)
  await page.getByRole('button', { name: '导游预订' }).tap()
  await expect(page.getByText('请选择出行时间')).toBeVisible()
  await page.getByLabel('出行日期').tap()
  const calendar = page.getByRole('dialog').filter({ hasText: '选择出行日期' })
  await expect(calendar.getByText('约满').first()).toBeVisible()
  await tapDay(calendar, 1)
  await calendar.getByRole('button', { name: '确定' }).tap()
  await expect(page.getByLabel('出行日期')).toHaveValue(/^\d{4}-\d\d-\d\d$/)
  await page.getByRole('button', { name: '导游预订' }).tap()

  // A visitor who doesn't go on to the cashier still finds the order.
  await page.getByRole('dialog').getByRole('button', { name: '取消' }).tap()
  await page.getByRole('button', { name: '查看订单' }).tap()
  await expect(page).toHaveURL(/guide\/order-detail\?id=DY/)
  await expect(page.getByText('过期时间：')).toBeVisible()
  const orderId = /id=(\w+)/.exec(page.url())![1]
  const orderTime = new Date(Date.now() + 8 * 3600_000 - 297_000).toISOString().slice(0, 19).replace('T', ' ')
  await page.context().request.post('/api/sandbox/guideOrder', { data: { orderId, orderTime } })
  await page.reload()
  await expect(page.getByText('已取消')).toBeVisible()
  await expect(page.getByRole('button', { name: '立即支付' })).toBeHidden()
})

test('a visitor finds their order after the phone has ended the app, and a new form starts without a date', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  await page.goto('/#/pages/guide/place-order?id=5001')
  await fillIn(page)
  const arrived = new Promise<void>((resolve) =>
    page.route('**/guide/order/placeOrder', async (route) => {
      await route.fetch()
      resolve()
    }),
  )
  await page.getByRole('button', { name: '导游预订' }).tap()
  await arrived
  await page.evaluate(() => sessionStorage.clear())
  await page.reload()
  await expect(page).toHaveURL(/guide\/order-detail\?id=DY/)

  await page.goto('/#/pages/guide/place-order?id=5001')
  await expect(page.getByLabel('出行日期')).toHaveValue('请选择出行日期')
  await expect(page.getByPlaceholder('请输入姓名')).toHaveValue('')
})

test('an order is refunded only once, if its guide allows it, and its code works without a network', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  await page.goto('/#/pages/guide/order-detail?id=DY2003')
  await expect(page.getByText('导游员ID：')).toBeVisible()
  await expect(page.getByRole('button', { name: '申请退款' })).toBeHidden()

  await page.goto('/#/pages/guide/order-list?tab=2')
  await expect(page.getByRole('tab', { name: '待出游' })).not.toHaveCSS('color', 'rgb(255, 255, 255)')
  await page.getByRole('button', { name: /DY2002/ }).tap()
  await expect(page.getByText('555002002')).toBeVisible()
  const order = '**/guide/order/queryForDetail'
  await page.route(order, (route) => route.abort())
  await page.reload()
  await expect(page.getByText('以下是上次查看时的订单')).toBeVisible()
  await expect(page.getByText('555002002')).toBeVisible()
  // Once the signal is back, the order reloads by itself, even if this tap came too early.
  await page.getByRole('button', { name: '刷新' }).tap()
  await page.unroute(order)

  await journey.fault({ path: '/guide/order/refundApply', kind: 'lost' })
  await page.getByRole('button', { name: '申请退款' }).tap()
  await page.getByRole('button', { name: '确认', exact: true }).tap()
  await expect(page.getByText('提交成功')).toBeVisible()
  await expect(page.getByText('退款中')).toBeVisible()
  await expect(page.getByText('555002002')).toBeHidden()
})
