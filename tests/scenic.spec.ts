/*
 * Visits the page of a scenic area: its tickets, coupons, hotels, voice guide, chat button and
 * links to sections. Before each test the visitor signs in and the position permission is stored,
 * and each test then opens the page itself. Several tests check what remains after an
 * interruption, such as the scroll position after “back” or the sound after the phone was locked.
 */
import type { Page } from '@playwright/test'
import { expect, test } from './journey.ts'

const AREA = '/#/pages/scenicPKG/detail/main?id=1001'

/**
 * Several pages can be in the document at once. A hidden one has a clientHeight of 0, so find
 * returns the scroller of the page on show.
 */
const scrolled = (page: Page) =>
  page.evaluate(
    () => [...document.querySelectorAll('.page-scroller')].find(({ clientHeight }) => clientHeight)!.scrollTop,
  )

test.beforeEach(async ({ journey }) => {
  await journey.signIn()
  // With the permission already stored, no question about the position should get in the way of
  // the taps.
  await journey.remember({ getLocation_permission: 'authorized' })
})

test('a scenic area links to its tickets, and is unchanged when the visitor comes back', async ({ page }) => {
  await page.goto(AREA)
  await expect(page.getByText('5A', { exact: true })).toBeVisible()
  const tickets = page.locator('.ticket-row')
  await expect(tickets).toHaveCount(5)
  await page.getByRole('button', { name: '展开更多' }).tap()
  await expect(tickets).toHaveCount(6)

  await page.getByRole('tab', { name: '门票＋住宿' }).tap()
  await page.getByRole('button', { name: '售罄' }).tap()
  await expect(page.getByText('商品已售罄')).toBeVisible()

  // The name 门票 is also part of 门票＋住宿, so exact is needed to hit the right tab.
  await page.getByRole('tab', { name: '门票', exact: true }).tap()

  await page.getByRole('tab', { name: '游玩项目' }).tap()
  await expect(page.getByText('茶园采茶')).toBeVisible()
  // tap scrolls to its target if necessary. Doing so beforehand keeps the position from changing
  // after it has been measured.
  await page.getByRole('button', { name: '预订云隐山成人票' }).scrollIntoViewIfNeeded()
  const before = await scrolled(page)
  await page.getByRole('button', { name: '预订云隐山成人票' }).tap()
  await expect(page).toHaveURL(/marlixTicket\/info\?productCode=YYS-/)
  await page.goBack()
  await expect(page.getByRole('tab', { name: '游玩项目' })).toHaveAttribute('aria-selected', 'true')
  expect(await scrolled(page)).toBe(before)
})

test('a scenic area offers coupons, and shows tonight’s prices of its hotels', async ({ page }) => {
  await page.goto('/#/pages/scenicPKG/detail/main?id=1008')
  // Only the last of several quick taps counts.
  for (const name of ['好物', '酒店', '优惠券']) await page.getByRole('tab', { name, exact: true }).tap()
  const cards = page.locator('.coupon-card')
  // The cards of the coupon tab show that the last of the three taps has won.
  await expect(cards).toHaveCount(5)
  const coupon = cards.filter({ hasText: '夜游船票满减券' })
  await coupon.getByRole('button', { name: '领取' }).tap()
  await expect(page.getByText('领取成功')).toBeVisible()
  await expect(coupon.getByRole('button', { name: '去核销' })).toBeVisible()
  await expect(coupon.getByRole('button', { name: '领取' })).toBeHidden()
  await coupon.getByRole('button', { name: '使用规则' }).tap()
  await expect(page.getByText('每人限领一张')).toBeVisible()
  // “Back” closes the rules and stays on the scenic area, as the next step uses its tabs.
  await page.goBack()
  await expect(page.getByText('每人限领一张')).toBeHidden()

  await page.getByRole('tab', { name: '酒店' }).tap()
  await expect(page.locator('.hotel-item')).toHaveCount(5)
  await expect(page.locator('.hotel-item').filter({ hasText: '古镇七井客栈' })).toContainText('已满房')
  await expect(page.locator('.hotel-item').filter({ hasText: '霁江望川大酒店' })).toContainText(/￥\d+起/)
  await expect(page.getByRole('heading', { name: '周边酒店' })).toBeAttached()
})

