import type { Page } from '@playwright/test'
import { expect, test } from './journey.ts'
import { vendorOrders } from './orderForm.ts'
import { signInWhenAsked } from './signIn.ts'

/** From a hotel's page to a booked and paid room. */

const hotel = (page: Page, code = 'VH2001') => page.goto(`/#/pages/hotelPKG/hotelDetail/main?code=${code}`)
const room = (page: Page, name: string) =>
  page.getByRole('article').filter({ has: page.getByRole('heading', { name }) })
const rate = (page: Page, name: string) =>
  page.getByRole('listitem').filter({ has: page.getByRole('button', { name }) })
const submit = (page: Page) => page.getByRole('button', { name: '提交订单' })
const due = (page: Page) => page.locator('.bottom-bar .due b')
const people = (page: Page, title: string) =>
  page.locator('.contact').filter({ has: page.getByRole('heading', { name: title }) })

/** Opens the confirmation of a rate. */
async function reserve(page: Page, roomName: string, rateName: string) {
  await room(page, roomName).getByRole('heading').tap()
  await rate(page, rateName).getByRole('button', { name: '预订' }).tap()
  await expect(due(page)).toBeVisible()
}

/** Agrees to pay within the time limit. */
const agree = (page: Page) =>
  page.getByRole('dialog').filter({ hasText: '分钟内完成支付' }).getByRole('button', { name: '确定' }).tap()

const ordersOf = async (page: Page) => (await vendorOrders(page, 'room')).orderList.map(({ orderNo }) => orderNo)

test('two rooms are booked only once for the chosen dates, and have the same price on every page', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  await hotel(page)
  await page.getByRole('button', { name: /入住.*离店/ }).tap()
  const days = page.locator('.van-calendar__day:not(.van-calendar__day--disabled)').filter({ hasText: /\d/ })
  await days.nth(1).tap()
  await days.nth(3).tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(page.getByText('共2晚')).toBeVisible()
  await reserve(page, '标准双床房', '会员专享')
  await expect(page.getByText('已使用2张优惠券')).toBeVisible()

  await page.locator('.van-stepper__plus').tap()
  // Until the new price and its coupons are known, a tap on the button only shows a message.
  await expect(page.getByText(/已使用\d张优惠券/)).toBeVisible()
  await submit(page).tap()
  await expect(page.getByText('请选择入住人')).toBeVisible()
  await people(page, '入住信息').getByRole('button', { name: '林见山' }).tap()
  await page.getByRole('button', { name: /^优惠券/ }).tap()
  await page.getByRole('button', { name: '不使用优惠券' }).tap()
  await page.getByRole('button', { name: /^优惠券/ }).tap()
  for (const name of ['住宿立减券', '会员生日券']) await page.getByRole('checkbox', { name }).first().tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(page.getByText('已使用2张优惠券，优惠¥72.50')).toBeVisible()
  const price = await due(page).innerText()

  const before = await ordersOf(page)
  await submit(page).dblclick()
  await agree(page)
  await page.getByRole('button', { name: '取消', exact: true }).tap()
  await page.reload()
  await page.getByRole('button', { name: '查看订单' }).tap()
  await expect(page.getByText(`￥${price}`, { exact: true })).toBeVisible()
  const [orderNo, ...others] = await ordersOf(page)
  expect(others).toEqual(before)

  await page.getByRole('button', { name: '支付订单' }).tap()
  await page.getByRole('button', { name: '确认跳转' }).tap()
  // The cashier shows no zero at the end.
  await expect(page.getByText(`合计 ￥${Number(price)}`, { exact: true })).toBeVisible()
  await page.getByRole('button', { name: /立即支付/ }).tap()
  await page.getByRole('button', { name: '确认支付' }).tap()
  await expect(page).toHaveURL(/pay-success/)
  const money = await page.request.post('/api/sandbox/roomOrder', { data: { orderNo } })
  expect((await money.json()).data).toEqual([Number(price)])

  await page.getByRole('button', { name: '查看订单' }).tap()
  await expect(page.getByText(`¥${price}`, { exact: true }).filter({ visible: true })).toBeVisible()
  await page.getByRole('button', { name: '申请退款' }).tap()
  await page.getByRole('radio', { name: '行程变更' }).tap()
  await page.getByRole('button', { name: '提交' }).tap()
  await expect(page.getByRole('status').filter({ visible: true })).toContainText('退款中')
})

test('a booking uses the tapped rate, even after a look at a restaurant, and survives a reload', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  await hotel(page)
  await page.getByRole('tab', { name: '周边' }).tap()
  await page.getByRole('radio', { name: '美食' }).tap()
  await page.getByRole('button', { name: /·餐厅/ }).tap()
  await expect(page.getByRole('heading', { level: 1 }).filter({ visible: true })).not.toHaveText('云隐山揽云度假酒店')
  await page.goBack()
  await page.getByRole('tab', { name: '房型' }).tap()
  await reserve(page, '观景大床房', '灵活价')
  await people(page, '预订信息').getByRole('button', { name: '林见山' }).tap()
  await expect(page.getByText('最多可选1项')).toBeVisible()
  await people(page, '预订信息').getByRole('button', { name: '移除' }).tap()
  await people(page, '预订信息').getByRole('button', { name: '林见山' }).tap()
  await page.getByLabel('备注信息').fill('高楼层')
  const price = await due(page).innerText()

  await page.reload()
  await expect(page.getByRole('heading', { name: '云隐山揽云度假酒店' })).toBeVisible()
  await expect(page.getByLabel('备注信息')).toHaveValue('高楼层')
  await expect(people(page, '预订信息').locator('.row')).toContainText('林见山')
  await expect(due(page)).toHaveText(price)
})

test('a room that has sold out isn’t booked, and an order whose response is lost is found again', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  await hotel(page)
  await reserve(page, '观景大床房', '灵活价')
  const before = await ordersOf(page)
  const { searchParams } = new URL(page.url().replace('/#/', '/'))
  const [from, to] = [searchParams.get('startDate'), searchParams.get('endDate')]
  const leave = (left: number) =>
    page.request.post('/api/sandbox/rooms', { data: { productCode: 'VH2001-VIEW-DT', from, to, left } })
  await leave(0)
  await submit(page).tap()
  await agree(page)
  await expect(page.getByText('该房型已订完')).toBeVisible()
  expect(await ordersOf(page)).toEqual(before)

  await leave(1)
  await page.reload()
  await expect(due(page)).toBeVisible()
  await journey.fault({ path: '/api/hotel/product/makeOrder', kind: 'lost' })
  await submit(page).tap()
  await agree(page)
  await expect(page).toHaveURL(/order\/detail\?orderNo=MR/)
  expect(await ordersOf(page)).toHaveLength(before.length + 1)
})

test('a visitor without a session sees the rooms, and the member prices after signing in', async ({ page }) => {
  await hotel(page)
  await page.getByRole('button', { name: '取消' }).tap()
  await room(page, '标准双床房').getByRole('heading').tap()
  await expect(rate(page, '会员专享')).toBeHidden()
  await rate(page, '灵活价').getByRole('button', { name: '预订' }).tap()
  await signInWhenAsked(page)
  // The room is still open.
  await expect(rate(page, '会员专享')).toBeVisible()
})
