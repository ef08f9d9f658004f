import type * as Nav from '@/kit/nav'
import { expect, test } from './journey.ts'
import { readPoster } from './readPoster.ts'

test('a poster carries a code that leads to the page, and can be kept', async ({ page, baseURL }) => {
  await page.goto('/tests/gallery/index.html')
  await page.evaluate(() => (window as unknown as { nav: typeof Nav }).nav.open('/gallery/Captcha-and-poster'))
  const share = page.getByRole('button', { name: '分享', exact: true }).first()
  const choosePoster = page.getByRole('button', { name: '分享海报' })
  const poster = page.getByRole('img', { name: '分享海报' })

  // Without its cover there is no poster; the next try makes one.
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
