import type * as Nav from '@/kit/nav'
import type { Page } from '@playwright/test'
import { expect, test } from './journey.ts'
import { readPoster } from './readPoster.ts'

const openGallery = async (page: Page) => {
  await page.goto('/tests/gallery/index.html')
  await page.evaluate(() => (window as unknown as { nav: typeof Nav }).nav.open('/gallery/Captcha-and-poster'))
}

test('a poster has a QR code that opens the page, and can be saved', async ({ page, baseURL }) => {
  await openGallery(page)
  const share = page.getByRole('button', { name: '分享', exact: true }).first()
  const choosePoster = page.getByRole('button', { name: '分享海报' })
  const poster = page.getByRole('img', { name: '分享海报' })

  // Without its cover there is no poster. The next attempt draws one.
  const cover = '**/scenic/1008.jpg'
  await page.route(cover, (route) => route.abort())
  await share.tap()
  await choosePoster.tap()
  await expect(page.getByText('分享海报加载失败')).toBeVisible()
  await expect(choosePoster).toBeHidden()
  await page.unroute(cover)
  await share.tap()
  await choosePoster.tap()
  await expect(poster).toBeVisible()

  expect(await readPoster(poster)).toEqual({
    width: 1200,
    height: 1680,
    link: `${baseURL}/api/#/pages/indexPKG/festivalActivities/detail?id=7`,
  })

  const download = page.waitForEvent('download')
  await poster.click({ delay: 700 })
  expect((await download).suggestedFilename()).toMatch(/\.jpg$/)
  await expect(page.getByText('海报已保存，快去分享给好友吧!')).toBeVisible()
})

test.describe('in the messaging platform’s browser', () => {
  test.use({ userAgent: 'Mozilla/5.0 (Linux; Android 14; V1) Chrome/130.0.0.0 Mobile MicroMessenger/8.0.50' })

  test('a poster can be saved by the browser’s own menu after a long press', async ({ page, journey }) => {
    await openGallery(page)
    await page.getByRole('button', { name: '分享', exact: true }).first().tap()
    await page.getByRole('button', { name: '分享海报' }).tap()
    const poster = page.getByRole('img', { name: '分享海报' })
    await expect(poster).toHaveAttribute('src', /^data:image\/jpeg/)
    const opensMenu = poster.evaluate((image) => image.dispatchEvent(new Event('contextmenu', { cancelable: true })))
    expect(await opensMenu).toBe(true)
    await poster.click({ delay: 700 })
    await expect(page.getByText('海报已保存')).toBeHidden()

    await journey.signIn()
    await page.goto('/#/pages/indexPKG/culture/marlix')
    await page.getByRole('button', { name: '商品分类' }).tap()
    await page.getByRole('button', { name: '酒店精选', exact: true }).tap()
    await page.getByRole('listitem').getByRole('button', { name: '分享' }).first().tap()
    await expect(page.getByRole('img', { name: '商品海报' })).toHaveAttribute('src', /^data:image\/jpeg/)
    await page.getByRole('button', { name: '下载图片' }).tap()
    await expect(page.getByText('请长按图片保存')).toBeVisible()
  })
})
