import { expect, test } from './journey.ts'

const open = (url: string, more = '') => `/#/pages/webView/main?url=${encodeURIComponent(url)}${more}`

test('a web page only gets the visitor’s sign-in if it is the vendor’s', async ({ page, journey, baseURL }) => {
  await page.route('https://elsewhere.invalid/**', (route) => route.fulfill({ body: '' }))
  await journey.remember({ mxUserInfo: { memberId: '1', memberToken: 'abc' }, openid: 'o-1' })
  const member = `${baseURL}/api/vendor/member/rights?level=2`
  const frame = page.locator('iframe').filter({ visible: true })

  await page.goto(open(encodeURIComponent(member), '&name=会员权益'))
  await expect(page.getByRole('heading', { name: '会员权益' })).toBeVisible()
  await expect(frame).toHaveAttribute('src', member)

  await page.goto(open(member, '&forceLogin=1'))
  await expect(frame).toHaveAttribute('src', `${member}&token=mx-abc&appid=wx00000000000000a1&miniProgramOpenid=o-1`)
  await expect(frame.contentFrame().getByText('您已登录会员服务')).toBeVisible()

  // Anyone can write a link that asks for the sign-in.
  await page.goto(open('https://elsewhere.invalid/?a=1', '&forceLogin=1'))
  await expect(frame).toHaveAttribute('src', 'https://elsewhere.invalid/?a=1')

  await page.goto(open('javascript:parent.document.title="caught"'))
  await expect(page.getByText('网页地址有误，无法打开')).toBeVisible()
  await expect(frame).toHaveCount(0)
})

/** A third-party web page that tries to control the app, and shows whether it has located the visitor. */
const stranger = `<!doctype html><meta charset="utf-8">
  <p></p><button onclick="this.textContent='还在这里'">试试</button><a href="/caught" target="_top">更多</a>
  <script>
    parent.postMessage({ open: '/pages/myPKG/settings/main' }, '*')
    const write = (text) => (document.querySelector('p').textContent = text)
    navigator.geolocation.getCurrentPosition(() => write('找到您了'), () => write('不知道您在哪里'))
  </script>`

test('a third-party web page shows its host, and can neither locate the visitor nor control the app', async ({
  page,
  context,
}) => {
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ latitude: 27.7, longitude: 109.2 })
  await context.route('https://elsewhere.invalid/**', (route) =>
    route.fulfill({ contentType: 'text/html', body: stranger }),
  )
  const name = '登录'.repeat(20)
  await page.goto(open('https://elsewhere.invalid/a', `&name=${name}`))
  const frame = page.locator('iframe').contentFrame()
  await expect(frame.getByText('不知道您在哪里')).toBeVisible()
  await expect(page.getByRole('heading', { name })).toBeVisible()
  await expect(page.getByText('elsewhere.invalid', { exact: true })).toBeInViewport({ ratio: 1 })
  // Some Chromium versions lose the taps that a journey makes in a frame of another site.
  await frame.getByRole('link', { name: '更多' }).click()
  await frame.getByRole('button', { name: '试试' }).click()
  await expect(frame.getByText('还在这里')).toBeVisible()

  await page.goto(open('https://elsewhere.invalid/guide.PDF?x=1'))
  const popup = page.waitForEvent('popup')
  await page.getByRole('button', { name: '打开文件' }).tap()
  expect(await (await popup).evaluate(() => window.opener)).toBeNull()
})

test('a third-party guide can only locate the visitor if they agree', async ({ page, context, journey }) => {
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ latitude: 27.7, longitude: 109.2 })
  await context.route('https://elsewhere.invalid/**', (route) =>
    route.fulfill({ contentType: 'text/html', body: stranger }),
  )
  await context.route('**/travelAssistant/queryForPage', async (route) => {
    const answer = await route.fetch()
    const body = (await answer.text()).replace(/(arUrl\\*":\\*")[^"\\]+/g, '$1https://elsewhere.invalid/ar')
    await route.fulfill({ response: answer, body })
  })
  await journey.signIn()
  await page.goto('/#/pages/playToolsPKG/schedule/main')
  for (const [choice, outcome] of [
    ['不允许', '不知道您在哪里'],
    ['允许使用', '找到您了'],
  ] as const) {
    await page.getByRole('button', { name: 'AR导览' }).first().tap()
    const question = page.getByRole('dialog').filter({ hasText: 'elsewhere.invalid' })
    await question.getByRole('button', { name: choice, exact: true }).tap()
    await expect(page.locator('iframe').contentFrame().getByText(outcome)).toBeVisible()
    await page.goBack()
  }
  // The trip reloads after the return.
  await context.unrouteAll({ behavior: 'ignoreErrors' })
})

