import type { Page } from '@playwright/test'
import { expect, holdRequests, test } from './journey.ts'
import { signInWhenAsked } from './signIn.ts'

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })
const RECORDS = '/#/pages/luckyWheel/marlix/prize-record?code=wheel'

test('a visitor who has won goods enters the delivery address only once', async ({ page, journey }) => {
  await page.goto(RECORDS)
  await expect(button(page, '查看详情')).toHaveCount(0)
  await signInWhenAsked(page)
  // The second record lacks the address field, which is empty in others.
  await button(page, '查看详情').nth(1).tap()
  await button(page, /实物配送地址/).tap()
  await button(page, /望平街道/).tap()
  await button(page, '取消').tap()
  await button(page, /实物配送地址/).tap()
  await button(page, /望平街道/).tap()
  await journey.fault({ path: '/game/savePrizeAddress', kind: 'lost' })
  await button(page, '提交').tap()
  await expect(page.getByText('提交成功')).toBeVisible()

  const address = page.getByText('四川省成都市锦江区望平街道滨河路77号')
  for (const reload of [false, true]) {
    if (reload) await page.reload()
    await expect(address).toBeVisible()
    await expect(button(page, /收货信息|提交/)).toHaveCount(0)
  }
  await page.goBack()
  await button(page, '查看详情').nth(1).tap()
  await expect(address).toBeVisible()

  // One game has more than a page of prizes.
  await page.goto('/#/pages/luckyWheel/marlix/involved-record')
  await expect(button(page, '进入活动')).toHaveCount(5)
  await button(page, '进入活动').last().tap()
  await expect(button(page, '已结束')).toBeVisible()
})

test('a prize shows its delivery address if the visitor left while it was being saved', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto(RECORDS)
  await button(page, '查看详情').nth(1).tap()
  await button(page, /实物配送地址/).tap()
  await button(page, /望平街道/).tap()
  const save = await holdRequests(page, '**/marlix/get', { times: 1 })
  await button(page, '提交').tap()
  await page.goto(RECORDS)
  await expect(button(page, '查看详情').nth(1)).toBeVisible()
  const refreshed = page.waitForResponse('**/prizeWinner')
  save()
  await expect(page.getByText('提交成功')).toBeVisible()
  await refreshed
  await button(page, '查看详情').nth(1).tap()
  await expect(page.getByRole('main').getByText('四川省成都市锦江区望平街道滨河路77号')).toBeVisible()
})

test('a spin of the wheel always shows its result, even after a lost response', async ({ page, journey }) => {
  await journey.signIn('13800001007')
  await page.goto('/#/pages/luckyWheel/marlix/index?code=wheel')
  const pointer = button(page, '开始抽奖')
  await journey.fault({ path: '/game/ifcanplay', kind: 'refused', message: '系统正忙' })
  await pointer.tap()
  await expect(page.getByText('系统正忙')).toBeVisible()

  // A visitor who opens another page while the wheel turns sees the result when they come back.
  await pointer.dblclick()
  await expect(page.locator('.prize-wheel ul')).toHaveCSS('transition-duration', '4s')
  await button(page, '我的中奖记录').tap()
  await expect(button(page, '查看详情')).toHaveCount(1)
  await page.waitForTimeout(5000)
  await page.goBack()
  await expect(page.getByRole('heading', { name: '恭喜你获得一等奖' })).toBeVisible()
  await button(page, '前往查看').tap()
  await expect(button(page, '查看详情')).toHaveCount(1)
  await page.goBack()

  await pointer.tap()
  await expect(page.getByRole('heading', { name: '很遗憾，没有中奖！' })).toBeVisible()
  await button(page, '我知道了').tap()

  await journey.fault({ path: '/game/gamestart', kind: 'lost' })
  await pointer.tap()
  await expect(page.getByRole('heading', { name: '恭喜你获得三等奖' })).toBeVisible()
})

test('a member gets a gift bag only once, and finds its coupon in their list', async ({ page, journey }) => {
  await journey.signIn('13800001007')
  const link = encodeURIComponent('https://example.com/bag?code=bag')
  await page.goto(`/#/pages/luckyWheel/marlix/gift-bag?q=${link}`)
  await journey.fault({ path: '/game/gamestart', kind: 'slow' })
  await button(page, '立即领取').dblclick()
  await expect(page.getByText('恭喜您，领取成功')).toBeVisible()
  await button(page, '知道了').tap()
  await button(page, '立即领取').tap()
  await expect(page.getByText('礼包已被抢空')).toBeVisible()
  await button(page, '关闭').tap()
  await button(page, '立即领取').tap()
  await expect(page.getByText('今天的机会已用完')).toBeVisible()

  await page.goto('/#/pages/myPKG/memberCard/discountList')
  await expect(page.getByText('大礼包商城券')).toHaveCount(1)
})
