/*
 * These tests swipe through the video players and check which video really plays, by asking the
 * video elements in the page rather than the controls. `swipe` sends raw touches, `current` finds
 * the one slide that isn't inert, and `playing` lists the files that aren't paused. As videos
 * start with a delay, most checks poll. Likes, follows and collections must agree between players,
 * cards and the server, even after a sign-in or a failed request.
 */
import type { Page } from '@playwright/test'
import { expect, test } from './journey.ts'
import { signInWhenAsked } from './signIn.ts'

/** Swipes up to the next video, or down to the previous one. */
async function swipe(page: Page, to: 'next' | 'previous' = 'next'): Promise<void> {
  // A drag needs the DevTools protocol, as Playwright's touchscreen can only tap.
  const finger = await page.context().newCDPSession(page)
  // Without a height the list of points is empty, as the end of a touch requires.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints: y ? [{ x: 120, y }] : [] })
  // Swipe over more than half of the screen, as the swipe may be slow on a busy machine.
  const way = to === 'next' ? [620, 600, 400, 160] : [160, 180, 400, 620]
  await touch('touchStart', way[0])
  // The finger starts with a short step and then covers 460 pixels in all, from 620 to 160 or the
  // other way round.
  for (const y of way.slice(1)) await touch('touchMove', y)
  await touch('touchEnd')
}

/** The video on the screen. Its neighbours are in the document, too. */
const current = (page: Page) => page.locator('.film:not([inert])')

/** The names of the videos that are playing, and whether they are muted. */
const playing = (page: Page) =>
  page.evaluate(() =>
    [...document.querySelectorAll('video')]
      .filter((video) => !video.paused)
      .map((video) => `${/[^/]+(?=\.webm)/.exec(video.src)}${video.muted ? ' muted' : ''}`),
  )

test('the video tab plays the video on which several swipes end, and returns to it after another page', async ({
  page,
  context,
}) => {
  // This token is only used for the request below, which marks a video as collected. The page
  // itself still asks for a sign-in later, and then has to show that mark.
  const { data } = await (await context.request.post('/api/sandbox/signIn')).json()
  const headers = { Authorization: data.token }
  await context.request.post('/api/orvanto-app/short-video/collect', { headers, data: { id: '7705', status: 1 } })
  await page.goto('/#/pages/video/main')
  // Accepts a muted video, too, as browsers may refuse to start sound before the visitor has
  // touched the page. After the swipes the name must stand alone, so the sound is on.
  await expect.poll(() => playing(page)).toEqual([expect.stringContaining('upright-1')])

  // Swipes on without waiting for the videos between, so that only the fifth may end up playing.
  for (let count = 0; count < 4; count++) await swipe(page)
  await expect.poll(() => playing(page)).toEqual(['upright-5'])
  // A visitor who unlocks the phone without a network mustn't hear the video below the notice that covers it.
  await context.setOffline(true)
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await expect(page.getByText('网络异常')).toBeVisible()
  await expect.poll(() => playing(page)).toEqual([])
  await context.setOffline(false)
  await expect.poll(() => playing(page)).toEqual(['upright-5'])
  // However long the feed is, only the current video and its two neighbours have a video element.
  await expect(page.locator('video')).toHaveCount(3)
  // A screen reader may scroll like this to the next video, but the current one has to stay in view.
  await page
    .locator('.film[inert] button')
    .last()
    .evaluate((button) => button.scrollIntoView())
  await expect(current(page)).toBeInViewport({ ratio: 0.9 })

  const like = current(page).getByRole('button', { name: '点赞' })
  await like.tap()
  await signInWhenAsked(page)
  await expect.poll(() => playing(page)).toEqual(['upright-5'])
  await expect(current(page)).toBeInViewport({ ratio: 0.9 })
  await expect(current(page).getByRole('button', { name: '收藏' })).toHaveAttribute('aria-pressed', 'true')
  // The first tap led to the sign-in and didn't count as a like, so it takes another one.
  await like.tap()
  await expect(like).toHaveAttribute('aria-pressed', 'true')
  await current(page).getByRole('button', { name: '暂停' }).tap()
  expect(await playing(page)).toEqual([])
  await page.getByRole('button', { name: '我的' }).tap()
  await expect(page).toHaveURL(/my\/main/)
  await page.getByRole('button', { name: '视频' }).tap()
  // A video that the visitor paused must stay paused when they come back from another tab.
  await expect(current(page).getByRole('button', { name: '播放' })).toBeVisible()
  expect(await playing(page)).toEqual([])
})

