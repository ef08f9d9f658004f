import { expect, holdRequests, test } from './journey.ts'

const HOME = '/#/pages/shop/main'
const GOODS = /shopDetail\/main\?.*id=3/

test.beforeEach(({ journey }) => journey.remember({ city: { areaCode: '529901000000', name: '霁城' } }))

test('the shop keeps its place while goods are open, and starts at the top for another area', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  await journey.remember({
    city: { areaCode: '529907000000', name: '篁坪' },
    getLocation_permission: 'authorized',
  })
  await page.goto(HOME)
  await expect(page.getByRole('button', { name: '购物车' })).toContainText('5')
  await page.getByRole('tab', { name: '去玩去体验' }).tap()
  const goods = page.locator('.label-goods .card-grid li')
  await expect(goods.first()).toContainText('夜游船票')
  // The first tap on a sort order reverses it: the cheapest goods come first.
  await page.getByRole('button', { name: '价格排序' }).tap()
  await expect(goods.first()).toContainText('环湖观光巴士')
  await goods.last().scrollIntoViewIfNeeded()
  await expect(goods).toHaveCount(12)
  await goods.last().tap()
  await expect(page).toHaveURL(GOODS)
  await page.goBack()
  await expect(goods).toHaveCount(12)
  await expect(goods.last()).toBeInViewport()

  const release = await holdRequests(page, /queryForPageByAreaLabel/)
  await page.getByRole('tab', { name: '霁川好物' }).tap()
  // Below the head, which stays at the top.
  await expect.poll(async () => (await page.getByText('加载中...').boundingBox())?.y).toBeGreaterThan(120)
  release()
  await expect(goods.first()).toBeInViewport()

  // The new area has no labels yet.
  await page.getByRole('button', { name: /^篁坪 \d/ }).tap()
  const wheel = page.getByRole('dialog')
  await wheel.getByRole('button', { name: '月汀' }).tap({ position: { x: 150, y: 190 } })
  await wheel.getByRole('button', { name: '月汀' }).tap()
  await expect(page.getByText('暂无数据')).toBeVisible()
  await expect(page.getByRole('button', { name: '茶与山货' })).toBeInViewport()
})

test('a category shows its goods, and says so if it has none', async ({ page, journey }) => {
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

test('goods and stores are found by name, and successful searches are remembered', async ({ page }) => {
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

test('a store sorts the goods of its own categories, can be shared, and shows where it is', async ({
  page,
  journey,
}) => {
  // The menu retries the categories by itself.
  await journey.fault({ path: '/product/category/queryForList', kind: 'failed' })
  await page.addInitScript(() => {
    Object.assign(navigator, { share: async ({ url }: ShareData) => Object.assign(window, { shared: url }) })
  })
  await page.goto('/#/pages/shopPKG/storeDetail/main?q=' + encodeURIComponent('https://velmora.example/s?id=901'))
  await expect(page.getByText('共 10 件商品')).toBeVisible()
  const goods = page.locator('.card-grid li')
  await expect(goods).toHaveCount(10)
  await goods.last().scrollIntoViewIfNeeded()
  await page.getByRole('button', { name: '销量排序' }).tap()
  await page.getByText('价格从高到低').tap()
  // After sorting, the list starts at its first row again.
  await expect(goods.first()).toBeInViewport()

  await page.getByRole('button', { name: '全部分类' }).tap()
  await page.getByText('门票玩乐').tap()
  await expect(goods).toHaveCount(4)
  await page.getByText('门票', { exact: true }).tap()
  await expect(page.getByRole('button', { name: '门票玩乐/门票' })).toBeVisible()
  await page.getByRole('button', { name: '价格从高到低' }).tap()
  await page.getByText('价格从低到高').tap()
  await expect(goods.first()).toContainText('望川楼灯光秀')

  // The store was opened by a scanned link, but the shared link has to open it as well.
  await page.getByRole('button', { name: '分享' }).tap()
  const shared = await page.waitForFunction(() => (window as { shared?: string }).shared)
  expect(await shared.jsonValue()).toContain('/pages/shopPKG/storeDetail/main?id=901')

  await page.getByRole('button', { name: /霁川好物馆/ }).tap()
  await expect(page.getByText('0850-5577901')).toBeVisible()
  await expect(page.getByText('霁川市霁城区府前街道望川路26号')).toBeVisible()
})

test('a store that was disabled says so and closes, and one that fails to load offers a retry', async ({
  page,
  journey,
}) => {
  await page.goto('/#/pages/shopPKG/shopSearch/main')
  await page.getByPlaceholder('搜索商品名称').fill('杂货铺')
  await page.getByRole('tab', { name: '店铺' }).tap()
  const found = page.getByRole('button', { name: /老渡口杂货铺/ })
  await journey.fault({ path: '/merchant/sub/selectOne', kind: 'failed' })
  await found.tap()
  await page.getByRole('button', { name: '重新加载' }).tap()
  await expect(page.getByText('该店铺已停用')).toBeVisible()
  await page.getByRole('button', { name: '我知道了' }).tap()
  await expect(found).toBeVisible()

  // One retry is enough for a store and its products.
  await journey.fault({ path: '/merchant/sub/selectOne', kind: 'failed' })
  await journey.fault({ path: '/product/base/queryForPage', kind: 'failed' })
  await page.goto('/#/pages/shopPKG/storeDetail/main?id=902')
  await page.getByRole('button', { name: '重新加载' }).tap()
  await expect(page.getByRole('button', { name: /云隐山高山绿茶/ })).toBeVisible()
})

test('tickets can be filtered by area, and the list of tour buses includes those of the vendor', async ({ page }) => {
  await page.goto('/#/pages/shopPKG/mp/main?cityCode=529902000000')
  const goods = page.locator('.page:not([style*="display: none"]) .card-grid li')
  await expect(goods).toHaveCount(1)
  await expect(goods).toContainText('小火车')
  await page.getByRole('button', { name: '选择州市' }).tap()
  await page.getByRole('dialog').getByRole('button', { name: '全部' }).tap()
  await expect(goods).toHaveCount(6)
  await page.getByPlaceholder('找哪里的门票，搜一搜').fill('大巴')
  await expect(goods).toHaveCount(2)

  await page.goto('/#/pages/shopPKG/tourBus/main')
  await goods.filter({ hasText: '骑行' }).tap()
  await expect(page).toHaveURL(/marlix\/detail\?id=84007/)
  await page.goBack()
  await goods.filter({ hasText: '环湖观光巴士' }).tap()
  await expect(page).toHaveURL(GOODS)

  await page.goto('/#/pages/shopPKG/integralProduct/main')
  await page.getByRole('tab', { name: '会员专享' }).tap()
  await page.getByPlaceholder('搜索想要的商品').fill('绿茶')
  await expect(goods).toHaveCount(1)
})
