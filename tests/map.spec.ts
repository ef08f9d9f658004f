import { expect, test } from './journey.ts'
import { loseCode } from './lostCode.ts'

test('a map reports where it was moved to and which marker was tapped', async ({ page, journey }) => {
  await journey.remember({ getLocation_permission: 'authorized' })
  // The page can list nearby places, even if the map itself fails to load.
  const find = await loseCode(page, /leaflet-[^/]*\.js/)
  await page.goto('/tests/gallery/index.html#/gallery/Map')
  const told = page.locator('.told')
  await expect(told).toHaveText('change {"latitude":27.7196,"longitude":109.1903}')
  const map = page.locator('.mini-map').first()
  const again = map.getByRole('button', { name: '地图加载失败，点击重试' })
  await expect(again).toBeVisible()
  find()
  await again.tap()
  await map.locator('.map-marker').nth(1).tap()
  await expect(told).toHaveText('markertap 1')
  await expect(map.getByText('松泉古镇')).toBeVisible()

  const { x, y } = (await map.boundingBox())!
  await page.mouse.move(x + 60, y + 60)
  await page.mouse.down()
  await page.mouse.move(x + 100, y + 60, { steps: 4 })
  // If a finger rests before it is lifted, the map doesn't go on sliding.
  await page.waitForTimeout(200)
  await page.mouse.up()
  await expect(told).toHaveText(/^change {"latitude":27.\d+,"longitude":109.18/)
  await map.getByRole('button', { name: '回到我的位置' }).tap()
  await expect(told).toHaveText('change {"latitude":27.7196,"longitude":109.1903}')
})

test('a visitor chooses a place on a map whose tiles are visible', async ({ page, journey }) => {
  await journey.remember({ getLocation_permission: 'authorized' })
  await page.goto('/tests/gallery/index.html#/gallery/Map')
  await page.getByRole('button', { name: 'choose' }).tap()
  const chooser = page.getByRole('dialog', { name: '选择位置' })
  // Wait for more than one tile before the first tap: the first tile once made the others vanish.
  await expect(chooser.locator('.leaflet-tile-loaded').nth(3)).toBeVisible()
  await chooser.getByRole('button', { name: '霁川古城' }).last().tap()
  await chooser.getByRole('button', { name: '确定' }).tap()
  await expect(page.locator('.told')).toContainText('"name":"霁川古城"')
})
