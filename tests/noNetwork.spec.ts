import { expect, test } from './journey.ts'
import { added, forget } from './polyfills.ts'

test('a notice covers all open pages when the network is lost, and their contents are kept', async ({
  page,
  context,
}) => {
  await page.goto('/#/pages/indexPKG/globalSearch/main')
  const field = page.getByRole('searchbox')
  await field.fill('云隐')

  await context.setOffline(true)
  const comeToTheFront = () => page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await comeToTheFront()
  const notice = page.getByText('网络异常')
  await expect(notice).toBeVisible()
  // This is the only open page, so "back" would leave the app if it didn't close the notice.
  await page.goBack()
  await expect(notice).toBeHidden()
  await comeToTheFront()
  await page.getByRole('alert').getByRole('button', { name: '返回' }).tap()
  await expect(notice).toBeHidden()
  await expect(field).toHaveValue('云隐')

  await comeToTheFront()
  await expect(notice).toBeVisible()
  await context.setOffline(false)
  await expect(notice).toBeHidden()
  await expect(field).toHaveValue('云隐')
  await expect(page).toHaveURL(/globalSearch/)
})

test('the notice closes the keyboard, and can be left while a form is being sent', async ({ page, context }) => {
  await page.route('**/merchant/auth/register', () => {})
  await page.goto('/#/pages/myPKG/invite/register?id=spring&openId=o2')
  await page.getByPlaceholder('请输入手机号码').fill('13900006677')
  const code = page.getByPlaceholder('请输入短信验证码')
  await code.fill('123456')
  const sent = page.waitForRequest('**/merchant/auth/register')
  await code.press('Enter')
  const sending = page.getByText('正在注册')
  await expect(sending).toBeVisible()
  await expect(code).toBeFocused()
  // Without a network, the code that encrypts the form wouldn't load.
  await sent

  await context.setOffline(true)
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  const notice = page.getByRole('alert')
  await expect(notice).toContainText('网络异常')
  await expect(code).not.toBeFocused()
  await notice.getByRole('button', { name: '返回' }).tap()
  await expect(notice).toBeHidden()
  await expect(sending).toBeVisible()
  await expect(code).toHaveValue('123456')
})

test('codes saved for use without a network are gone once a list has shown that they no longer work', async ({
  page,
  context,
  journey,
}) => {
  await journey.signIn()
  for (const orderCode of ['MT20001004', 'MT20001005']) {
    await page.goto(`/#/pages/scenicPKG/marlixTicket/ticketOrderInfo?orderCode=${orderCode}`)
    await expect(page.getByText(orderCode)).toBeVisible()
  }
  await page.goto('/#/pages/guide/order-detail?id=DY2003')
  await expect(page.getByText('555002003')).toBeVisible()

  // One order is used at the gate, another one refunded on another phone.
  for (const code of ['20001005101', '20001005102'])
    await context.request.post('/api/sandbox/ticketGate', { data: { code } })
  await context.request.post('/api/sandbox/guideOrder', { data: { orderId: 'DY2003', status: 7 } })
  await page.goto('/#/pages/guide/order-list')
  await expect(page.getByText('订单号：DY2003')).toBeVisible()
  await page.goto('/#/pages/myPKG/order/marlix?channelCode=ticket')
  await expect(page.getByText('订单号：MT20001005')).toBeVisible()

  await context.setOffline(true)
  await page.getByRole('tab', { name: '待付款' }).tap()
  await expect(page.getByText('以下订单已保存在手机中')).toBeVisible()
  await expect(page.locator('.van-cell:visible')).toHaveText([/^古镇手艺畅玩卡（10点）/])
})

test('tickets of the same kind that are saved for use without a network show their day and their holders', async ({
  page,
  context,
  journey,
}) => {
  await journey.signIn()
  await page.goto('/#/pages/scenicPKG/marlixTicket/ticketOrderInfo?orderCode=MT20001005')
  await expect(page.getByText('MT20001005')).toBeVisible()
  const dates = (
    await page
      .getByText(/^有效期：/)
      .first()
      .innerText()
  ).replace('有效期：', '')
  await page.goto('/#/pages/myPKG/order/marlix?channelCode=ticket')
  await expect(page.getByText('订单号：MT20001005')).toBeVisible()

  await context.setOffline(true)
  await page.getByRole('tab', { name: '待付款' }).tap()
  await expect(page.locator('.van-cell:visible')).toHaveText([`云隐山成人票${dates} 林疏桐 林见山`])
})