test('the voice guide of a sight plays until a video starts', async ({ page }) => {
  await page.goto(AREA)
  const turning = page.locator('.audio-player .turning')
  const sounds = '**/img/sound/**'
  await page.route(sounds, (route) => route.abort())
  // The second round shows that a failed sound can be tried again. Each round waits until the
  // message is gone, or the next one could mistake the old message for its own.
  for (let taps = 0; taps < 2; taps++) {
    await page.getByRole('button', { name: '听老茶亭的讲解' }).tap()
    await expect(page.getByText('语音加载失败')).toBeVisible()
    await expect(turning).toBeHidden()
    await expect(page.getByText('语音加载失败')).toBeHidden()
  }
  // From here on the sounds load normally, so the same button now starts the guide.
  await page.unroute(sounds)
  await page.getByRole('button', { name: '听老茶亭的讲解' }).tap()
  await expect(turning).toBeVisible()
  await page.getByRole('button', { name: '选择语言' }).tap()
  await page.getByRole('button', { name: 'English' }).tap()
  await expect(turning).toBeVisible()
  // The visitor locks the phone while they listen.
  for (const state of ['hidden', 'visible']) {
    // The test can't lock a phone, so it shadows visibilityState with a property on the document
    // and sends the event itself. configurable allows the second round to define the property
    // again.
    await page.evaluate((value) => {
      Object.defineProperty(document, 'visibilityState', { configurable: true, value })
      document.dispatchEvent(new Event('visibilitychange'))
    }, state)
  }
  await expect(turning).toBeVisible()

  await page.getByRole('button', { name: '播放云隐山的一天' }).tap()
  await expect(turning).toBeHidden()
  await expect(page.getByRole('button', { name: '听老茶亭的讲解' })).toBeVisible()
  await page.getByRole('button', { name: '听雾屏索道的讲解' }).tap()
  await expect(turning).toBeVisible()
  // It works in both directions: the video has stopped the guide, and the next guide pauses the
  // video.
  expect(await page.locator('video').evaluate((video: HTMLVideoElement) => video.paused)).toBe(true)

  // A tap on the picture brings the player back if it moved aside when the page scrolled.
  await page.locator('.audio-player .picture').tap()
  await page.locator('.audio-player').getByRole('button', { name: '关闭' }).tap()
  await expect(page.locator('.audio-player')).toBeHidden()
})

test('the button for the AI chat is moved by a long touch, and opens the chat by a tap', async ({ page }) => {
  await page.goto(AREA)
  const button = page.getByRole('button', { name: '智能客服' })
  // The place is measured before the touch, as the finger has to start on the button.
  const { x, y } = (await button.boundingBox())!
  // tap can't hold or move a finger, so the touch events are sent through the DevTools protocol,
  // which Chromium browsers offer.
  const client = await page.context().newCDPSession(page)
  // Without a position the list of touch points is empty, as touchEnd requires.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', at?: number) =>
    client.send('Input.dispatchTouchEvent', { type, touchPoints: at ? [{ x: x + 20, y: at }] : [] })
  await touch('touchStart', y + 20)
  // The finger rests for 300 ms before it moves, which makes this a long touch and not a tap.
  await page.waitForTimeout(300)
  await touch('touchMove', 300)
  await page.waitForTimeout(300)
  await touch('touchEnd')
  // The finger stops at 300 and the top edge at 270, wherever the button was before.
  expect((await button.boundingBox())!.y).toBe(270)
  // Lifting the finger after the move must not count as a tap, which would open the chat.
  await expect(page).toHaveURL(/detail\/main/)

  await button.tap()
  await expect(page).toHaveURL(/ai-customer\/chat\/main/)
})

test('a link can open a scenic area at one of its sections', async ({ page }) => {
  // AREA already contains “?id=1001”, so further parameters are added with “&”. The value 2 of
  // activeTab stands for the tab 伴手礼.
  await page.goto(`${AREA}&elementId=page-list&activeTab=2`)
  // Being visible isn't enough here, as the page also has to scroll to the section by itself.
  await expect(page.getByText('云雾红茶礼盒')).toBeInViewport()
  await expect(page.getByRole('tab', { name: '伴手礼' })).toHaveAttribute('aria-selected', 'true')
})
