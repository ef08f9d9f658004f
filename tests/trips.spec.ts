/*
 * These tests drive the trip planner in a touch browser: they move, delete and add places, save
 * them, and check the order of places on each day. Unsaved edits have to survive a reload, a
 * refused or lost save, a hanging save and the back button, so most tests break the save on
 * purpose and then look for the restored list. Faults and held requests are set up before the tap
 * that sends the request, or they would miss it. Locators are looked up again at each use, so one
 * constant can follow a card as it moves between days.
 */
import type { Page } from '@playwright/test'
import { tapDay } from './calendar.ts'
import { expect, holdRequests, signInOn, test } from './journey.ts'
import { signInWhenAsked } from './signIn.ts'

const TRIP = '/#/pages/playToolsPKG/schedule/main'

/** The names of the places on a day, in the order of the list. */
const places = (page: Page, day: number) =>
  page.getByRole('list').nth(0).locator('> li').nth(day).locator('article h3 button')
/**
 * Matches by the exact name of a button inside the card. A place that is planned on several days
 * has several cards, and Playwright refuses to tap an ambiguous match, so such callers add first()
 * or last().
 */
const card = (page: Page, name: string) =>
  page.getByRole('article').filter({ has: page.getByRole('button', { name, exact: true }) })

test('a visitor rearranges their trip, and loses no change if it can’t be saved', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto(TRIP)
  await expect(places(page, 0)).toHaveText(['霁川古城', '望川楼社饭馆', '霁江望川大酒店'])
  await expect(card(page, '云隐山揽云度假酒店').first()).toContainText('当日最低房价 ¥')

  await page.getByRole('button', { name: '编辑' }).tap()
  // The first place of the first day shown has nothing above it, so it can't move up.
  await expect(card(page, '霁川古城').getByRole('button', { name: '上移' })).toBeDisabled()
  // A booked place can't be moved, but the others can move past it.
  await expect(card(page, '霁江望川大酒店').getByRole('button', { name: '下移' })).toBeHidden()
  const down = card(page, '望川楼社饭馆').getByRole('button', { name: '下移' })
  // The first tap swaps the restaurant with the hotel below it. It is then the last of its day, so
  // the second tap carries it over to the top of the next day, which is why `second` starts with
  // it.
  await down.tap()
  await expect(places(page, 0)).toHaveText(['霁川古城', '霁江望川大酒店', '望川楼社饭馆'])
  await down.tap()
  await card(page, '染坊坝村').getByRole('button', { name: '删除' }).tap()
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).tap()
  const second = ['望川楼社饭馆', '望川小剧场', '府前里青年旅舍', '霁川汽车总站']
  await expect(places(page, 1)).toHaveText(second)
  // The phone ends the app.
  await page.evaluate(() => sessionStorage.clear())
  // With sessionStorage empty, the restored edits must come from a store that outlives the
  // session.
  await page.reload()
  await expect(page.getByText('已为您恢复上次未保存的内容')).toBeVisible()
  await expect(places(page, 1)).toHaveText(second)

  const done = page.getByRole('button', { name: '完成' })
  // The two faults cover different failures: a refusal shows the server's own message, while a
  // lost reply shows the network notice. After both, the edited list must still be on the screen.
  await journey.fault({ path: '/travelAssistant/update', kind: 'refused', message: '系统维护中' })
  await done.tap()
  await expect(page.getByText('系统维护中')).toBeVisible()
  await journey.fault({ path: '/travelAssistant/update', kind: 'lost' })
  await done.tap()
  await expect(page.getByText('网络不给力')).toBeVisible()
  await expect(places(page, 1)).toHaveText(second)
  // Here the trip's query is slowed down, so the back step comes while the page still reports that
  // it is submitting.
  await journey.fault({ path: '/travelAssistant/queryForPage', kind: 'slow' })
  await done.tap()
  await page.goBack()
  await expect(page.getByText('正在提交，请稍候')).toBeVisible()
  // The button goes away when editing ends. Waiting for that keeps the reload from cutting off the
  // save.
  await expect(done).toBeHidden()
  await page.reload()
  // After the reload the first day has two places left, as the third now leads the second day.
  await expect(places(page, 0)).toHaveText(['霁川古城', '霁江望川大酒店'])
  await expect(places(page, 1)).toHaveText(second)

  await card(page, '霁江望川大酒店').getByRole('button', { name: '查看订单' }).tap()
  await expect(page).toHaveURL(/hotelPKG\/order\/detail\?orderNo=MR20001009&hotelCode=VH2002/)
})

