import { expect, test } from './journey.ts'

const HOME = '/#/pages/shop/main'
const GOODS = /shopDetail\/main\?.*id=3/

test.beforeEach(({ journey }) => journey.remember({ city: { areaCode: '529901000000', name: '霁城' } }))

test('the shop keeps its place while goods and categories are looked at, and begins anew with another area', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  await page.goto(HOME)
  await expect(page.getByRole('button', { name: '购物车' })).toContainText('5')
  await page.getByRole('tab', { name: '去玩去体验' }).tap()
  const goods = page.locator('.label-goods .card-grid li')
  await expect(goods.first()).toContainText('夜游船票')
  // The first tap on an order turns it round: the cheapest first.
  await page.getByRole('button', { name: '价格排序' }).tap()
  await expect(goods.first()).toContainText('环湖观光巴士')
  await goods.last().scrollIntoViewIfNeeded()
  await expect(goods).toHaveCount(12)
  await goods.last().tap()
  await expect(page).toHaveURL(GOODS)
  await page.goBack()
  await expect(goods).toHaveCount(12)
  await expect(goods.last()).toBeInViewport()

  // That area has no labels yet.
  await page.getByRole('button', { name: /^霁城 \d/ }).tap()
  await page.getByRole('dialog').getByText('月汀').tap()
  await expect(page.getByText('暂无数据')).toBeVisible()
  await expect(page.getByRole('button', { name: '茶与山货' })).toBeInViewport()
})

test('a category shows its goods, and says so where it has none', async ({ page, journey }) => {
  await page.goto(HOME)
  await page.getByRole('button', { name: '非遗手作' }).tap()
  await expect(page.getByRole('tab', { name: '非遗手作' })).toHaveAttribute('aria-selected', 'true')
  const goods = page.locator('.goods-card')
  await expect(goods).toHaveCount(1)
  await expect(goods).toContainText('蓝染方巾')

  await journey.fault({ path: '/product/base/queryForPage', kind: 'failed' })
  await page.getByRole('tab', { name: '老手艺' }).tap()
  await page.getByRole('button', { name: '重新加载' }).tap()
  await expect(goods).toHaveCount(2)
  await page.getByRole('tab', { name: '文创' }).tap()
  await expect(page.getByText('暂无数据')).toBeVisible()
  await page.getByRole('tab', { name: '茶与山货' }).tap()
  await goods.filter({ hasText: '云隐山高山绿茶' }).tap()
  await expect(page).toHaveURL(GOODS)
})

test('goods and stores are found by name, and what led to them is remembered', async ({ page }) => {
  let searches = 0
  page.on('request', (request) => (searches += Number(request.url().endsWith('/product/base/queryForPage'))))
  await page.goto(HOME)
  await page.getByRole('button', { name: '搜索商品名称' }).tap()
  await expect(page.getByText('热搜榜')).toBeVisible()
  const box = page.getByPlaceholder('搜索商品名称').filter({ visible: true })
  await box.pressSequentially('茶礼盒', { delay: 30 })
  const found = page.locator('.shop-search .card-grid li')
  await expect(found).toHaveCount(1)
  expect(searches).toBe(1)
  await box.fill('茶')
  await page.getByRole('tab', { name: '店铺' }).tap()
  await page.getByRole('button', { name: /云隐茶农合作社/ }).tap()
  await expect(page).toHaveURL(/storeDetail\/main\?id=902$/)
  await page.goBack()
  await page.getByRole('button', { name: '清除' }).tap()
  await page.getByRole('button', { name: '茶', exact: true }).tap()
  await found.first().tap()
  await expect(page).toHaveURL(GOODS)
  await page.goBack()
  await box.fill('')
  await page.getByRole('button', { name: '清空历史搜索' }).tap()
  await expect(page.getByText('历史搜索')).toBeHidden()
  await expect(page.getByText('热搜榜')).toBeVisible()
})
