/*
 * Follows visitors who look for help nearby: with a position, without one, and directly on the
 * map. Faults, stored values and request listeners are set up before the page opens, because the
 * page may ask for an address or for places as soon as it has a position. The permission is then
 * granted or refused by a tap in the page, which decides whether such requests follow.
 */
import { expect, test } from './journey.ts'

test('a visitor in need sees where they are, and the way to the nearest police station', async ({
  page,
  context,
  journey,
}) => {
  // The web page of the map is not part of this journey.
  await context.route(/uri\.amap\.com/, (route) => route.fulfill({ body: '' }))
  // The signal is too weak at first.
  await journey.fault({ path: '/amap/queryReGeo', kind: 'failed' })
  await page.goto('/#/pages/servicePKG/rescue/main')
  await page.getByRole('button', { name: '允许使用' }).tap()
  await expect(page.getByText('霁川市霁城区府前街道')).toBeVisible()
  await expect(page.getByRole('button', { name: /医院: ?霁城/ })).toBeVisible()
  await page.getByRole('button', { name: /派出所: ?霁城/ }).tap()

  const foot = page.locator('footer').filter({ hasText: '导航' })
  await expect(foot).toContainText(/霁城.*派出所/)
  await expect(page.getByRole('tab', { name: '派出所' })).toHaveAttribute('aria-selected', 'true')
  // The wait starts before the tap and is awaited after it, as the popup could otherwise open
  // before anyone listens.
  const mapApp = page.waitForEvent('popup')
  await foot.getByRole('button', { name: '导航' }).tap()
  // Chinese characters are percent-encoded in a URL, so it is decoded before the comparison.
  expect(decodeURIComponent((await mapApp).url())).toMatch(/派出所/)

  await page.getByRole('tab', { name: '医院' }).tap()
  // Changing the tab drops the chosen police station. The footer seen further down therefore
  // belongs to the hospital that is picked next.
  await expect(foot).toBeHidden()
  await page.getByRole('button', { name: '列表' }).tap()
  const second = page.getByRole('button', { name: /医院.*距离/ }).nth(1)
  // The name is read before the tap, since the list may give way to the map afterwards.
  const name = await second.locator('b').innerText()
  await second.tap()
  await expect(foot).toContainText(name)
})

test('a visitor without a position can still call for help, and be located on a retry', async ({ page, journey }) => {
  // The chosen area is far away, and its centre must not be taken for the visitor's position.
  await journey.remember({ city: { name: '云隐', areaCode: '529902000000', latitude: 27.9126, longitude: 108.7042 } })
  const asked: string[] = []
  page.on('request', (request) => void (request.url().includes('/amap/') && asked.push(request.url())))
  await page.goto('/#/pages/servicePKG/rescue/main')
  await page.getByRole('button', { name: '取消' }).tap()
  const nowhere = page.getByRole('button', { name: '暂时无法获取当前位置' })
  await expect(nowhere).toBeVisible()
  await expect(page.getByText('离我最近')).toBeHidden()
  // The button for the unknown position is already visible, so the page has dealt with the
  // refusal. A request by now would mean that some other place was used as the position.
  expect(asked).toEqual([])
  for (const number of ['120', '110']) {
    await page.getByRole('button', { name: `呼叫${number}` }).tap()
    await expect(page.getByText('申请拨打电话')).toBeVisible()
    await page.getByRole('button', { name: '取消' }).tap()
  }

  // The same button that reports the unknown position asks for the permission again.
  await nowhere.tap()
  await page.getByRole('button', { name: '允许使用' }).tap()
  await expect(page.getByText('霁川市霁城区府前街道')).toBeVisible()
})

test('the rescue map locates a visitor who opened it without a position, and retries by itself after a failure', async ({
  page,
  journey,
}) => {
  await journey.fault({ path: '/amap/searchPoiToAround', kind: 'failed' })
  // The empty currentLocation makes the page find the position by itself, and status=0 and
  // curItem=null bring no chosen place along.
  await page.goto('/#/pages/servicePKG/rescueMap/main?tabType=healthcare&status=0&currentLocation={}&curItem=null')
  await page.getByRole('button', { name: '允许使用' }).tap()
  await expect(page.getByText('加载失败')).toBeVisible()
  // Nothing is tapped after the failure message, so the markers can only come from a retry that
  // the page starts itself.
  await expect(page.locator('.map-marker')).toHaveCount(20)
  await page.getByRole('button', { name: '列表' }).tap()
  await expect(page.getByRole('button', { name: '距离' })).toHaveCount(20)
})