test('tickets for a planned area are offered for the day of the plan', async ({ page, journey }) => {
  await journey.signIn()
  await journey.remember({ getLocation_permission: 'authorized' })
  await page.goto(TRIP)
  await card(page, '九叠瀑布').getByRole('button', { name: '在线购票' }).tap()
  await expect(page).toHaveURL(/scenicPKG\/detail\/main\?id=1011&date=/)
  // Takes the date out of the address, e.g. 2031-05-04 from `id=1011&date=2031-05-04`. The check
  // above has already waited for `date=`, so the match isn't attempted too early.
  const [, date] = /date=([-\d]+)/.exec(page.url())!
  // That area is closed, but another one isn't.
  await page.goto(`/#/pages/scenicPKG/detail/main?id=1001&date=${date}`)
  // Friends who get a link to the area have plans of their own.
  await page.evaluate(
    () => (navigator.share = async ({ url }: ShareData) => void sessionStorage.setItem('shared', url!)),
  )
  await page.getByRole('button', { name: '分享' }).tap()
  // The pattern ends right after the id, so a link that still carried the date would fail.
  await expect.poll(() => page.evaluate(() => sessionStorage.getItem('shared'))).toMatch(/detail\/main\?id=1001$/)

  await page.getByRole('button', { name: '预订云隐山成人票' }).tap()
  await page.getByRole('button', { name: '立即预订' }).tap()
  // The radio buttons show no year, so slice(5) cuts it off: 2031-05-04 becomes 05-04.
  await expect(page.getByRole('radio', { name: date!.slice(5) })).toBeChecked()

  await page.goto(`/#/pages/scenicPKG/detail/main?id=1001&date=${date}`)
  await page.getByRole('tab', { name: '门票＋住宿' }).tap()
  await page.getByRole('button', { name: /云隐山两日茶旅/ }).tap()
  await expect(page.getByRole('radio', { name: date!.slice(5) }).first()).toBeChecked()
})

test('a trip no longer shows an order that was cancelled in the meantime', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto(TRIP)
  // The hotel has more than one card, and the last is the one used here. It is looked up again
  // after going back, so it shows the state of the card at that time.
  const hotel = card(page, '云隐山揽云度假酒店').last()
  await hotel.getByRole('button', { name: '查看订单' }).tap()
  await page.getByRole('button', { name: '取消订单' }).tap()
  await page.getByRole('button', { name: '确认取消' }).tap()
  await expect(page.getByText('该订单已取消')).toBeVisible()
  await page.goBack()
  // The card offers a new booking instead of the order. The test has only gone back, without a
  // reload, so the page must notice the cancellation itself.
  await expect(hotel.getByRole('button', { name: '在线预订' })).toBeVisible()
})