test('a ticket is saved for use without a network as soon as it is paid, even if the first attempt loses the code for it', async ({
  page,
  context,
  journey,
}) => {
  await journey.signIn()
  const code = '**/assets/ticketOrderInfo-*.js'
  await page.route(code, (route) => route.abort(), { times: 1 })
  const saved = page.waitForResponse((response) => response.request().postData()?.includes('MT20001005') ?? false)
  const loaded = page.waitForResponse(code)
  await page.goto('/#/pages/pay/pay-success?orderType=ticket&orderNo=MT20001005')
  await Promise.all([saved, loaded])
  await page.goto('/#/pages/my/main')
  const orders = page.getByRole('button', { name: '待使用' })
  await expect(orders).toBeVisible()
  await page.waitForLoadState('networkidle')

  // The visitor has never opened their orders before.
  await context.setOffline(true)
  await orders.tap()
  await page.getByRole('button', { name: /^云隐山成人票/ }).tap()
  await expect(page.getByText('20001005101')).toBeVisible()
})

const review = JSON.stringify({ resourceId: '3002', orderId: 'P1', subMchId: '907', scene: 'GOODS' })
for (const [what, path, link, text] of [
  ['the rules for reservations', '/reservation/queryHomeNotice', 'appointment/main', '入园预约须知'],
  [
    'the activities of a linked area',
    '/activity/queryAreaCodeList',
    'indexPKG/festivalActivities/main?areaCode=529903000000',
    '鹿溪县',
  ],
  [
    'the notice that a reviewed store is disabled',
    '/merchant/sub/selectOne',
    `myPKG/shopEvaluateTo/main?query=${encodeURIComponent(review)}`,
    '该店铺已停用',
  ],
  [
    'the reminder to add a payout account',
    '/sysOptions/getConfigSysOptionFromCache',
    'distributor/distributorIndex',
    '请完善银行卡等信息',
  ],
] as const)
  test(`${what}: shown even if a weak signal loses the first request`, async ({ page, journey }) => {
    await journey.signIn('13800001003')
    await journey.fault({ path, kind: 'failed' })
    await page.goto(`/#/pages/${link}`)
    await expect(page.getByText(text)).toBeVisible()
  })

test('the page for a lost network redirects to the home tab on a reload', async ({ page }) => {
  await page.goto('/#/pages/noNetwork/main')
  await expect(page).toHaveURL(/#\/pages\/home\/main$/)
})

test('an app whose files a release has removed reloads on one tap, and keeps what was typed', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  await page.goto('/#/pages/myPKG/writeFeedback/main')
  const text = page.getByPlaceholder('请填写意见描述')
  await text.fill('栈道很滑')

  let isOutdated = true
  await page.route('**/assets/**', (route) => (isOutdated ? route.fulfill({ status: 404 }) : route.continue()))
  page.on('request', (request) => {
    if (request.isNavigationRequest()) isOutdated = false
  })
  await page.evaluate(() => (location.hash = '#/pages/guide/main'))
  await page.getByRole('button', { name: '重新加载' }).tap()
  await expect(page.getByRole('button', { name: /石清和/ })).toBeVisible()
  await page.goBack()
  await expect(text).toHaveValue('栈道很滑')
})

test('a poster whose code a release has removed needs one reload, for which there must be a network', async ({
  page,
  context,
  journey,
}) => {
  await journey.signIn()
  await page.goto('/#/pages/myPKG/invite/main?id=spring')
  await page.route('**/assets/poster-*.js', (route) => route.fulfill({ status: 404 }))
  async function drawPoster() {
    await page.getByRole('button', { name: '立即邀请领奖励' }).tap()
    await page.getByRole('button', { name: '分享海报' }).tap()
  }
  const reload = page.getByRole('dialog').getByRole('button', { name: '重新加载' })

  await drawPoster()
  await expect(reload).toBeVisible()
  await context.setOffline(true)
  await reload.tap()
  await expect(page.getByText('网络不给力，请稍后再试')).toBeVisible()
  await context.setOffline(false)

  await drawPoster()
  await expect(reload).toBeVisible()
  await page.unroute('**/assets/poster-*.js')
  await Promise.all([page.waitForEvent('load'), reload.tap()])
  await drawPoster()
  await expect(page.getByRole('img', { name: '分享海报' })).toBeVisible()
})

