import type { Request } from '@playwright/test'
import { expect, test } from './journey.ts'
import { readPoster } from './readPoster.ts'

const RANKING = '/#/pages/distributor/distributorRank'
const isRanking = (request: Request) => Boolean(request.postData()?.includes('distributionRank'))

test('distributors see their rank by period, business and measure', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto('/#/pages/distributor/distributorIndex')
  const figure = page.getByRole('button', { name: '我的排行榜' })
  const place = /NO\.\d+/.exec(await figure.innerText())![0]
  await figure.tap()

  const names = page.getByRole('listitem')
  await expect(page.getByRole('paragraph').filter({ hasText: '我的排名' })).toContainText(`${place}我的排名`)
  await expect(names).toHaveCount(30)
  await names.last().scrollIntoViewIfNeeded()
  await expect(page.getByText('没有更多了')).toBeVisible()
  expect(await names.count()).toBeGreaterThan(45)

  const shown = () => names.allInnerTexts()
  const always = await shown()
  await page.getByRole('tab', { name: '日榜' }).tap()
  await expect(names.first()).not.toHaveText(always[0]!)
  const today = await shown()

  await page.getByRole('button', { name: '切换类型' }).tap()
  await page.getByRole('menuitem', { name: '商品' }).tap()
  await expect.poll(shown).not.toEqual(today)
  const goods = await shown()
  await page.getByRole('button', { name: '收益总额' }).tap()
  await page.getByRole('menuitem', { name: '订单总额' }).tap()
  await expect.poll(shown).not.toEqual(goods)
  await expect(page.getByText('订单总额(元)')).toBeVisible()
  await page.getByRole('button', { name: '切换类型' }).tap()
  await expect(page.getByRole('menuitem', { name: '会员' })).toBeVisible()
  await expect(page.getByRole('menuitem', { name: '粉丝' })).toBeHidden()
})

test('another ranking can’t be chosen while one is loading, and a ranking that fails offers a retry', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  await page.goto(RANKING)
  await expect(page.getByRole('listitem').first()).toBeVisible()

  await journey.fault({ path: '/api/distribution/distributionRank', kind: 'slow' })
  await page.getByRole('tab', { name: '月榜' }).tap()
  await page.getByRole('tab', { name: '日榜' }).tap()
  await expect(page.getByText('数据查询中')).toBeVisible()
  await expect(page.getByRole('tab', { name: '月榜' })).toHaveAttribute('aria-selected', 'true')
  await expect(page.getByRole('listitem').first()).toBeVisible()

  await journey.fault({ path: '/api/distribution/distributionRank', kind: 'failed' })
  await page.getByRole('tab', { name: '日榜' }).tap()
  await page.getByRole('button', { name: '重新加载' }).tap()
  await expect(page.getByRole('listitem').first()).toBeVisible()
})

test('another ranking can be chosen while the next rows are retried by themselves', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto(RANKING)
  const names = page.getByRole('listitem')
  await expect(names).toHaveCount(30)
  for (const kind of ['failed', 'slow'] as const)
    await journey.fault({ path: '/api/distribution/distributionRank', kind })
  await names.last().scrollIntoViewIfNeeded()
  await expect(page.getByText('加载失败，点击重试')).toBeVisible()
  await page.waitForRequest(isRanking)
  await page.getByRole('tab', { name: '月榜' }).tap()
  await expect(page.getByRole('tab', { name: '月榜' })).toHaveAttribute('aria-selected', 'true')
  await expect(names).toHaveCount(30)
})

test('the distributor’s own place is that of the chosen ranking, even if a retry for another one ends later', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  for (const kind of ['failed', 'slow'] as const)
    await journey.fault({ path: '/api/distribution/distributionRank', kind })
  await page.goto(RANKING)
  await expect(page.getByRole('button', { name: '重新加载' })).toBeVisible()
  const retry = await page.waitForRequest(isRanking)
  await page.getByRole('tab', { name: '日榜' }).tap()
  const own = page.getByRole('paragraph').filter({ hasText: '我的排名' })
  await expect(own).toContainText('NO.')
  const place = await own.innerText()
  await (await retry.response())!.finished()
  await page.waitForTimeout(200)
  await expect(own).toHaveText(place, { useInnerText: true })
})

test('a video of the tutorial stops when another topic is chosen', async ({ page }) => {
  await page.goto('/#/pages/distributor/noviceGuidance')
  await page.getByRole('button', { name: '播放' }).first().tap()
  const isPlaying = () =>
    page.locator('video').evaluate((film: HTMLVideoElement) => !film.paused && film.currentTime > 0)
  await expect.poll(isPlaying).toBe(true)
  await page.getByRole('tab', { name: '推广产品' }).tap()
  await expect(page.getByRole('heading', { name: '1、客房产品' })).toBeVisible()
  expect(await isPlaying()).toBe(false)
})

test('codes and posters for the payment platform open what they name, and contain the distributor’s id', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  await page.goto('/#/pages/distributor/distributorIndex')
  await page.getByRole('button', { name: '酒店预订' }).tap()
  await page.getByRole('button', { name: '当面扫码' }).tap()
  const code = page.getByRole('dialog').filter({ hasText: '云隐山居订房' })
  const { link: room } = await readPoster(code.getByRole('img', { name: '二维码' }))
  expect(new URL(room!).searchParams.get('distributorId')).toBe('901001')
  await page.getByRole('button', { name: '关闭' }).tap()

  await page.getByRole('button', { name: '酒店商城' }).tap()
  // The signal is lost for a moment.
  const picture = '**/aliShop.jpg'
  await page.route(picture, (route) => route.abort())
  await page.getByRole('button', { name: '海报分享' }).tap()
  const retry = page.getByRole('button', { name: '海报生成失败，点击重试' })
  await expect(retry).toBeVisible()
  await page.unroute(picture)
  await retry.tap()
  const poster = page.getByRole('img', { name: '推广海报' })
  await expect(poster).toBeVisible()
  const { width, height, link: goods } = await readPoster(poster)
  expect([width, height]).toEqual([1500, 2708])
  await page.getByRole('button', { name: '下载图片' }).tap()
  await expect(page.getByText('图片已保存到手机相册')).toBeVisible()

  await page.goto(goods!)
  await expect(page).toHaveURL(/shopPKG.*distributorOpenId/)
})
