import type { Page } from '@playwright/test'
import { expect, holdRequests, test } from './journey.ts'
import { signInWhenAsked } from './signIn.ts'

const MY_TAB = '/#/pages/my/main'

const balances = (page: Page) => page.locator('.my-balances').innerText()

test('the my tab shows what is on the chosen card, and no data of the previous visitor', async ({ page, journey }) => {
  await page.goto(MY_TAB)
  await expect(page.getByText('点击登录')).toBeVisible()
  await expect.poll(() => balances(page)).toMatch(/^0\s+储值卡\s+0\s+优惠券\s+0\s+积分$/)
  await page.getByRole('button', { name: '去开通' }).tap()
  await signInWhenAsked(page, '13800001006')
  await expect(page.getByText('云帆铂金卡 620001006001')).toBeVisible()
  // 1200.1 were recharged, and 300.2 were a gift.
  await expect.poll(() => balances(page)).toMatch(/^1500\.3\s+储值卡\s+13\s+优惠券\s+5120\s+积分$/)

  await page.getByRole('button', { name: '切换卡' }).tap()
  await page.getByRole('button', { name: /620001006002/ }).tap()
  await expect(page.getByRole('button', { name: '88.5 储值卡' })).toBeVisible()
  // The card stays chosen when the session is refreshed, and when the app restarts.
  const refreshed = page.waitForResponse(/refreshMemberInfo/)
  await page.reload()
  await refreshed
  await expect(page.getByText('云帆金卡 620001006002')).toBeVisible()
  await expect.poll(() => balances(page)).toMatch(/^88\.5\s/)

  await page.getByRole('button', { name: '设置' }).tap()
  await page.getByRole('button', { name: '退出登录' }).tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(page.getByText('点击登录')).toBeVisible()
  await expect.poll(() => balances(page)).toMatch(/^0\s+储值卡\s+0\s+优惠券\s+0\s+积分$/)
  await expect(page.getByText(/620001006|带娃走天涯/)).toHaveCount(0)

  await page.getByText('点击登录').tap()
  await signInWhenAsked(page, '13800001002')
  await expect(page.getByText('知夏慢行')).toBeVisible()
  await expect(page.getByText(/620001006/)).toHaveCount(0)
  // A visitor who isn't a member gets to the page about the membership.
  await page.getByRole('button', { name: '去开通' }).tap()
  await expect(page).toHaveURL(/pages\/member\/main/)
  expect(await journey.look('unknown')).toEqual([])
})

test('the my tab hides collections and medals when the session expires', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto(MY_TAB)
  await expect(page.getByRole('img', { name: '漂流勋章' })).toHaveCount(2)
  await page.getByRole('tab', { name: '攻略 13' }).tap()
  await expect(page.getByRole('button', { name: /两天一夜，把古城走成自己的/ })).toBeVisible()
  const tiles = page.locator('.my-collections .columns button')
  await expect(tiles).toHaveCount(10)
  await page.getByText('加载中...').scrollIntoViewIfNeeded()
  await expect(tiles).toHaveCount(13)

  await page.context().request.post('/api/sandbox/expire')
  await page.getByRole('button', { name: '核销' }).tap()
  await page.getByRole('button', { name: '取消' }).tap()
  await expect(page.getByText('点击登录')).toBeVisible()
  await expect(page.getByRole('img', { name: '漂流勋章' })).toHaveCount(0)
  await expect(tiles).toHaveCount(0)
  await expect(page.getByRole('tab', { name: '攻略' })).toHaveText('攻略')
})

test('a visitor who isn’t a tour guide learns on the my tab how to become one', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto(MY_TAB)
  await page.getByRole('button', { name: '我的收入' }).tap()
  await expect(page.getByText('请联系平台客服申请成为导游')).toBeVisible()
  await page.getByRole('button', { name: '关闭' }).tap()
  // In a browser, the operator's mini program is this app.
  await page.getByRole('button', { name: '排行榜' }).tap()
  await expect(page).toHaveURL(/distributor\/distributorIndex/)
})

test('news disappear from the collection even if the visitor has returned before they were removed', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  await page.goto(MY_TAB)
  await page.getByRole('tab', { name: '资讯' }).tap()
  const news = page.getByRole('button', { name: '月汀湖环湖绿道全线贯通' })
  await news.tap()
  const release = await holdRequests(page, /collection\/collect/)
  await page.getByRole('button', { name: '收藏', pressed: true }).tap()
  await page.goBack()
  await expect(news).toBeVisible()
  release()
  await expect(news).toBeHidden()
})
