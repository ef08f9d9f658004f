import { expect, test } from './journey.ts'

test('a map lists the places around it, and stays the same after one was opened', async ({ page, journey }) => {
  await journey.remember({ getLocation_permission: 'authorized' })
  await page.goto('/#/pages/playToolsPKG/ylcs/main')
  const cards = page.locator('.card-list li')
  await expect(cards.first()).toContainText('望川小剧场')
  await expect(cards.first()).toContainText('m')

  // The list follows the map: after a move to the east, the places there come first.
  const { x, y } = (await page.locator('.mini-map').boundingBox())!
  await page.mouse.move(x + 300, y + 60)
  await page.mouse.down()
  await page.mouse.move(x + 180, y + 60, { steps: 4 })
  await page.waitForTimeout(200)
  await page.mouse.up()
  await expect(cards.first()).toContainText('江声清吧')

  // A short swipe expands the list.
  const finger = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...ys: number[]) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints: ys.map((at) => ({ x: 200, y: at })) })
  await touch('touchStart', 620)
  for (const at of [610, 595, 580]) await touch('touchMove', at)
  await touch('touchEnd')
  await expect(page.getByRole('button', { name: '收起列表' })).toBeVisible()
  await page.getByRole('button', { name: '类别' }).tap()
  await page.getByRole('option', { name: '生态公园' }).tap()
  await expect(cards).toHaveCount(1)
  await page.getByRole('button', { name: '搜索附近娱乐场所' }).tap()
  await page.getByRole('searchbox').fill('树上')
  await page.getByRole('button', { name: '鹿溪树上乐园' }).tap()

  await expect(page.getByRole('search').getByText('鹿溪树上乐园')).toBeVisible()
  await expect(page.getByRole('button', { name: '类别' })).toBeVisible()
  await cards.getByRole('button', { name: '鹿溪树上乐园' }).tap()
  await expect(page).toHaveURL(/recreationDetail\/main\?id=7103/)
  await page.goBack()
  await expect(cards).toHaveCount(1)
  await page.getByRole('button', { name: '清除' }).tap()
  await expect(cards.first()).toContainText('望川小剧场')
})

test('a visitor finds places without a position, a chosen city or map tiles', async ({ page, journey }) => {
  await page.route('**/map/tiles/**', (route) => route.abort())
  await journey.fault({ path: '/scenic/queryForPage', kind: 'failed', times: 1 })
  await page.goto('/#/pages/playToolsPKG/around/main')
  await page.getByRole('button', { name: '取消' }).tap()
  await page.getByRole('button', { name: '重新加载' }).tap()
  const cards = page.locator('.card-list li')
  await expect(cards.first()).toContainText('霁川古城')
  await page.getByRole('tab', { name: '乡村游' }).tap()
  await cards.filter({ hasText: '上寨村' }).getByRole('button').tap()
  await expect(page.getByText('3月 ~ 10月 08:00 ~ 18:00')).toBeVisible()
  await expect(page.getByRole('heading', { name: '前往线路' })).toBeVisible()
})

test('areas aren’t sorted by distance for a visitor who declines to be located', async ({ page }) => {
  await page.goto('/#/pages/scenicPKG/hotScenic/main')
  const decline = page.getByRole('dialog').filter({ hasText: '申请使用位置' }).getByRole('button', { name: '取消' })
  await decline.tap()
  await page.getByRole('button', { name: '距离最近' }).tap()
  await decline.tap()
  await expect(page.getByRole('button', { name: '综合排序', pressed: true })).toBeVisible()
})

test('a hotel on the map can be called by one of its numbers, and a museum collected', async ({ page, journey }) => {
  await journey.signIn()
  await journey.remember({ getLocation_permission: 'authorized' })
  await page.goto('/#/pages/playToolsPKG/jd/main')
  await page.locator('.card-list li').filter({ hasText: '霁江望川大酒店' }).getByRole('button').tap()
  await expect(page.getByRole('dialog').getByText('电话:')).toBeVisible()
  await page.goBack()
  await expect(page.getByRole('dialog')).toBeHidden()

  await page.goto('/#/pages/playToolsPKG/wbcgDetail/main?id=1012')
  await page.getByRole('button', { name: '收藏' }).tap()
  await expect(page.getByText('收藏成功')).toBeVisible()
  await page.reload()
  await expect(page.getByRole('button', { name: '收藏', pressed: true })).toBeVisible()
})
