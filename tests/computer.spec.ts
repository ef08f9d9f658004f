/*
 * Opens the app with a computer's screen and a mouse, without touch. The app then sits in an
 * iframe, so elements are found through `frameLocator`, while `page.mouse` keeps working in the
 * coordinates of the outer page. The tests check that dragging works like a finger, that the outer
 * URL and the frame's URL stay in step, and that a frame within the frame still opens.
 */
import { expect, test } from './journey.ts'

test.use({
  viewport: { width: 1440, height: 900 },
  screen: { width: 1440, height: 900 },
  isMobile: false,
  hasTouch: false,
})

test('the app runs in a phone-sized frame on a computer, and the mouse acts as a finger', async ({ page }) => {
  await page.goto('/')
  const phone = page.frameLocator('iframe')
  const slider = phone.getByText('滑动开启美好之旅')
  // Playwright measures the box from the outer page's viewport even for an element in a frame, so
  // it can be passed to `page.mouse` as it is.
  const { x, y, width, height } = (await slider.boundingBox())!
  expect(await phone.locator('html').evaluate(() => innerWidth)).toBe(375)
  await page.mouse.move(x + 20, y + height / 2)
  await page.mouse.down()
  // The steps produce moves in between, as a real drag does, instead of a single jump.
  await page.mouse.move(x + width - 10, y + height / 2, { steps: 10 })
  await page.mouse.up()
  await expect(slider).toBeHidden()

  await phone.locator('html').evaluate(() => (location.hash = '#/pages/search/main'))
  // The pattern allows only one `#`, so the frame's route has to be the outer page's own route.
  await expect(page).toHaveURL(/^[^#]*\/#\/pages\/search\/main$/)
  // Check the frame's own URL: the outer page keeps its URL on a reload anyway.
  await page.reload()
  await expect.poll(() => phone.locator('html').evaluate(() => location.hash)).toBe('#/pages/search/main')
})

test('a row can be dragged sideways by mouse without tapping its items', async ({ page, journey }) => {
  await journey.remember({ getLocation_permission: 'authorized' })
  await page.goto('/#/pages/scenic/main?id=1001')
  const phone = page.frameLocator('iframe')
  const row = phone.locator('.sideways').filter({ hasText: '老茶亭' })
  const sight = row.getByRole('button').nth(1)
  await sight.hover()
  const { x, y } = (await sight.boundingBox())!
  const place = () => row.evaluate((element) => element.scrollLeft)
  expect(await place()).toBe(0)
  await page.mouse.move(x + 30, y + 30)
  await page.mouse.down()
  // From `x + 30` to `x - 120` the pointer goes 150 pixels to the left, well over the 20 pixels of
  // scrolling demanded below.
  await page.mouse.move(x - 120, y + 30, { steps: 10 })
  await page.mouse.up()
  expect(await place()).toBeGreaterThan(20)
  // The mouse went down on a sight's button. That no pause button appears shows that the drag
  // didn't count as a tap.
  await expect(row.getByRole('button', { name: '暂停' })).toBeHidden()
})

test('the wheel of a lucky draw, itself a frame, opens inside the phone-sized frame', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto('/#/pages/luckyWheel/play?id=3701')
  // The first frame is the phone, the second is the wheel within it.
  const wheel = page.frameLocator('iframe').frameLocator('iframe')
  await expect(wheel.getByRole('button', { name: '抽奖' })).toBeVisible()
})
