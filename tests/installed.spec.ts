import { expect, test } from './phone.ts'

/** The installed app, where it goes other ways than in a browser. */

test('a photo goes out small enough for a weak signal; the phone’s “back” closes what lies over the form first', async ({
  page,
  phone,
  journey,
}) => {
  await journey.signIn()
  await page.goto('/#/pages/myPKG/feedback/main')
  await page.getByRole('button', { name: '我要反馈' }).tap()
  await page.getByRole('button', { name: '最多6张' }).tap()
  const upload = page.waitForRequest('**/upload-api/upload')
  await page.getByRole('button', { name: '拍照' }).tap()
  expect((await upload).postDataBuffer()!.length).toBeLessThan(1_000_000)

  const photo = page.getByRole('button', { name: '查看大图' })
  await photo.tap()
  const viewer = page.locator('.van-image-preview')
  await expect(viewer).toBeVisible()
  await phone.back()
  await expect(viewer).toBeHidden()
  await expect(photo).toBeVisible()
  await phone.back()
  await expect(page.getByRole('button', { name: '我要反馈' })).toBeVisible()
})