test('a visitor can leave a trip whose save hangs: no page opens later, and no change is lost', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  // The page's timers have to run on the fake clock before the app loads, so that fastForward can
  // skip ten seconds at once.
  await page.clock.install()
  // Gives the history an entry before the trip, to which leaving can return.
  await page.goto('/#/pages/home/main')
  /** Taps a button that saves, and leaves as soon as possible. The save ends when the returned function is called. */
  async function leaveDuring(name: string) {
    const goOn = await holdRequests(page, '**/travelAssistant/update', { times: 1 })
    // Waiting starts before the tap, as the request may be sent at once.
    const request = page.waitForRequest('**/travelAssistant/update')
    await page.getByRole('button', { name }).tap()
    await request
    // The first step back only meets the notice that a save is running. After ten seconds of page
    // time, the second one leaves.
    await page.goBack()
    await expect(page.getByText('正在提交，请稍候')).toBeVisible()
    await page.clock.fastForward(10_000)
    await page.goBack()
    await expect(page).toHaveURL(/home\/main/)
    return goOn
  }

  await page.goto(TRIP)
  await page.getByRole('button', { name: '编辑' }).tap()
  await card(page, '望川楼社饭馆').getByRole('button', { name: '上移' }).tap()
  // The response can only arrive once `save` is called. It must be awaited in full before the next
  // page opens, so that no unsaved draft is expected there.
  const saved = page.waitForResponse('**/travelAssistant/update')
  const save = await leaveDuring('添加')
  save()
  await (await saved).finished()
  // Nothing is left to be saved, even if the days have changed since.
  await page.goto('/#/pages/playToolsPKG/schedule/select')
  await page.getByRole('checkbox', { name: '府前里青年旅舍' }).tap()
  await page.getByRole('button', { name: '添加', exact: true }).tap()
  await expect(page.getByText('添加成功')).toBeVisible()
  await page.goBack()
  await page.goto(TRIP)
  // The added place comes first, followed by the order that was saved while the visitor was
  // leaving.
  await expect(places(page, 0)).toHaveText(['府前里青年旅舍', '望川楼社饭馆', '霁川古城', '霁江望川大酒店'])

  await page.getByRole('button', { name: '编辑' }).tap()
  await card(page, '霁川古城').getByRole('button', { name: '上移' }).tap()
  // The returned function is dropped, so this save never gets through, and the new order can only
  // come from the kept draft.
  await leaveDuring('完成')
  await page.goto(TRIP)
  await expect(page.getByText('已为您恢复上次未保存的内容')).toBeVisible()
  await expect(places(page, 0)).toHaveText(['府前里青年旅舍', '霁川古城', '望川楼社饭馆', '霁江望川大酒店'])
})

test('places can be added to two dates at once, but none of them twice, and earlier moves are kept', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  await page.goto(TRIP)
  await page.getByRole('button', { name: '编辑' }).tap()
  await card(page, '望川楼社饭馆').getByRole('button', { name: '上移' }).tap()
  // The move above isn't saved yet when the visitor goes on to add places. It has to show up in
  // the final list.
  await page.getByRole('button', { name: '添加' }).tap()

  // Today's trip already has this hotel, which is stored as the vendor's.
  await expect(page.getByRole('checkbox', { name: '霁江望川大酒店' })).toBeDisabled()
  await page.getByRole('checkbox', { name: '府前里青年旅舍' }).tap()
  await page.getByRole('tab', { name: '景区' }).tap()
  await page.getByPlaceholder('搜索目的地').fill('梯田')
  await page.getByPlaceholder('搜索目的地').press('Enter')
  // Waits until the search has narrowed the list to one place.
  await expect(page.getByRole('checkbox')).toHaveCount(1)
  await page.getByRole('button', { name: '添加至' }).tap()
  const calendar = page.getByRole('dialog').filter({ hasText: '选择日期' })
  await tapDay(calendar, 1)
  await calendar.getByRole('button', { name: '确定' }).tap()
  await page.getByRole('checkbox', { name: '禾岭梯田' }).tap()
  // The places of the first date are still chosen.
  await page.getByRole('button', { name: /月.*日已选1个/ }).tap()
  await expect(page.getByRole('button', { name: '移除府前里青年旅舍' })).toBeVisible()

  // The name must be exact, as "添加至" contains it, too.
  const add = page.getByRole('button', { name: '添加', exact: true })
  await journey.fault({ path: '/travelAssistant/create', kind: 'refused', message: '系统维护中' })
  await add.tap()
  await expect(page.getByText('系统维护中')).toBeVisible()
  await page.reload()
  await expect(page.getByText('已为您恢复上次未保存的内容')).toBeVisible()
  await journey.fault({ path: '/travelAssistant/create', kind: 'lost' })
  // A double tap combined with a lost reply is the likeliest way to add places twice. The lists at
  // the end have each new place once, at the top of its day.
  await add.dblclick()
  await expect(page.getByText('添加成功')).toBeVisible()
  await expect(add).toBeDisabled()

  await page.goBack()
  await expect(places(page, 0)).toHaveText(['府前里青年旅舍', '望川楼社饭馆', '霁川古城', '霁江望川大酒店'])
  await expect(places(page, 1)).toHaveText(['禾岭梯田', '染坊坝村', '望川小剧场', '府前里青年旅舍', '霁川汽车总站'])
})

