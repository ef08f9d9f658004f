import { expect, test } from './journey.ts'

test('a hotel is found by city, keyword and price, and “back” keeps the search', async ({ page, journey }) => {
  await journey.remember({ getLocation_permission: 'authorized' })
  await page.goto('/#/pages/hotelPKG/home/main')
  await page.getByRole('button', { name: '全国' }).tap()
  await page.getByRole('button', { name: '松泉县' }).tap()
  await page.getByRole('button', { name: '位置/品牌/酒店' }).tap()
  await page.getByRole('button', { name: '温泉', exact: true }).first().tap()
  await expect(page.getByRole('button', { name: '温泉', exact: true })).toBeVisible()
  await page.getByRole('button', { name: '查 询' }).tap()

  const hotels = page.getByRole('article')
  await expect(hotels).toHaveCount(1)
  await expect(hotels).toContainText('松间堂温泉民宿')
  await page.getByRole('button', { name: '清除' }).tap()
  await expect(hotels).toHaveCount(2)
  await page.getByRole('button', { name: '综合排序' }).tap()
  await page.getByRole('menuitem', { name: '低价优先' }).tap()
  await expect(hotels.first()).toContainText('古镇七井客栈')

  // "Back" closes the menu before the page.
  await page.getByRole('button', { name: '位置距离' }).tap()
  await expect(page.getByText('10公里内')).toBeVisible()
  await page.goBack()
  await expect(page.getByText('10公里内')).toBeHidden()
  await expect(hotels).toHaveCount(2)

  // Days that are chosen in the list also apply to the hotel that is opened from it.
  await page.getByRole('button', { name: /^住/ }).tap()
  const days = page.locator('.van-calendar__day:not(.van-calendar__day--disabled)').filter({ hasText: /\d/ })
  await days.nth(1).tap()
  await days.nth(3).tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(page.getByText('2晚', { exact: true })).toBeVisible()
  await hotels.filter({ hasText: '松间堂温泉民宿' }).getByRole('button').tap()
  await expect(page.getByText('共2晚').filter({ visible: true })).toBeVisible()

  // The hotel's page asks the visitor to sign in.
  await page.getByRole('button', { name: '取消' }).tap()
  await page.getByRole('button', { name: '返回' }).tap()
  await expect(hotels).toHaveCount(2)
  await page.getByRole('button', { name: '返回' }).tap()
  await expect(page.getByRole('button', { name: '查 询' })).toBeVisible()
})
