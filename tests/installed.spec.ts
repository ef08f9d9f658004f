import type { Page } from '@playwright/test'
import { expect, test } from './phone.ts'
import type { Phone } from './phone.ts'

/** Differences between the installed app and the app in a browser. */

test('a photo is shrunk for a weak signal, and the phone’s “back” closes an enlarged photo before the form', async ({
  page,
  phone,
  journey,
}) => {
  await journey.signIn()
  await page.goto('/#/pages/myPKG/feedback/main')
  await page.getByRole('button', { name: '我要反馈' }).tap()
  await page.getByRole('button', { name: '最多6张' }).tap()
  const upload = page.waitForRequest('**/upload-api/upload')
  await page.getByRole('button', { name: '拍照' }).tap()
  expect((await upload).postDataBuffer()!.length).toBeLessThan(1_000_000)

  const photo = page.getByRole('button', { name: '查看大图' })
  await photo.tap()
  const viewer = page.locator('.van-image-preview')
  await expect(viewer).toBeVisible()
  await phone.back()
  await expect(viewer).toBeHidden()
  await expect(photo).toBeVisible()
  await phone.back()
  await expect(page.getByRole('button', { name: '我要反馈' })).toBeVisible()
})

test('the phone’s “back” goes back within a web page, and closes it if there is no step left', async ({
  page,
  phone,
  journey,
}) => {
  const mall = `<!doctype html><meta charset="utf-8"><h1></h1><a href="#雨伞">雨伞</a><a href="#茶杯">茶杯</a>
    <button onclick="history.back()">返回</button><script>
    const show = () => (document.querySelector('h1').textContent = decodeURI(location.hash) || '全部商品')
    onhashchange = show
    show()
  </script><img src="late.png" />`
  let more = ''
  await page.route('**/vendor/mall/**', (route) => route.fulfill({ contentType: 'text/html', body: mall + more }))
  // On a weak signal, pictures may never arrive.
  await page.route('**/late.png', () => {})
  await journey.signIn()
  await page.goto('/#/pages/myPKG/feedback/main')
  await page.goto('/#/pages/myPKG/jdShop/main')
  const frame = page.locator('iframe')
  const heading = (name: string) => frame.contentFrame().getByRole('heading', { name })
  const look = async (name: string) => {
    await frame.contentFrame().getByRole('link', { name }).tap()
    await expect(heading(name)).toBeVisible()
  }
  for (const name of ['雨伞', '茶杯']) {
    await look(name)
    await phone.back()
    await expect(heading('全部商品')).toBeVisible()
  }

  // When the visitor returns to the app, the mall reloads, and its earlier steps can't be undone any more. On a busy
  // phone, it arrives before the app has added its own step to the browser's history.
  await look('茶杯')
  await page.evaluate(() => {
    const { pushState } = history
    history.pushState = (...step) => {
      for (const end = Date.now() + 1000; Date.now() < end;);
      pushState.apply(history, step)
    }
  })
  await phone.leave()
  await phone.comeBack()
  await expect(heading('全部商品')).toBeVisible()
  await look('雨伞')
  await phone.back()
  await expect(heading('全部商品')).toBeVisible()
  await frame.contentFrame().getByRole('button', { name: '返回' }).tap()
  await expect(page).toHaveURL(/feedback/)

  // Some web pages redirect from their first page each time a visitor comes back to it. The second “back” closes them,
  // and the first one if they had redirected before the app noted its own step.
  more = '<script>setInterval(() => location.hash || (location.hash = "特价"), 100)</script>'
  await page.goto('/#/pages/myPKG/jdShop/main')
  await expect(heading('特价')).toBeVisible()
  const feedback = page.getByRole('button', { name: '我要反馈' })
  await phone.back()
  await feedback.waitFor({ timeout: 3000 }).catch(phone.back)
  await expect(feedback).toBeVisible()
})

/* ---------- a room that is paid in another app ---------- */

const UNPAID = 'MR20001012'
const state = (page: Page) => page.getByRole('status').getByRole('heading')
const answer = (page: Page, question: string, name: string) =>
  page.getByRole('dialog').filter({ hasText: question }).getByRole('button', { name }).tap()

async function toCashier(page: Page, phone: Phone): Promise<Page> {
  await answer(page, '跳转微信小程序说明', '确认跳转')
  return phone.miniProgram()
}

async function pay(cashier: Page) {
  await cashier.getByRole('button', { name: /立即支付/ }).tap()
  await cashier.getByRole('button', { name: '确认支付' }).tap()
  await expect(cashier.getByRole('button', { name: '查看订单' })).toBeVisible()
}

async function expectPaidOnce(page: Page) {
  await expect(state(page)).toHaveText('待使用')
  const money = await page.request.post('/api/sandbox/roomOrder', { data: { orderNo: UNPAID } })
  expect((await money.json()).data).toHaveLength(1)
}

test('a room that was paid late stays booked, even if the payment takes time to reach the hotel', async ({
  page,
  phone,
  journey,
}) => {
  await journey.signIn()
  await page.clock.install()
  await page.goto(`/#/pages/hotelPKG/order/detail?orderNo=${UNPAID}&hotelCode=VH2001`)
  await page.getByRole('button', { name: '支付订单' }).tap()
  const cashier = await toCashier(page, phone)
  let book = () => {}
  await cashier.route('**/sandbox/payment', async (route) => {
    const data = route.request().postDataJSON()
    book = () => void page.request.post('/api/sandbox/payment', { data })
    await route.fulfill({ json: { errorCode: '00000', data: null } })
  })
  await pay(cashier)
  await page.clock.fastForward('06:00')
  await phone.comeBack()
  await answer(page, '确认是否支付成功?', '确定')

  await page.getByRole('button', { name: '取消订单' }).tap()
  await answer(page, '确认取消订单吗?', '确认取消')
  await answer(page, '请确认您是否已经支付该订单', '已支付')
  await expect(state(page)).toHaveText('待付款')
  book()
  await expectPaidOnce(page)
})

test('a visitor who has left the cashier without paying can pay on a retry', async ({ page, phone, journey }) => {
  await journey.signIn()
  await page.goto(`/#/pages/hotelPKG/order/detail?orderNo=${UNPAID}&hotelCode=VH2001`)
  await page.getByRole('button', { name: '支付订单' }).tap()
  await toCashier(page, phone)
  await phone.comeBack()
  await answer(page, '确认是否支付成功?', '取消')

  await page.getByRole('button', { name: '支付订单' }).tap()
  await answer(page, '请确认您是否已经支付该订单', '未支付')
  await pay(await toCashier(page, phone))
  await phone.comeBack()
  await answer(page, '确认是否支付成功?', '确定')
  await expectPaidOnce(page)
})
