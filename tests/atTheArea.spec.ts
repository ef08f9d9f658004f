import { expect, test } from './journey.ts'

const GATE = '/#/pages/scenicPKG/consumeCode/main'
const RECORD = /appointmentPKG\/particulars\/main\?id=/

test.beforeEach(async ({ journey }) => {
  await journey.signIn()
  await journey.remember({ getLocation_permission: 'authorized', openid: 'oVelmora1001' })
})

test('a scanned code redeems the visitor’s only reservation at once, and only once', async ({ page, journey }) => {
  // The reservation is redeemed, but the response is lost.
  await journey.fault({ path: '/reservation-consumer/selfconsumer', kind: 'lost' })
  const link = encodeURIComponent('https://velmora.example/check?scenicId=1008')
  await page.goto(`${GATE}?q=${link}&scenicId=1001`)
  await expect(page).toHaveURL(RECORD)

  await page.goto(`${GATE}?scenicId=1008`)
  await expect(page.getByText('您的预约已核销')).toBeVisible()
  await page.getByRole('button', { name: '关闭' }).tap()
  await expect(page).toHaveURL(/home\/main/)
})

test('a visitor with several reservations chooses the one to redeem', async ({ page }) => {
  await page.goto(`${GATE}?scenicId=1012`)
  await expect(page.getByRole('radio')).toHaveCount(2)
  await page.getByRole('button', { name: '确认' }).tap()
  await expect(page.getByText('请选择一条预约信息进行核销')).toBeVisible()
  await page.getByText('13:00 ~ 17:00').tap()
  await expect(page.getByRole('radio').nth(1)).toBeChecked()
  await expect(page.getByText('请选择一条预约信息进行核销')).toBeHidden()
  await page.getByRole('button', { name: '确认' }).tap()
  await expect(page).toHaveURL(/particulars\/main\?id=6603/)
})

test('a visitor without a reservation can make one, and learns if they need another account', async ({ page }) => {
  await page.goto(`${GATE}?scenicId=1001`)
  await page.getByRole('button', { name: '立即预约' }).tap()
  await expect(page).toHaveURL(/scenicDetails\/main\?reservationId=R1001/)

  await page.addInitScript(() => localStorage.setItem('openid', '""'))
  await page.reload()
  await page.goto(`${GATE}?scenicId=1008`)
  await expect(page.getByText('自助核销需要使用微信账号登录')).toBeVisible()
})

test('popular scenic areas can be filtered by city, sorted by distance and found by name', async ({ page }) => {
  await page.goto('/#/pages/scenicPKG/hotScenic/main')
  const areas = page.locator('.scenic-list li')
  await page.getByRole('button', { name: '鹿溪', exact: true }).tap()
  await expect(areas.first()).toContainText('鹿溪县')
  await page.getByRole('button', { name: '全部', exact: true }).tap()
  await expect(areas.first()).toContainText('云隐山')
  await page.getByRole('button', { name: '距离最近' }).tap()
  await expect(areas.first()).toContainText('霁川古城')

  await page.getByRole('button', { name: '搜索景区名称' }).tap()
  await page.getByPlaceholder('请输入搜索关键词').fill('梯田')
  await page.getByRole('button', { name: '禾岭梯田' }).tap()
  await expect(page).toHaveURL(/scenic\/main\?id=1004/)
})

test('live streams can be found by area and title, and one that hasn’t begun shows its time', async ({ page }) => {
  await page.goto('/#/pages/scenicPKG/live/main')
  const streams = page.locator('.stream-card')
  await expect(streams).toHaveCount(6)
  await page.getByPlaceholder('请搜索直播标题').fill('码头')
  await page.getByRole('button', { name: '搜索' }).tap()
  await expect(streams).toHaveCount(1)
  await expect(page.getByRole('tab', { name: '月汀湖' })).toHaveAttribute('aria-selected', 'true')
  await page.getByRole('tab', { name: '云隐山' }).tap()
  await expect(page.getByText('未搜索到景区，请检查输入名称后重试')).toBeVisible()

  await page.locator('.van-field__clear').tap()
  await expect(streams).toHaveCount(6)
  await streams.filter({ hasText: '未开始' }).tap()
  await expect(page.getByText('直播时间')).toBeVisible()
  await page.goBack()
  await streams.filter({ hasText: '揽云台云海' }).tap()
  await expect(page.getByText('温馨提示')).toBeVisible()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(streams).toHaveCount(6)
})

test('the goods of a scenic area’s shop can be sorted by price and filtered by label', async ({ page }) => {
  await page.goto('/#/pages/scenicPKG/shop/main?id=1001')
  const names = page.locator('.label-goods .name')
  await expect(names).not.toHaveCount(0)
  await page.getByRole('button', { name: '价格排序' }).tap()
  await expect(async () => {
    const prices = (await page.locator('.label-goods .price b').allTextContents()).map(Number)
    expect(prices).toEqual([...prices].sort((a, b) => a - b))
  }).toPass()
  await page.getByRole('tab', { name: '研学' }).tap()
  await expect(names.first()).toContainText('地质师')
  await names.first().tap()
  await expect(page).toHaveURL(/shopDetail\/main/)
})
