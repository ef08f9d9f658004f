import type { Page } from '@playwright/test'
import { expect, holdRequests, test, untilStill } from './journey.ts'

const old = {
  areaCode: '529901000000',
  name: '霁城',
  latitude: 27.7214,
  longitude: 109.1886,
  tmpMin: '14',
  tmpMax: '22',
}
const openingPageDate = new Date().toLocaleDateString('sv', { timeZone: 'Asia/Shanghai' })
/** A visitor who has already been here today. */
const back = { openingPageDate, city: old }

const picture = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

const scroll = (page: Page) =>
  page
    .locator('.page-scroller')
    .first()
    .evaluate((scroller) => scroller.scrollTo(0, 400))

/** Moves a finger in small steps. */
async function drag(page: Page, from: [x: number, y: number], to: [x: number, y: number]) {
  const client = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', share?: number) =>
    client.send('Input.dispatchTouchEvent', {
      type,
      touchPoints:
        share === undefined ? [] : [{ x: from[0] + (to[0] - from[0]) * share, y: from[1] + (to[1] - from[1]) * share }],
    })
  await touch('touchStart', 0)
  for (let step = 1; step <= 20; step++) await touch('touchMove', step / 20)
  await touch('touchEnd')
}

test('the first paint has the layout of the loaded app, and no request is sent twice', async ({ page, journey }) => {
  await journey.remember(back)
  const asked: string[] = []
  page.on('request', (request) => {
    if (request.method() === 'POST') asked.push(`${request.url()} ${request.postData()}`)
  })
  // Hold the app's own code back, so that the first paint can be checked.
  const release = await holdRequests(page, /\/assets\/.*\.js$/)
  const place = async () => {
    const box = (text: string) => page.getByText(text, { exact: true }).boundingBox()
    const [city, search] = [await box('霁城'), await page.locator('header span, header .search').last().boundingBox()]
    return [city?.x, city?.y, search?.x, search?.y, search?.width, search?.height].map((px) => Math.round(px ?? -1))
  }

  await page.goto('/', { waitUntil: 'commit' })
  await expect(page.locator('#first-picture img')).toBeVisible()
  const before = await place()
  release()
  await expect(page.getByText('畅游景区')).toBeVisible()
  expect(await place()).toEqual(before)

  await scroll(page)
  await page.getByText('没有更多了').scrollIntoViewIfNeeded()
  // Animations that run out of sight would slow down each frame of scrolling on a slow phone.
  await expect
    .poll(() => page.evaluate(() => document.getAnimations().filter(({ playState }) => playState === 'running').length))
    .toBe(0)
  expect(asked.filter((request, index) => asked.indexOf(request) !== index)).toEqual([])
  // Older browsers omit the whole background if they don't find its `#shade` filter.
  await expect(page.locator('.tabbar nav')).toHaveCSS('background-image', /url\(%23shade\)/)
})

test('every section of the home tab changes when the visitor chooses another area', async ({ page, journey }) => {
  await journey.remember({ ...back, location_refuse_time: Date.now() })
  await page.goto('/')
  await scroll(page)
  const home = page.locator('.home')
  const ofOld = ['霁川古城', '古城夜游船周末加开两班', '古城一日慢行', '霁城是霁川市的府城', '府前里青年旅舍']
  for (const text of ofOld.filter((text) => !text.includes('加开'))) await expect(home).toContainText(text)

  await page.getByText('霁城', { exact: true }).tap()
  await untilStill(page.locator('.area-wheel'))
  await drag(page, [200, 600], [200, 440])
  await expect(page.locator('.area-wheel .active')).toHaveText(/云隐/)
  await page.locator('.area-wheel').getByRole('button', { name: '关闭' }).tap()

  for (const text of ['云隐山', '云海高度约1900米', '云海日出两日', '云隐一年有两百多天看得到云海'])
    await expect(home).toContainText(text)
  for (const text of ofOld.slice(0, 4)) await expect(home).not.toContainText(text)
  await expect(home.locator('.hotels button').first()).not.toContainText('府前里')

  // This area shows a picture over the home tab. Its button requires a sign-in.
  await page.getByRole('button', { name: '查看详情' }).tap()
  await expect(page.getByText('请先登录')).toBeVisible()
  await page.getByRole('button', { name: '取消' }).tap()
  await page.getByRole('button', { name: '关闭' }).tap()
  await expect(page.getByRole('button', { name: '查看详情' })).toBeHidden()
})

