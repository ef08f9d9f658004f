import type { Page } from '@playwright/test'
import { expect, holdRequests, test } from './journey.ts'

const CART = '/#/pages/shopPKG/shoppingCart/main'
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })
const line = (page: Page, name: string) => page.locator('.cart-item').filter({ hasText: name })
const chosen = (page: Page) => JSON.parse(new URLSearchParams(page.url().split('?')[1]).get('productList')!)

test('a visitor puts goods into the cart, and the checkout opens with the quantities of the cart', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  await journey.remember({ city: { areaCode: '529901000000', name: '霁城' } })
  await page.goto('/#/pages/shop/main')
  await button(page, '茶与山货').tap()
  await page.locator('.goods-card').filter({ hasText: '云隐山高山绿茶' }).tap()
  await button(page, '加入购物车').tap()
  await button(page, '1000克').tap()
  await button(page, '礼盒').tap()
  await expect(button(page, '确认')).toBeDisabled()
  await button(page, '罐装').tap()
  await button(page, '确认').tap()
  await expect(page.getByText('加入购物车成功')).toBeVisible()
  await page.goto(CART)

  const tea = line(page, '1000克/罐装')
  await tea.getByRole('checkbox').tap()
  const cakes = line(page, '老街酥饼')
  await cakes.getByRole('checkbox').tap()
  // Goods of another merchant have to be paid separately, and sold-out ones can't be paid.
  await expect(line(page, '云海香薰蜡烛').getByRole('checkbox')).toBeDisabled()
  await expect(line(page, '蓝染方巾').getByRole('checkbox')).toBeDisabled()

  // Tap faster than the responses arrive.
  await journey.fault({ path: '/shopCard/updateShoppingCard', kind: 'slow' })
  const more = cakes.locator('.van-stepper__plus')
  for (let count = 0; count < 3; count++) await more.tap()
  await expect(page.getByText('已选2 件')).toBeVisible()
  await expect(page.getByText('¥797.50')).toBeVisible()
  await button(page, '去结算').tap()
  await page.waitForURL(/cart-pay/)
  expect(chosen(page)).toEqual([
    { productId: '3001', skuId: '5', quantity: 1 },
    { productId: '3003', skuId: '', quantity: 5 },
  ])
  await expect(page.getByRole('article').filter({ hasText: '老街酥饼' })).toContainText('¥39.90x5')

  // A visitor who comes back has to choose again.
  await page.goBack()
  await expect(page.getByText('合计：¥0.00')).toBeVisible()
  await cakes.getByRole('checkbox').tap()
  await journey.fault({ path: '/shopCard/updateShoppingCard', kind: 'refused', message: '库存不足' })
  await more.tap()
  await expect(page.getByText('库存不足')).toBeVisible()
  await expect(page.getByText('合计：¥199.50')).toBeVisible()
  await expect(cakes.getByRole('spinbutton')).toHaveValue('5')
})

test('a product that is added after the visitor has opened the cart appears there', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto('/#/pages/shopPKG/shopDetail/main?id=3002')
  const release = await holdRequests(page, /addToShoppingCard/)
  await button(page, '加入购物车').tap()
  await button(page, /^购物车/).tap()
  await expect(line(page, '老街酥饼')).toBeVisible()
  release()
  await expect(line(page, '云雾红茶')).toBeVisible()
})

test('a product in the cart can be changed to another specification, or deleted', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto(CART)
  const cloth = line(page, '蓝染方巾')
  await cloth.getByRole('button', { name: '重选' }).tap()
  await expect(button(page, '确认')).toBeDisabled()
  await button(page, '靛蓝').tap()
  await button(page, '确认').tap()
  await expect(cloth).toContainText('靛蓝')
  await cloth.getByRole('checkbox').tap()
  await expect(page.getByText('合计：¥69.00')).toBeVisible()

  await button(page, '编辑').tap()
  await button(page, '删除苗银手镯 旧款').tap()
  await button(page, '取消').tap()
  await expect(page.locator('.cart-item')).toHaveCount(5)
  await page.getByRole('checkbox', { name: '霁川文创工坊' }).tap()
  await expect(page.getByText('已选2 件')).toBeVisible()
  await journey.fault({ path: '/shopCard/deleteBatch', kind: 'lost' })
  await button(page, '删除').tap()
  await page.getByText('您确定要删除选中的2种商品吗?').waitFor()
  await button(page, '确定').tap()
  await expect(page.locator('.cart-item')).toHaveCount(3)
})

test('a cart requires a sign-in, says so if it fails to load, and links to the shop if it is empty', async ({
  page,
  journey,
}) => {
  await page.goto(CART)
  await expect(page.getByText('请先登录')).toBeVisible()
  await button(page, '去登录').tap()
  await expect(page).toHaveURL(/login/)

  await journey.signIn('13800001002')
  await journey.fault({ path: '/shopCard/queryProductShopList', kind: 'failed' })
  await page.goto(CART)
  await page.reload()
  await button(page, '重新加载').tap()
  await expect(page.getByText('没有任何商品哦~')).toBeVisible()
  await button(page, '去逛逛').tap()
  await expect(page).toHaveURL(/shop\/main/)
})