test('the video tab loads more without changing the video, and only counts a like that was accepted', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  await journey.fault({ path: '/short-video/queryForPage', kind: 'failed' })
  await page.goto('/#/pages/video/main')
  await page.getByRole('button', { name: '重新加载' }).tap()
  const like = current(page).getByRole('button', { name: '点赞' })
  await expect(like).toContainText('2381')
  await journey.fault({ path: '/short-video/like', kind: 'refused', times: 1 })
  await like.tap()
  // The refusal may show as a toast or as an alert, and there may be several, so the last one is
  // taken.
  await expect(page.locator('.van-toast').or(page.getByRole('alert')).last()).toBeVisible()
  await expect(like).toContainText('2381')
  // Two quick taps must count as one like: the number rises from 2381 to 2382, and the like isn't
  // taken back.
  await like.dblclick()
  await expect(like).toContainText('2382')
  await expect(like).toHaveAttribute('aria-pressed', 'true')

  await journey.fault({ path: '/short-video/queryForPage', kind: 'failed', times: 1 })
  // Nine swipes lead from the first video to the tenth, the last of the first page.
  for (let count = 0; count < 9; count++) await swipe(page)
  await expect.poll(() => playing(page)).toEqual(['upright-4'])
  // The second page has failed to load. The next swipe retries it.
  await swipe(page)
  // Two pages of ten. The swipe that fetched the second page has left the tenth video on the
  // screen, and only the next one moves on.
  await expect(page.locator('.van-swipe-item')).toHaveCount(20)
  await expect.poll(() => playing(page)).toEqual(['upright-4'])
  await swipe(page)
  await expect.poll(() => playing(page)).toEqual(['upright-5'])
})

test('a video opened from the travel notes is followed by others, and likes there show on the cards', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  await journey.remember({ city: { areaCode: '529901000000', name: '霁城' } })
  await page.goto('/#/pages/ugcPKG/main/index')
  const cardOf = (name: string) => page.getByRole('article').filter({ hasText: name })
  const first = cardOf('六点的江面')
  await first.getByRole('button', { name: '点赞' }).tap()
  await expect(first).toContainText('5211')
  await first.getByRole('button').first().tap()
  await expect.poll(() => playing(page)).toEqual(['upright-1'])
  await expect(current(page).getByRole('button', { name: '点赞' })).toContainText('5211')
  // All videos of the first page have arrived.
  await expect(page.locator('.van-swipe-item')).toHaveCount(10)

  await swipe(page)
  await expect.poll(() => playing(page)).toEqual(['upright-2'])
  await current(page).getByRole('button', { name: '更多' }).tap()
  await expect(current(page).getByText('围裙是准备好的')).toBeInViewport()
  await current(page).getByRole('button', { name: '暂停' }).tap()
  await current(page).getByRole('slider').fill('3000')
  // The slider counts in milliseconds: 3000 is 00:03. The video plays on after the jump, so 00:04
  // is accepted as well.
  await expect(current(page)).toContainText(/00:0[34]\/00:05/)
  await expect.poll(() => playing(page)).toEqual(['upright-2'])
  await current(page).getByRole('button', { name: '点赞' }).tap()
  await expect(current(page).getByRole('button', { name: '点赞' })).toHaveAttribute('aria-pressed', 'true')

  // Swiping back from the first video shows the last. The next page loads there, and the video stays on the screen.
  await swipe(page, 'previous')
  await expect.poll(() => playing(page)).toEqual(['upright-1'])
  await swipe(page, 'previous')
  await expect(page.locator('.van-swipe-item')).toHaveCount(20)
  // The tenth video was the last when the swipe began. It has to stay although ten more now follow
  // it.
  await expect.poll(() => playing(page)).toEqual(['upright-4'])
  await expect(current(page)).toBeInViewport()

  await page.goBack()
  // The like was given in the player, and the card has to show the new number without a reload.
  await expect(cardOf('跟着老师傅扎一块蓝布')).toContainText('12889')
  await expect.poll(() => playing(page)).toEqual([])
})