test('only the first of two quick taps on banners counts', async ({ page, journey }) => {
  await journey.remember({ ...back, getLocation_permission: 'authorized' })
  await page.goto('/')
  await picture(page, '慢直播').evaluate((button: HTMLElement) => button.click())
  await expect(page.getByText('敬请期待')).toBeVisible()

  // Tap both in a single script, so that the taps are quick even on a busy machine.
  const marks = await page.evaluate(async () => {
    const buttons = [...document.querySelectorAll('button')]
    const banners = ['云隐山云海季', '酒店'].map((name) =>
      buttons.find((button) => (button.getAttribute('aria-label') ?? button.textContent?.trim()) === name)!,
    )
    for (const banner of banners) banner.click()
    await new Promise(requestAnimationFrame)
    return banners.map(({ className }) => className.includes('tapped'))
  })
  expect(marks).toEqual([true, false])
  await expect(page).toHaveURL(/#\/pages\/scenic\/main\?id=1001$/)
  await page.waitForTimeout(1000)
  await page.goBack()
  await expect(page).toHaveURL(/#\/pages\/home\/main$/)
  await expect(picture(page, '酒店')).toBeVisible()
})

test('the home tab says that it failed to load, and recovers on a retry', async ({ page, journey }) => {
  await journey.remember({ openingPageDate })
  await page.route('**/api/orvanto-app/**', (route) => route.abort())
  await page.goto('/')
  // On a first start there is no area yet, and none can be loaded.
  await expect(page.getByText('加载失败，请检查网络后重试')).toBeVisible()
  await page.unroute('**/api/orvanto-app/**')
  // It retries by itself after a pause.
  await expect(page.getByText('畅游景区')).toBeVisible({ timeout: 10_000 })
  await expect(page.getByText('加载失败，请检查网络后重试')).toBeHidden()

  await journey.fault({ path: '/home-shortcut/queryForList', kind: 'failed' })
  await journey.remember(back)
  await page.reload()
  await page.getByRole('button', { name: '重新加载' }).tap()
  await expect(picture(page, '酒店')).toBeVisible()
})

test('the home tab no longer says that it failed to load once another tab has loaded the areas', async ({
  page,
  journey,
}) => {
  await journey.remember({ openingPageDate })
  const areas = '**/areaInfo/queryForPageWithWeather'
  await page.route(areas, (route) => route.abort())
  await page.goto('/')
  const failure = page.getByText('加载失败，请检查网络后重试')
  await expect(failure).toBeVisible()
  await page.unroute(areas)
  await page.getByRole('button', { name: '服务', exact: true }).tap()
  await expect(page.getByText('出行预订')).toBeVisible()
  await page.getByRole('button', { name: '首页', exact: true }).tap()
  await expect(page.getByText('畅游景区')).toBeVisible()
  await expect(failure).toBeHidden()
})

test('the opening screen of the day is closed by its slider, and a page opened over it can be used', async ({
  page,
  journey,
}) => {
  await journey.remember({ city: old })
  await page.goto('/')
  const track = (await page.getByText('滑动开启美好之旅').boundingBox())!
  const y = track.y + 22
  await expect(page.getByText('搜索关键词')).toBeHidden()

  // A tapped notification opens a page like this.
  await page.evaluate(() =>
    (window as unknown as { nav: typeof import('@/kit/nav') }).nav.open('/pages/openSetting/main'),
  )
  await page.getByRole('button', { name: '返回' }).tap()

  await drag(page, [track.x + 20, y], [track.x + 150, y])
  await expect(page.getByText('滑动开启美好之旅')).toBeVisible()
  await drag(page, [track.x + 20, y], [track.x + 230, y])
  await expect(page.getByText('畅游景区')).toBeVisible()
  expect(await page.evaluate(() => localStorage.openingPageDate)).toBe(`"${openingPageDate}"`)
})
