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

test('the phone’s “back” leads back within a web page, and closes it once there is no step left', async ({
  page,
  phone,
  journey,
}) => {
  const mall = `<!doctype html><meta charset="utf-8"><h1></h1><a href="#雨伞">雨伞</a><a href="#茶杯">茶杯</a><script>
    const show = () => (document.querySelector('h1').textContent = decodeURI(location.hash) || '全部商品')
    onhashchange = show
    show()
  </script>`
  await page.route('**/vendor/mall/**', (route) => route.fulfill({ contentType: 'text/html', body: mall }))
  await journey.signIn()
  await page.goto('/#/pages/myPKG/feedback/main')
  await page.goto('/#/pages/myPKG/jdShop/main')
  const frame = page.locator('iframe')
  const heading = (name: string) => frame.contentFrame().getByRole('heading', { name })
  const look = async (name: string) => {
    await frame.contentFrame().getByRole('link', { name }).tap()
    await expect(heading(name)).toBeVisible()
  }
  for (const name of ['雨伞', '茶杯']) {
    await look(name)
    await phone.back()
    await expect(heading('全部商品')).toBeVisible()
  }

  // Who comes back to the app finds the mall anew. The steps from before lead nowhere.
  await look('茶杯')
  await phone.leave()
  await phone.comeBack()
  await expect(heading('全部商品')).toBeVisible()
  await look('雨伞')
  await phone.back()
  await expect(heading('全部商品')).toBeVisible()
  await phone.back()
  await expect(page.getByRole('button', { name: '我要反馈' })).toBeVisible()
})