test('a video that was liked and collected on its author’s page shows that in the player below', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  await page.goto('/#/pages/ugcPKG/shortVideo/main?id=8920')
  // Pages left behind may stay in the document with a current video of their own, so only the
  // visible one counts.
  const mark = (name: string) => page.locator('.film:not([inert]):visible').getByRole('button', { name })
  await page.getByRole('button', { name: '豆花加辣' }).tap()
  await page.getByRole('article').filter({ hasText: '590' }).getByRole('button').first().tap()
  for (const name of ['点赞', '收藏']) {
    // Checks the state before the tap, or a mark that was set already would be taken away.
    await expect(mark(name)).toHaveAttribute('aria-pressed', 'false')
    await mark(name).tap()
    await expect(mark(name)).toHaveAttribute('aria-pressed', 'true')
  }
  await page.goBack()
  await expect(page).toHaveURL(/ugcPKG\/my/)
  await page.goBack()
  await expect(page).toHaveURL(/id=8920/)
  // This is the first player again, reached by going back twice. It must show what was tapped in
  // the other one.
  for (const name of ['点赞', '收藏']) await expect(mark(name)).toHaveAttribute('aria-pressed', 'true')
})

test('a visitor who signs in to like a video returns to it, and sees what they had liked before', async ({
  page,
  context,
}) => {
  const { data } = await (await context.request.post('/api/sandbox/signIn')).json()
  const headers = { Authorization: data.token }
  // The second video is on a later page of the feed than the first.
  for (const sourceId of ['8902', '8920'])
    await context.request.post('/api/orvanto-app/collection/like', { headers, data: { type: 15, sourceId, status: 1 } })
  await page.goto('/#/pages/ugcPKG/shortVideo/main?id=8920&pageType=shortVideo')
  await expect.poll(() => playing(page)).toEqual([expect.stringContaining('upright-2')])
  const heart = current(page).getByRole('button', { name: '点赞' })
  // The like exists on the server, but the page can't know it before the visitor signs in.
  await expect(heart).toHaveAttribute('aria-pressed', 'false')
  await heart.tap()
  await signInWhenAsked(page)
  // The tap that asked for the sign-in must not take the earlier like back.
  await expect(heart).toHaveAttribute('aria-pressed', 'true')
  await expect.poll(() => playing(page)).toEqual(['upright-2'])
  await swipe(page)
  await expect.poll(() => playing(page)).toEqual(['upright-1'])
  // `heart` always means the video on the screen. This one lies between the two that were liked,
  // so it must show no like.
  await expect(heart).toHaveAttribute('aria-pressed', 'false')
  await swipe(page)
  await expect(heart).toHaveAttribute('aria-pressed', 'true')
})

test('a follow shows on all videos of the author, and a video that fails to load offers a retry', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  await page.goto('/#/pages/ugcPKG/shortVideo/main?pageType=myShortVideo&publisherId=1010')
  await current(page).getByRole('button', { name: '关注' }).tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(current(page).getByRole('button', { name: '已关注' })).toBeVisible()
  await expect(page.getByText('关注成功')).toBeHidden()
  await swipe(page)
  await expect.poll(() => playing(page)).toEqual(['upright-5'])
  // The follow was given on the previous video. It belongs to the author, so it has to show here,
  // too.
  await expect(current(page).getByRole('button', { name: '已关注' })).toBeVisible()

  await journey.fault({ path: '/ugc/ugcVideoAndStrategy/videoDetail', kind: 'failed' })
  await page.goto('/#/pages/ugcPKG/shortVideo/main?id=8903')
  await page.getByRole('button', { name: '重新加载' }).tap()
  await expect.poll(() => playing(page)).toEqual([expect.stringContaining('upright-3')])
  // Counts visible slides only, as those of the player opened before may still be in the document.
  await expect(page.locator('.van-swipe-item:visible')).toHaveCount(1)
})
