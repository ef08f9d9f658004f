import type { Page } from '@playwright/test'
import { expect, test } from './journey.ts'
import { readPoster } from './readPoster.ts'
import { signInWhenAsked } from './signIn.ts'

const goods = (id: string, more = '') => `/#/pages/shopPKG/shopDetail/main?id=${id}&mchId=900${more}`
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })
const query = (page: Page) => Object.fromEntries(new URLSearchParams(page.url().split('?')[1]))

/** Changes how the sandbox sells a product. */
const sell = (page: Page, data: object) => page.request.post('/api/sandbox/product', { data })

/** The destination's local time, `seconds` from now. */
const soon = (seconds: number) =>
  new Date(Date.now() + 8 * 3600_000 + seconds * 1000).toISOString().slice(0, 19).replace('T', ' ')

test('a purchase uses what was chosen on the page, even after another product was open', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto(goods('3001'))
  await button(page, /^已选择/).tap()
  const choice = page.getByRole('dialog').filter({ hasText: '选择规格' })
  await button(page, '1000克').tap()
  await button(page, '礼盒').tap()
  await expect(choice).toContainText('库存：0')
  await expect(button(page, '确认')).toBeDisabled()
  await button(page, '500克').tap()
  await choice.getByRole('button', { name: '关闭' }).tap()
  await expect(page.getByText('已选择：500克;礼盒')).toBeVisible()
  // The product's former price is lower than this one, so it isn't shown.
  await expect(page.locator('.costs')).toHaveText('¥348.00起')

  // Another product of the same store, with one price.
  await page.getByRole('button', { name: /头采明前茶/ }).tap()
  await expect(page.getByRole('heading', { name: /头采明前茶/ })).toBeVisible()
  await page.goBack()
  await expect(page.getByText('已选择：500克;礼盒')).toBeVisible()
  await button(page, '立即购买').tap()
  await choice.getByRole('spinbutton').fill('2')
  await button(page, '确认').tap()
  await page.waitForURL(/order-pay/)
  expect(query(page)).toEqual({ id: '3001', mchId: '900', skuId: '4', quantity: '2' })
  await expect(page.getByText('500克;礼盒').last()).toBeVisible()
  await expect(page.getByText('¥696.00').last()).toBeVisible()
})

test('a sale starts by itself at its time, but not if the product has been withdrawn', async ({ page }) => {
  await page.clock.install()
  for (const [status, name] of [
    [0, '已下架'],
    [1, '立即购买'],
  ] as const) {
    await sell(page, { id: '3019', saltBeginTime: soon(1800), status })
    await page.goto('/favicon.svg')
    await page.goto(goods('3019'))
    await expect(page.getByText(/即将开售，2\d分\d\d秒后开始销售/)).toBeVisible()
    await expect(button(page, '暂未开售')).toBeDisabled()
    await page.clock.fastForward('31:00')
    await expect(button(page, name)).toBeEnabled({ enabled: name === '立即购买' })
    await expect(page.getByText('即将开售')).toBeHidden()
  }

  await page.goto(goods('3016'))
  await expect(page.getByText(/每日\d\d:\d\d (开始|停止)销售/)).toBeVisible()
  await expect(button(page, /暂未开售|暂停销售/)).toBeDisabled()
})

test('a visitor who has to sign in returns to the product, and finds their coupons', async ({ page, journey }) => {
  await page.goto(goods('3005'))
  for (const name of ['收藏', '立即购买', '加入购物车']) {
    await button(page, name).tap()
    await expect(page.getByText('请先登录')).toBeVisible()
    if (name !== '加入购物车') await button(page, '取消').tap()
  }
  await signInWhenAsked(page, '13800001002')
  await button(page, /^优惠/).tap()
  const coupons = page.getByRole('dialog').filter({ hasText: '可领取优惠券' })
  await journey.fault({ path: '/product/couponActivity/getCouponByIdWhenLogin', kind: 'lost' })
  await coupons.getByRole('button', { name: '领取' }).first().tap()
  await expect(page.getByText('领取成功')).toBeVisible()
  await expect(coupons.getByText('可使用优惠券')).toBeVisible()
  await coupons.getByRole('button', { name: '关闭' }).tap()

  await button(page, '收藏').tap()
  await expect(page.getByRole('button', { name: '收藏', pressed: true })).toBeVisible()
  // The product is in the cart, but the response is lost.
  await journey.fault({ path: '/shopCard/addToShoppingCard', kind: 'lost' })
  await button(page, '加入购物车').tap()
  await expect(page.getByText('请到购物车中确认是否已加入')).toBeVisible()
  await button(page, '我知道了').tap()
  await expect(button(page, '购物车 1')).toBeVisible()
})

test('a purchase through a shared link or poster names its sender', async ({ page, journey, baseURL }) => {
  await journey.signIn()
  await page.addInitScript(() => {
    Object.assign(navigator, { share: async ({ url }: ShareData) => Object.assign(window, { shared: url }) })
  })
  await page.goto(goods('3001'))
  await button(page, '分享商品').tap()
  await expect(page.getByText('购买成功后可赚¥5.00')).toBeVisible()
  await button(page, '分享海报').tap()
  const { link } = await readPoster(page.getByRole('img', { name: '分享海报' }))
  await page.getByRole('dialog').getByRole('button', { name: '关闭' }).tap()
  await button(page, '分享商品').tap()
  await button(page, '分享链接').tap()
  await page.waitForFunction(() => 'shared' in window)
  const shared = await page.evaluate(() => (window as unknown as { shared: string }).shared)
  expect(link?.split('#')[1]).toBe(shared.split('#')[1])

  await page.goto('/favicon.svg')
  await page.goto(`${baseURL}/#${shared.split('#')[1]}`)
  await button(page, '立即购买').tap()
  // There is no cart button, as the cart would lose the sender's reward.
  await expect(button(page, '加入购物车')).toBeHidden()
  await button(page, '确认').tap()
  await page.waitForURL(/order-pay/)
  expect(query(page)).toMatchObject({ id: '3001', shareUserId: '1001', shareOpenId: 'oVelmora1001' })
})

test('a link in a text message opens the codes of an order without a session', async ({ page, journey }) => {
  const ordered = soon(-86_400).slice(0, 10).replaceAll('-', '')
  const link = `https://velmora.example/v?from=sms&id=smsP${ordered}30103010`
  await journey.fault({ path: '/order/query/queryOrderSms', kind: 'failed' })
  await page.goto(`/#/pages/shopPKG/voucherDetail/main?q=${encodeURIComponent(link)}`)
  await button(page, '重新加载').tap()
  await expect(page.getByText(/预计游玩日期：\d{4}年\d\d月\d\d日/)).toBeVisible()
  // The first code has been used.
  await expect(page.getByText('02/03')).toBeVisible()
  await expect(page.getByRole('img', { name: '已使用' })).toHaveCount(1)
  await button(page, '上一张').tap()
  await expect(page.getByText('01/03')).toBeVisible()
  // A screen reader scrolls to the next code like this, but the swiper has to stay at the current one.
  const codes = page.locator('.van-swipe-item')
  await codes.last().evaluate((code) => code.scrollIntoView())
  await expect(codes.first()).toBeInViewport({ ratio: 0.99 })

  await page.goto('/favicon.svg')
  await page.goto('/#/pages/shopPKG/voucherDetail/main?q=https%3A%2F%2Fvelmora.example%2Fv')
  await expect(page.getByRole('dialog')).toContainText('错误的链接')
})
