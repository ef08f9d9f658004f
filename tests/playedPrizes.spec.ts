/*
 * Plays two games of chance with real touch events and checks that a play is counted once,
 * whatever happens to its response. `useFingers` sends the touches, and `notePlays` records the
 * start requests, so the tests can compare the draws sent with the prizes and remaining chances
 * shown. The rain runs on a controlled clock, which has to be installed before the page loads. The
 * order of the plays matters, because the sandbox's outcomes and chances are used up along the
 * way.
 */
import type { Page } from '@playwright/test'
import { expect, test } from './journey.ts'
import { signInWhenAsked } from './signIn.ts'

/** The red-packet rain and the scratch card, played by touch events. */

const START = '/api/wechat/platform/game/gamestart'
const popup = (page: Page, title: string) => page.getByRole('dialog').filter({ hasText: title })
/**
 * Closes a popup. A tap may be lost while the loading overlay is still fading out, so it is repeated, as a visitor
 * would do.
 */
const close = (page: Page, title: string) =>
  expect(async () => {
    const shown = popup(page, title)
    // `isVisible` doesn't wait, so a popup that an earlier tap has closed is skipped. The short
    // timeouts leave `toPass` room for another round.
    if (await shown.isVisible()) await shown.getByRole('button', { name: '关闭' }).first().tap({ timeout: 2000 })
    await expect(shown).toBeHidden({ timeout: 2000 })
  }).toPass()

type Point = [x: number, y: number]
/** Returns a function that sends touch events with the positions of all fingers. */
async function useFingers(page: Page) {
  // Playwright's own `tap` can't drag or use two fingers, so the touches go through the DevTools
  // protocol, which needs a Chromium browser.
  const phone = await page.context().newCDPSession(page)
  // A finger's id is its place in the list, so fingers that stay down must be passed again in the
  // same order. `touchEnd` without positions lifts them all.
  return (type: 'touchStart' | 'touchMove' | 'touchEnd', ...fingers: Point[]) =>
    phone.send('Input.dispatchTouchEvent', { type, touchPoints: fingers.map(([x, y], id) => ({ x, y, id })) })
}

/** Collects the scores of the plays that the page sends. */
function notePlays(page: Page) {
  // Filled by the listener after it is returned. A play without a score is kept as `undefined`, so
  // the length still counts the plays.
  const scores: (number | undefined)[] = []
  page.on('request', (request) => {
    const { path, queryParams } = (request.postDataJSON() ?? {}) as Record<string, string>
    if (path?.includes(START)) scores.push((JSON.parse(queryParams!) as { score?: number }).score)
  })
  return scores
}

test('a member wins a prize with the packets they catch, even if the response is lost', async ({ page, journey }) => {
  await journey.signIn()
  const plays = notePlays(page)
  // Sets up a round of 5 seconds and two chances: the first play wins, the second doesn't, and a
  // third is refused.
  await page.request.post('/api/sandbox/game', { data: { code: 'rain', timeLength: 5, outcomes: [1, 0], chances: 2 } })
  await page.clock.install()
  await page.goto('/#/pages/luckyWheel/redRain/index?code=rain')
  const begin = page.getByRole('button', { name: '开始抢红包' })
  const time = page.getByText('剩余时间')
  await begin.waitFor()

  // All packets fall along the left edge, and the finger drags the box there before they land.
  const touch = await useFingers(page)
  // Keeps the page's own function so that it can be put back once the packets have been caught.
  const random = await page.evaluateHandle(() => Math.random)
  await page.evaluate(() => void (Math.random = () => 0))
  await journey.fault({ path: START, kind: 'lost' })
  await begin.dblclick()
  await time.waitFor()
  await touch('touchStart', [195, 740])
  await touch('touchMove', [100, 600])
  await touch('touchMove', [0, 500])
  await touch('touchEnd')
  await random.evaluate((usual) => void (Math.random = usual))
  // Jumps to the end of the 5-second round instead of waiting for it.
  await page.clock.fastForward(5000)
  await expect(popup(page, '游戏结果')).toContainText('春茶礼盒')
  // A single play with a score of 10, despite the double tap and the lost response.
  expect(plays).toEqual([10])
  await close(page, '游戏结果')

  // A visitor who leaves the page hasn't played.
  await begin.tap()
  await time.waitFor()
  // Changing the hash leaves the page without reloading it, so a timer the game failed to stop
  // would still be running.
  await page.evaluate(() => (location.hash = '#/pages/luckyWheel/scratchCard/main?code=scratch'))
  await expect(page.getByText('今天还能刮奖')).toBeVisible()
  // Longer than the 5-second round, so a leftover timer would have sent a play by now.
  await page.clock.fastForward(6000)
  await page.goBack()
  await expect(begin).toBeVisible()
  expect(plays).toHaveLength(1)

  await begin.tap()
  await time.waitFor()
  await page.clock.fastForward(5000)
  await expect(popup(page, '游戏结果')).toContainText('暂无奖品')
  await close(page, '游戏结果')
  await begin.tap()
  // Both chances went to the two finished rounds. The abandoned one used none, or the second round
  // would already have been refused.
  await expect(popup(page, '温馨提示')).toContainText('今天的机会已用完')
  await close(page, '温馨提示')

  await page.getByRole('button', { name: '我的奖品' }).tap()
  // An array checks the number of items and their order as well as their texts.
  await expect(popup(page, '我的奖品').getByRole('listitem')).toHaveText([/一等奖.*春茶礼盒/, /二等奖.*观光车券/])
  await popup(page, '我的奖品').getByRole('button', { name: '查看详情' }).first().tap()
  await expect(page).toHaveURL(/prize-detail/)
})