test('a visitor who signs in at the prompt sees their trip, and past days by pulling down', async ({ page }) => {
  await page.goto(TRIP)
  await signInWhenAsked(page)
  await expect(places(page, 0).first()).toHaveText('霁川古城')

  // Playwright's touchscreen can only tap, so the drag is sent through the DevTools protocol,
  // which needs Chromium.
  const finger = await page.context().newCDPSession(page)
  // Each number becomes a finger at that height. The end of a touch must have no points, and gets
  // an empty list as no numbers are passed.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...y: number[]) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints: y.map((each) => ({ x: 200, y: each })) })
  await touch('touchStart', 300)
  for (const y of [340, 400, 480, 560]) await touch('touchMove', y)
  await touch('touchEnd')
  // The pulled-in past day takes index 0 and shifts the later days by one.
  await expect(places(page, 0)).toHaveText(['霁川古城', '望川小剧场', '望川楼社饭馆'])

  // Past days can't be changed.
  await page.getByRole('button', { name: '编辑' }).tap()
  await expect(card(page, '望川小剧场').first().getByRole('button', { name: '删除' })).toBeHidden()
  await expect(card(page, '望川小剧场').last().getByRole('button', { name: '删除' })).toBeVisible()

  // "Back" doesn't lose what was moved.
  await card(page, '望川小剧场').last().getByRole('button', { name: '上移' }).tap()
  await page.goBack()
  await page.getByRole('button', { name: '保存并离开' }).tap()
  await expect(page).toHaveURL(/home\/main/)
  await page.goto(TRIP)
  // The list starts with today again, so index 1 is the day after. The theatre was second there,
  // behind 染坊坝村, and one move up made it first.
  await expect(places(page, 1).first()).toHaveText('望川小剧场')
})

test('a place removed on another phone isn’t restored by a change on this one', async ({ page, journey, context }) => {
  await journey.signIn()
  await page.goto(TRIP)
  // This page starts editing before the other one deletes the place, so it still holds the old
  // list when it saves.
  await page.getByRole('button', { name: '编辑' }).tap()
  const other = await context.newPage()
  await signInOn(other)
  await other.goto(TRIP)
  await other.getByRole('button', { name: '编辑' }).tap()
  await card(other, '霁川古城').getByRole('button', { name: '删除' }).tap()
  await other.getByRole('dialog').getByRole('button', { name: '确定' }).tap()
  await other.getByRole('button', { name: '完成' }).tap()
  // The other page's save has to be finished before this one saves, or the test wouldn't show how
  // the two are merged.
  await expect(other.getByRole('button', { name: '完成' })).toBeHidden()

  await card(page, '望川楼社饭馆').getByRole('button', { name: '下移' }).tap()
  await page.getByRole('button', { name: '完成' }).tap()
  await expect(places(page, 0)).toHaveText(['霁江望川大酒店', '望川楼社饭馆'])
})