test('a map whose code a release has removed needs one reload', async ({ page, journey }) => {
  await journey.remember({ getLocation_permission: 'authorized' })
  await page.route('**/assets/leaflet-*.js', (route) => route.fulfill({ status: 404 }))
  await page.goto('/#/pages/playToolsPKG/jddk/main?scenicId=1008')
  const reload = page.getByRole('dialog').getByRole('button', { name: '重新加载' })
  await expect(reload).toBeVisible()
  await page.unroute('**/assets/leaflet-*.js')
  await reload.tap()
  await expect(page.locator('.map-marker').first()).toBeVisible()
})

const start = /\/assets\/index-[^/]*\.js/
const lost = '页面没有加载成功，请检查网络'
const opening = '滑动开启美好之旅'

for (const [what, code] of [
  ['the app’s own code', start],
  ['the code for older phones', /\/assets\/polyfills-/],
] as const) {
  test(`the first paint says so if ${what} is missing, and the app starts once it has loaded`, async ({ page }) => {
    if (code !== start) await forget(page, added)
    await page.route(code, (route) => route.abort())
    await page.goto('/')
    const again = page.getByRole('button', { name: '重新加载' })
    await again.tap()
    await expect(page.getByText(lost)).toBeVisible()
    await page.unroute(code)
    await expect(page.getByText(opening)).toBeVisible()
  })
}

test('the first paint says so if the app’s own code stalls, and the app starts if the code still arrives', async ({
  page,
}) => {
  await page.clock.install()
  let asked = 0
  let arrive = () => {}
  const arrival = new Promise<void>((resolve) => (arrive = resolve))
  await page.route(start, async (route) => {
    asked++
    await arrival
    await route.continue()
  })
  await page.goto('/', { waitUntil: 'commit' })
  await expect(page.getByText('搜索关键词')).toBeVisible()
  await page.clock.fastForward(10_000)
  await expect(page.getByText(lost)).toBeHidden()
  await page.clock.fastForward(10_000)
  await expect(page.getByText(lost)).toBeVisible()
  await page.clock.fastForward(60_000)
  expect(asked).toBe(1)
  arrive()
  await expect(page.getByText(opening)).toBeVisible()
})

test('an older browser gets polyfills for the features that it lacks', async ({ page }) => {
  await forget(page, added)
  await page.goto('/#/pages/hotelPKG/search/main')
  await expect(page.getByText('云隐').first()).toBeVisible()
})

test('a page that was opened in a dead spot loads by itself when the signal is back', async ({
  page,
  context,
  journey,
}) => {
  await journey.signIn()
  await page.goto('/#/pages/myPKG/feedback/main')
  // The second time, only the page's content is missing, but not its code.
  for (const missing of ['页面没有加载成功，请检查网络', '加载失败，请检查网络后重试']) {
    await expect(page.getByRole('button', { name: '我要反馈' })).toBeVisible()
    await context.setOffline(true)
    await page.evaluate(() => (location.hash = '#/pages/myPKG/myFeedback/main'))
    await expect(page.getByText(missing)).toBeVisible()
    await context.setOffline(false)
    await expect(page.getByRole('article').first()).toBeVisible()
    await page.goBack()
  }
})

test('pictures that were lost in a dead spot load when the signal is back', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto('/#/pages/myPKG/settings/main')
  await expect(page.getByRole('button', { name: '退出登录' })).toBeVisible()
  await page.route('**/api/**', (route) => route.abort())
  await page.evaluate(() => (location.hash = '#/pages/my/main'))
  const reload = page.getByRole('button', { name: '重新加载' })
  await expect(reload).toBeVisible()
  await page.unroute('**/api/**')
  await reload.tap()
  const pictures = [page.locator('.avatar img'), page.locator('.banner img')]
  for (const picture of pictures)
    await expect.poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(100)
})

test('a list is shown even if the network has lost the code for pulling it down', async ({ page, journey }) => {
  await journey.signIn()
  await page.route('**/PullRefresh*', (route) => route.abort())
  await page.goto('/#/pages/myPKG/order/marlix?channelCode=ticket')
  await expect(page.getByText('订单号：MT20001005')).toBeVisible()
})
