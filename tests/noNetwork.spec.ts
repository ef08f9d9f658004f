import { expect, test } from './journey.ts'

test('without a network the app says so, and goes on where it was once there is one', async ({ page, context }) => {
  await page.goto('/#/pages/indexPKG/productRecomment/main')
  await expect(page.getByRole('heading', { name: '产品推荐' })).toBeVisible()

  // When it is idle the app fetches what it needs to say so.
  await page.waitForTimeout(3000)
  await context.setOffline(true)
  // The app comes to the front again.
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await expect(page.getByText('请检查网络后重试')).toBeVisible()

  await context.setOffline(false)
  await expect(page.getByRole('heading', { name: '产品推荐' })).toBeVisible()
})

test('a reload of the page for a lost network leads on', async ({ page }) => {
  await page.goto('/#/pages/noNetwork/main')
  await expect(page).toHaveURL(/#\/pages\/home\/main$/)
})