test('each scratched card is one draw, and a failed draw costs no chance', async ({ page, journey }) => {
  await page.goto('/#/pages/luckyWheel/scratchCard/main?code=scratch')
  const cover = page.getByRole('img', { name: '刮开涂层' })
  await expect(page.getByText('请先登录并开通会员')).toBeVisible()
  // A visitor who isn't signed in is led to the sign-in by touching the cover.
  await cover.tap()
  await signInWhenAsked(page)
  await expect(page.getByText('今天还能刮奖 2 次')).toBeVisible()
  const plays = notePlays(page)
  const { x, y } = (await cover.boundingBox())!
  const touch = await useFingers(page)
  // Leaves the finger down after the stroke, so that the caller decides when to lift it or adds a
  // second one.
  const scratch = async () => {
    // Dragging a finger over a popup that is still closing would make the browser go back.
    await expect(page.locator('.van-overlay').filter({ visible: true })).toHaveCount(0)
    await touch('touchStart', [x + 20, y + 50])
    await touch('touchMove', [x + 190, y + 50])
  }

  await journey.fault({ path: START, kind: 'failed' })
  await scratch()
  await touch('touchEnd')
  await expect(page.getByText('没有收到结果')).toBeVisible()
  // The failed draw was sent, but the count stays at 2.
  await expect(page.getByText('今天还能刮奖 2 次')).toBeVisible()

  // Scratch with a second finger. The result opens only when it is lifted as well.
  await scratch()
  // Repeats the first finger where its stroke ended and adds a second one. Leaving out the first
  // would no longer describe two fingers on the card.
  await touch('touchStart', [x + 190, y + 50], [x + 30, y + 90])
  // The prize already shows through the scratched cover while the popup still waits.
  await expect(page.getByText('春茶礼盒', { exact: true })).toBeVisible()
  await expect(popup(page, '恭喜您中奖了')).toBeHidden()
  await touch('touchEnd')
  await expect(popup(page, '恭喜您中奖了')).toContainText('春茶礼盒')
  await popup(page, '恭喜您中奖了').getByRole('button', { name: '去领取' }).tap()
  await expect(page.getByText('选择收货信息')).toBeVisible()
  await page.goBack()

  await expect(page.getByText('今天还能刮奖 1 次')).toBeVisible()
  await journey.fault({ path: START, kind: 'slow' })
  await scratch()
  await touch('touchEnd')
  // Scratches again while the slow response is pending, which must not start another draw.
  await scratch()
  await touch('touchEnd')
  await expect(popup(page, '很遗憾')).toContainText('差一点点')
  await close(page, '很遗憾')
  await expect(page.getByText('今天抽奖次数已经用完啦')).toBeVisible()
  await expect(cover).toBeHidden()
  // The failed draw, the win and the loss. The extra scratch during the slow response isn't among
  // them.
  expect(plays).toHaveLength(3)

  await page.getByRole('button', { name: '我的中奖记录' }).tap()
  await expect(
    popup(page, '我的中奖记录')
      .getByRole('button', { name: /春茶礼盒/ })
      .first(),
  ).toContainText('去领取')
})

test('a game that hasn’t begun or is over can’t be played', async ({ page, journey }) => {
  await journey.signIn()
  for (const [code, text] of [
    ['scratch-soon', '活动尚未开始'],
    ['scratch-over', '活动已结束'],
  ] as const) {
    await page.goto(`/#/pages/luckyWheel/scratchCard/main?code=${code}`)
    const told = popup(page, '很遗憾').filter({ hasText: text })
    await told.getByRole('button', { name: '关闭' }).last().tap()
    await expect(told).toBeHidden()
    // Closing the message must not uncover a playable card.
    await expect(page.getByRole('img', { name: '刮开涂层' })).toBeHidden()
  }
})
