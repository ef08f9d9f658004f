import { expect, test, untilStill } from './journey.ts'

test('the wheel of areas turns with the finger, and chooses the card in front', async ({ page, context, journey }) => {
  await journey.remember({ getLocation_permission: 'authorized' })
  await page.goto('/tests/gallery/index.html#/gallery/Areas')
  const button = page.locator('.area-picker').first()
  // A new visitor gets the first area without being asked.
  await expect(button).toContainText('霁城')

  await button.tap()
  const wheel = page.getByRole('dialog')
  await expect(wheel.getByRole('heading', { name: '霁城' })).toBeVisible()
  await untilStill(wheel)
  const box = wheel.locator('.box')
  const angle = () => box.evaluate((element) => Number(/rotate\((.+)deg/.exec(element.style.transform)?.[1]))

  const finger = await context.newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints })
  const drag = async (x: number, from: number, to: number) => {
    await touch('touchStart', { x, y: from })
    for (let step = 1; step <= 20; step++) await touch('touchMove', { x, y: from + ((to - from) * step) / 20 })
  }

  // Turn by two cards: a card is 20 degrees, and a px is 0.144 degrees.
  await drag(200, 600, 320)
  expect(await angle()).toBeCloseTo(-40, 0)
  await touch('touchEnd')
  await expect(button).toContainText('鹿溪')

  // Past its end the wheel hardly moves, and springs back.
  await drag(200, 100, 800)
  expect(await angle()).toBeLessThan(10)
  await touch('touchEnd')
  await expect.poll(angle).toBe(0)
  await expect(button).toContainText('霁城')

  // A drag from the edge of the screen is the browser's "back" gesture, not a turn of the wheel.
  await drag(10, 600, 200)
  await touch('touchEnd')
  await expect.poll(angle).toBe(0)

  // A tap on another card brings it to the front. A tap on the card in front closes the wheel.
  await wheel.getByRole('button', { name: '云隐' }).tap({ position: { x: 150, y: 190 } })
  await expect(button).toContainText('云隐')
  await wheel.getByRole('button', { name: '云隐' }).tap()
  await expect(wheel).toBeHidden()
  await expect(button).toContainText('云隐')
})
