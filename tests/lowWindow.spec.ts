import type { Locator } from '@playwright/test'
import { expect, test, untilStill } from './journey.ts'

/** Sheets and pages in a low, wide window, such as on a tablet or an unfolded phone: everything can be reached. */

test.use({ viewport: { width: 844, height: 390 } })
test.beforeEach(({ journey }) => journey.remember({ getLocation_permission: 'authorized' }))

test('a specification and a quantity can be chosen in a low window', async ({ page }) => {
  await page.goto('/#/pages/shopPKG/marlix/detail?id=84005')
  await page.getByRole('button', { name: '立即购买' }).tap()
  const sheet = page.getByRole('dialog').filter({ hasText: '选择规格' })
  await sheet.getByRole('button', { name: '低枕' }).tap()
  await expect(sheet).toContainText('库存：0')
  await sheet.getByRole('button', { name: '高枕' }).tap()
  await sheet.getByRole('spinbutton').tap()
  await expect(sheet.getByRole('spinbutton')).toBeFocused()
})

test('the nights at a hotel can be chosen in a low window', async ({ page, context }) => {
  const browser = await context.newCDPSession(page)
  await browser.send('Emulation.setSafeAreaInsetsOverride', { insets: { bottom: 21 } })
  await page.goto('/#/pages/hotelPKG/search/main')
  await page.getByRole('button', { name: /^住/ }).tap()
  const days = page.locator('.van-calendar__day:not(.van-calendar__day--disabled)').filter({ hasText: /\d/ })
  await days.nth(1).tap()
  await days.nth(3).tap()
  // No days show below the button, beside the home bar. At the end of a month, the last tap has scrolled down the sheet.
  await page.locator('.van-popup', { has: page.locator('.van-calendar') }).evaluate((sheet) => (sheet.scrollTop = 0))
  const foot = (await page.locator('.van-calendar__footer').boundingBox())!
  expect(foot.y + foot.height).toBeCloseTo(390)
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(page.getByText('2晚', { exact: true })).toBeVisible()
})

test('a scenic area can be entered in a low window', async ({ page }) => {
  await page.goto('/#/pages/scenic/main?id=1001')
  // The text below the button has loaded.
  await expect(page.getByText('景点解说')).toBeVisible()
  await page.getByRole('button', { name: '进入景区' }).tap()
  await expect(page).toHaveURL(/scenicPKG\/detail\/main\?id=1001/)
})

test('a keyboard that makes the window low leaves the field visible above the button', async ({ page, journey }) => {
  await page.setViewportSize({ width: 360, height: 640 })
  await journey.signIn()
  await page.goto('/#/pages/scenicPKG/marlixTicket/ticketOrder?productCode=YYS-A')
  await page.getByRole('button', { name: '+ 选择出行人' }).tap()
  await page.getByRole('button', { name: '+新增联系人' }).tap()
  const form = page.getByRole('dialog').filter({ hasText: '游玩人' })
  const phone = form.getByLabel('手机号')
  await untilStill(phone)
  await page.setViewportSize({ width: 360, height: 300 })
  await phone.focus()
  const [field, button] = [await phone.boundingBox(), await form.getByRole('button', { name: '保存' }).boundingBox()]
  expect(field!.y + field!.height).toBeLessThan(button!.y)
})

test('on a small phone neither a keyboard nor the bar at the bottom covers the field of an order', async ({
  page,
  journey,
}) => {
  await page.setViewportSize({ width: 375, height: 550 })
  await journey.signIn()
  await page.goto('/#/pages/scenicPKG/marlixTicket/ticketOrder?productCode=YYS-A')
  const number = page.getByLabel('证件号码')
  await number.tap()
  const keyboard = page.locator('.van-number-keyboard').filter({ visible: true })
  await untilStill(keyboard)
  const isAbove = (field: Locator, cover: Locator) =>
    expect(async () => {
      const [upper, lower] = [await field.boundingBox(), await cover.boundingBox()]
      expect(upper!.y + upper!.height).toBeLessThan(lower!.y)
    }).toPass({ timeout: 20_000 })
  await isAbove(number, keyboard)
  await keyboard.getByRole('button', { name: '完成' }).tap()
  await expect(keyboard).toBeHidden()
  // The phone's own keyboard makes the window low.
  await page.setViewportSize({ width: 375, height: 300 })
  const remark = page.getByPlaceholder('请填写备注')
  await remark.focus()
  await isAbove(remark, page.getByRole('button', { name: '立即购买' }))
})
