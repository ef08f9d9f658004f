import { destinationDate } from '../src/utils/dates.ts'
import { expect, test } from './journey.ts'

const city = { areaCode: '529901000000', areaType: '1', name: '霁城', latitude: 27.7214, longitude: 109.1886 }
/** The label of next month's tab. */
const [year = 0, month = 0] = destinationDate().split('-').map(Number)
const nextMonth = month === 12 ? `${year + 1} 1月` : `${year} ${month + 1}月`

test('a visitor signs up for an activity next month, and finds it in their own list', async ({ page, journey }) => {
  await journey.signIn()
  await journey.remember({ city })
  await page.goto('/#/pages/indexPKG/festivalActivities/main')
  await expect(page.getByRole('button', { name: /古城灯会/ })).toContainText('进行中')
  await page.getByRole('tab', { name: nextMonth }).tap()
  await page.getByRole('button', { name: /江岸民歌会/ }).tap()
  await page.getByRole('button', { name: '报名' }).tap()

  const form = page.locator('iframe').contentFrame()
  await form.getByLabel('参加人数').fill('2')
  await form.getByRole('button', { name: '提交报名' }).tap()
  await expect(form.getByText(/已为您登记：.*2人/)).toBeVisible()

  await page.goto('/#/pages/indexPKG/festivalActivities/signUpList')
  await page.getByRole('button', { name: /江岸民歌会/ }).tap()
  await expect(
    page
      .locator('iframe')
      .last()
      .contentFrame()
      .getByText(/已为您登记/),
  ).toBeVisible()
})

test('the sign-up form doesn’t open if the activity is full or the check is refused', async ({ page, journey }) => {
  await journey.remember({ city })
  await page.goto('/#/pages/indexPKG/festivalActivities/detail?id=6632')
  const signUp = page.getByRole('button', { name: '报名' })
  await journey.fault({ path: '/activityRegister/clickFloat/:id', kind: 'refused', message: '系统繁忙' })
  await signUp.tap()
  await expect(page.getByText('系统繁忙')).toBeVisible()
  await signUp.tap()
  await expect(page.getByText('报名人数已满')).toBeVisible()
  await expect(page.locator('iframe')).toHaveCount(0)
})

test('activities can be filtered by area and name, and more of them load on scrolling', async ({ page, journey }) => {
  await journey.remember({ city })
  await page.goto('/#/pages/indexPKG/festivalActivities/main?areaCode=529903000000')
  // Early in a month, one of its activities names the same place.
  await page.getByRole('button', { name: /^鹿溪县/ }).tap()
  await page.getByRole('button', { name: '霁城区', exact: true }).tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(page.getByRole('button', { name: /古城灯会/ })).toBeVisible()
  // This activity is on the second page. The back end sends it without a cover, an end time and an address.
  const last = page.getByRole('button', { name: /社区电影/ })
  await page.getByRole('status').scrollIntoViewIfNeeded()
  await expect(last).toBeVisible()

  await page.getByPlaceholder('搜索当地活动').fill('灯')
  await page.keyboard.press('Enter')
  await expect(page.locator('.activity-list li')).toHaveText([/古城灯会/, /放河灯/, /扎灯笼/])
})

test('a performance this evening is listed under today', async ({ page, journey }) => {
  await journey.remember({ city })
  await page.goto('/#/pages/indexPKG/reservation/main')
  const plays = page.locator('.activity-list li')
  await expect(plays).toHaveCount(4)
  await page.getByRole('radio', { name: '今日' }).tap()
  await expect(plays).toHaveText([/望川楼夜戏/, /傩面大戏/])

  await page.getByRole('button', { name: '更多' }).tap()
  const calendar = page.getByRole('dialog')
  const today = `${Number(destinationDate().slice(8))}`
  await expect(calendar.getByRole('gridcell', { name: today, exact: true })).toHaveClass(/is-marked/)
  await calendar.locator('.van-icon-arrow').tap()
  await calendar.getByText('15', { exact: true }).tap()
  await calendar.getByRole('button', { name: '确定' }).tap()
  await expect(page.getByRole('radio').nth(3)).toBeChecked()
  await expect(page.getByRole('radio').nth(3)).toContainText('-15')
})

test('study tours can be filtered by category and sorted by price, and a search finds an institution', async ({
  page,
  journey,
}) => {
  await journey.remember({ city })
  await page.goto('/#/pages/indexPKG/education/main')
  await expect(page.getByRole('button', { name: /梯田里的一粒米/ })).toBeVisible()
  await page.getByRole('button', { name: '非遗手作' }).tap()
  await expect(page.getByRole('tab', { name: '非遗手作' })).toHaveAttribute('aria-selected', 'true')
  const tours = page.locator('.goods-card .name')
  await page.getByRole('button', { name: /价格排序/ }).tap()
  await expect(tours).toHaveText(['傩面里的故事', '竹海造纸课', '风雨桥榫卯课', '蓝染小匠人'])
  await page.getByRole('button', { name: /价格排序/ }).tap()
  await expect(tours.first()).toHaveText('蓝染小匠人')
  await tours.first().tap()
  await expect(page.getByText('老师带队，二十人成班').first()).toBeVisible()

  await page.goto('/#/pages/indexPKG/education/calendar')
  const listed = tours.filter({ visible: true })
  await expect(listed).toHaveCount(10)
  await page.getByRole('tab', { name: '历史文博' }).tap()
  await expect(listed).toHaveText(['古城墙测绘课', '博物馆小探方'])
  await page.getByRole('tab', { name: '历史文博' }).tap()
  await expect(listed).toHaveCount(10)

  await page.goto('/#/pages/indexPKG/education/group')
  await page.getByPlaceholder('搜索研学名称').fill('染坊')
  await page.getByRole('button', { name: '了解详情' }).tap()
  await page
    .getByRole('button', { name: /共\d+件商品/ })
    .filter({ visible: true })
    .tap()
  await expect(page).toHaveURL(/shopPKG\/storeDetail\/main\?id=903/)
})

test('a colour line lists its scenic areas and opens them', async ({ page }) => {
  await page.goto('/#/pages/indexPKG/scenicSpots/main?id=5402')
  await expect(page.locator('.line-card')).toHaveCount(4)
  await page.getByRole('button', { name: /鹿溪峡谷/ }).tap()
  await expect(page).toHaveURL(/pages\/scenic\/main\?id=1002/)
})

test('a link to the hotels opens one of two lists, and can’t request any other URL', async ({ page, journey }) => {
  await journey.remember({ city, getLocation_permission: 'authorized' })
  const asked: string[] = []
  page.on('request', (request) => asked.push(request.url()))
  const list = (api = '') => `/#/pages/indexPKG/hotel/main?api=${encodeURIComponent(api)}`
  const first = page.locator('.hotels .card-rows button').filter({ visible: true }).first()

  await page.goto(list('/collection/like'))
  await expect(first).toContainText('距您')
  await first.tap()
  await expect(page).toHaveURL(/indexPKG\/hotelDetail\/main\?id=\d+/)
  await page.goto(list('/mustHotel/queryForAppPage'))
  await first.tap()
  await expect(page).toHaveURL(/hotelPKG\/hotelDetail\/main\?code=VH\d+&hotelGroupCode=\w+/)
  expect(asked.filter((url) => url.includes('/collection/like'))).toEqual([])
})