test('a third-party web page that can’t be reached offers a retry, and can always open in the browser', async ({
  page,
  baseURL,
}) => {
  await page.goto(open('https://elsewhere.invalid/a'))
  await expect(page.getByText('网页打不开，请检查网络后重试')).toBeVisible()
  const popup = page.waitForEvent('popup')
  const outside = page.getByRole('button', { name: '在浏览器中打开' })
  await outside.tap()
  await (await popup).close()
  await page.route('https://elsewhere.invalid/**', (route) =>
    route.fulfill({ contentType: 'text/html; charset=utf-8', body: '到了' }),
  )
  await page.getByRole('button', { name: '重新加载' }).tap()
  await expect(page.locator('iframe').contentFrame().getByText('到了')).toBeVisible()
  await expect(outside).toBeInViewport({ ratio: 1 })

  await page.goto(open(`${baseURL}/api/vendor/member/rights`))
  await expect(
    page.locator('iframe').filter({ visible: true }).contentFrame().getByRole('heading').first(),
  ).toBeVisible()
  await expect(outside.filter({ visible: true })).toHaveCount(0)
})

test('one “back” is enough after closing a web page in which the visitor has followed links', async ({ page }) => {
  await page.route('https://elsewhere.invalid/**', (route) =>
    route.fulfill({ contentType: 'text/html', body: '<button onclick="location.hash += 1">Next</button>' }),
  )
  await page.goto('/#/pages/myPKG/settings/main')
  await page.goto('/#/pages/myPKG/feedback/main')
  await page.goto(open('https://elsewhere.invalid/a'))
  const next = page.locator('iframe').contentFrame().getByRole('button')
  for (let steps = 0; steps < 8; steps++) await next.click()
  await page.getByRole('button', { name: '返回' }).tap()
  await expect(page).toHaveURL(/feedback/)
  await page.evaluate(() => history.back())
  await expect(page).toHaveURL(/settings/)
})

test('the title of a composed page is readable on any background', async ({ page }) => {
  const grounds: [configure: object, title: string][] = [
    [{ color: 'rgba(20, 30, 40, 0.9)' }, 'rgb(255, 255, 255)'],
    [{ color: '#312' }, 'rgb(255, 255, 255)'],
    [{ color: 'rgba(20, 30, 40, 0.1)' }, 'rgb(0, 0, 0)'],
    [{ color: '#000', image: '/api/img/banner/7-ropeway.jpg' }, 'rgb(0, 0, 0)'],
  ]
  let configure = {}
  await page.route('**/plexa/queryForDetail', (route) =>
    route.fulfill({ json: { errorCode: '00000', data: { id: '1', title: '春茶季', configure, widgetList: [] } } }),
  )
  await page.goto('/#/pages/plexa/pages/wechat?id=1')
  for (const [ground, colour] of grounds) {
    configure = ground
    await page.reload()
    await expect.soft(page.getByRole('heading', { name: '春茶季' }), JSON.stringify(ground)).toHaveCSS('color', colour)
  }
})

test('a generated page opens content of the app, and is still there on the way back', async ({ page }) => {
  await page.goto('/#/pages/h5PKG/h5Generator/main?id=1')
  await page.getByRole('button', { name: '允许使用' }).tap()
  await expect(page.getByRole('heading', { name: '跟着二十四节气游霁川' })).toBeVisible()
  const frame = page.locator('iframe')
  await expect(frame).toHaveAttribute('src', /latitude=/)
  await frame
    .contentFrame()
    .getByRole('button', { name: /云隐山/ })
    .tap()
  await expect(page).toHaveURL(/#\/pages\/scenic\/main\?id=1001$/)
  await page.goBack()
  await expect(frame).toBeVisible()
})

test('the guide map shows the way to a spot, and still has the same spot selected afterwards', async ({
  page,
  context,
  baseURL,
}) => {
  // The map's web page is on another host.
  await context.route(
    (url) => url.origin !== baseURL,
    (route) => route.fulfill({ body: '' }),
  )
  await page.goto('/#/pages/h5PKG/h5Map/main?scenicId=1003&spotId=10034&spotType=%E8%8C%B6%26%E9%85%92')
  const frame = page.locator('iframe')
  await expect(frame).toHaveAttribute('src', /&times=1$/)
  await page.getByRole('button', { name: '允许使用' }).tap()
  // The URL has the visitor's position, although that arrived after the map.
  const address = /spotType=%E8%8C%B6%26%E9%85%92&scenicId=1003&.*&latitude=27\.\d+&longitude=109\.\d+&.*&times=\d+$/
  await expect(frame).toHaveAttribute('src', address)
  const spot = frame.contentFrame().getByText('最高处').last()
  await expect(spot).toBeVisible()

  const shown = (await frame.getAttribute('src'))!
  const mapApp = page.waitForEvent('popup')
  await frame.contentFrame().getByRole('button', { name: '导航' }).tap()
  expect(decodeURIComponent((await mapApp).url())).toContain('最高处')
  await expect(frame).not.toHaveAttribute('src', shown)
  await expect(frame).toHaveAttribute('src', address)
  await expect(spot).toBeVisible()
})
