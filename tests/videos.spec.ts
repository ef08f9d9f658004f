import type { Page } from '@playwright/test'
import { expect, test } from './journey.ts'

/** A finger that swipes up to the next video, or down to the one before. */
async function swipe(page: Page, to: 'next' | 'previous' = 'next'): Promise<void> {
  const finger = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints: y ? [{ x: 120, y }] : [] })
  const way = to === 'next' ? -1 : 1
  await touch('touchStart', 330)
  for (const step of [20, 90, 200]) await touch('touchMove', 330 + way * step)
  await touch('touchEnd')
}

/** The video on the screen; its neighbours are in the document too. */
const current = (page: Page) => page.locator('.film:not([inert])')

/** The films that play now, and whether they can be heard. */
const playing = (page: Page) =>
  page.evaluate(() =>
    [...document.querySelectorAll('video')]
      .filter((video) => !video.paused)
      .map((video) => `${/[^/]+(?=\.webm)/.exec(video.src)}${video.muted ? ' muted' : ''}`),
  )

test('the video tab plays the video where a run of swipes ends, and goes on with it after another page', async ({
  page,
}) => {
  await page.goto('/#/pages/video/main')
  await expect.poll(() => playing(page)).toEqual([expect.stringContaining('upright-1')])

  for (let count = 0; count < 4; count++) await swipe(page)
  await expect.poll(() => playing(page)).toEqual(['upright-5'])
  await expect(page.locator('video')).toHaveCount(3)

  const like = current(page).getByRole('button', { name: '点赞' })
  await like.tap()
  await expect(page.getByText(/登录/).last()).toBeVisible()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(page).toHaveURL(/login/)
  await expect.poll(() => playing(page)).toEqual([])
  await page.goBack()
  await expect.poll(() => playing(page)).toEqual(['upright-5'])
  await current(page).getByRole('button', { name: '暂停' }).tap()
  expect(await playing(page)).toEqual([])
  await page.getByRole('button', { name: '我的' }).tap()
  await expect(page).toHaveURL(/my\/main/)
  await page.getByRole('button', { name: '视频' }).tap()
  await expect(current(page).getByRole('button', { name: '播放' })).toBeVisible()
  expect(await playing(page)).toEqual([])
})

test('a further page of the video tab leaves the current video alone, and a like counts only with a yes', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  await page.goto('/#/pages/video/main')
  const like = current(page).getByRole('button', { name: '点赞' })
  await expect(like).toContainText('2381')
  await journey.fault({ path: '/short-video/like', kind: 'refused', times: 1 })
  await like.tap()
  await expect(page.locator('.van-toast').or(page.getByRole('alert')).last()).toBeVisible()
  await expect(like).toContainText('2381')
  await like.dblclick()
  await expect(like).toContainText('2382')
  await expect(like).toHaveAttribute('aria-pressed', 'true')

  await journey.fault({ path: '/short-video/queryForPage', kind: 'failed', times: 1 })
  for (let count = 0; count < 9; count++) await swipe(page)
  await expect.poll(() => playing(page)).toEqual(['upright-4'])
  // The second page hasn't come: the next swipe asks for it again.
  await swipe(page)
  await expect(page.locator('.van-swipe-item')).toHaveCount(20)
  await expect.poll(() => playing(page)).toEqual(['upright-4'])
  await swipe(page)
  await expect.poll(() => playing(page)).toEqual(['upright-5'])
})
