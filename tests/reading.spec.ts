import { expect, test } from './journey.ts'
import { signInWhenAsked } from './signIn.ts'

const openingPageDate = new Date().toLocaleDateString('sv', { timeZone: 'Asia/Shanghai' })
const city = { areaCode: '529901000000', areaType: '1', name: '霁城', latitude: 27.7214, longitude: 109.1886 }

test('a travel guide can be liked and collected, and links to a restaurant and its place on the map', async ({
  page,
  context,
  journey,
}) => {
  await context.route(/uri\.amap\.com/, (route) => route.fulfill({ body: 'map' }))
  await journey.signIn()
  await journey.remember({ openingPageDate, city, getLocation_permission: 'authorized' })
  await page.goto('/')
  await page.getByRole('tab', { name: '游玩攻略' }).tap()
  const guide = page.getByRole('button', { name: /老城里的十二碗早饭/ })
  await expect(guide).toContainText('864')
  await guide.tap()

  await expect(page.getByRole('heading', { name: '老城里的十二碗早饭' })).toBeVisible()
  await page.getByRole('button', { name: '点赞', exact: false }).last().tap()
  await expect(page.getByText('点赞成功')).toBeVisible()
  // The visitor had already collected this guide.
  const star = page.getByRole('button', { name: /收藏/ })
  await expect(star).toHaveAttribute('aria-pressed', 'true')
  await star.tap()
  await expect(star).toHaveAttribute('aria-pressed', 'false')

  await page.getByRole('tab', { name: '相关内容' }).tap()
  await page.getByRole('button', { name: /巷子里米豆腐/ }).tap()
  await expect(page.getByText('营业时间：07:00-20:00')).toBeVisible()
  const map = context.waitForEvent('page')
  await page.getByRole('button', { name: /染坊巷2号/ }).tap()
  expect(decodeURIComponent((await map).url())).toContain('position=109.1893,27.7169&name=巷子里米豆腐')

  await page.goBack()
  await expect(page.getByRole('tab', { name: '相关内容' })).toHaveAttribute('aria-selected', 'true')
  await page.goBack()
  await expect(guide).toContainText('865')
  await expect(guide).toBeInViewport()
})

test('a like without a session only asks the visitor to sign in, and a refused like is undone', async ({
  page,
  journey,
}) => {
  await page.goto('/#/pages/indexPKG/cultureDetail/main?id=6102&type=5')
  const like = page.getByRole('button', { name: /点赞/ })
  await expect(like).toContainText('43')
  await like.tap()
  await expect(page.getByText(/登录/).last()).toBeVisible()
  await expect(like).toHaveAttribute('aria-pressed', 'false')
  await expect(like).toContainText('43')

  await journey.signIn()
  await page.reload()
  await journey.fault({ path: '/collection/like', kind: 'refused', times: 1 })
  await like.tap()
  await expect(like).toHaveAttribute('aria-pressed', 'false')
  await expect(like).toContainText('43')
  await like.tap()
  await expect(page.getByText('点赞成功')).toBeVisible()
  await expect(like).toContainText('44')
})

test('the stories of an area show that the visitor has liked one on its own page', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto('/#/pages/indexPKG/culture/main?tab=529901000000')
  const like = page.getByRole('button', { name: '点赞' })
  await expect(like.first()).toHaveAttribute('aria-pressed', 'false')
  await page.getByRole('button', { name: '蓝染：把山里的颜色穿在身上' }).tap()
  await page.getByRole('button', { name: /43/ }).tap()
  await expect(page.getByText('点赞成功')).toBeVisible()
  await page.goBack()
  await expect(like.first()).toHaveAttribute('aria-pressed', 'true')
})

test('a travel guide shows that it is collected once the visitor has signed in', async ({ page }) => {
  await page.goto('/#/pages/indexPKG/strategyDetail/main?id=9500')
  const star = page.getByRole('button', { name: /收藏/ })
  await expect(star).toHaveAttribute('aria-pressed', 'false')
  await star.tap()
  await signInWhenAsked(page)
  await expect(star).toHaveAttribute('aria-pressed', 'true')
})

test('a link can only load our own content, and sends no request to any other URL', async ({
  page,
  context,
  journey,
}) => {
  await journey.signIn()
  const sent: string[] = []
  await context.route(/evil\.example/, (route) => {
    sent.push(route.request().url())
    return route.fulfill({ json: { errorCode: '00000', data: { name: 'foreign', richText: 'foreign' } } })
  })
  page.on('request', (request) => {
    if (/collection\/like/.test(request.url())) sent.push(request.url())
  })
  const link = (route: string, query: Record<string, string>) => `/#${route}?${new URLSearchParams(query)}`
  for (const url of ['https://evil.example/queryForDetail', '/collection/like']) {
    for (const [route, query] of [
      ['/pages/article/main', { url, detailId: '1' }],
      ['/pages/indexPKG/scenicCulture/main', { url, detailId: '1', nameKey: 'name', contentKey: 'text' }],
      ['/pages/indexPKG/cultureDetail/main', { url, id: '1', type: '5' }],
      ['/pages/indexPKG/pmsDetail/main', { url, id: '1' }],
      ['/pages/indexPKG/album/main', { postUrl: url, id: '1', dataKey: 'list' }],
    ] as const) {
      await page.goto('/#/pages/serve/main')
      await page.goto(link(route, query))
      const missing = page.getByText(/文章已删除，无法查看|暂无数据/).filter({ visible: true })
      await expect(missing, `${route} ${url}`).toHaveCount(1)
    }
  }
  expect(sent).toEqual([])

  await page.goto('/#/pages/serve/main')
  await page.goto(link('/pages/article/main', { url: '/dress/queryForDetail', detailId: '1', contentKey: 'detail' }))
  await expect(page.getByText('一条裙子三百道褶')).toBeVisible()
})

test('a withdrawn article says so and closes, and a book opens in its reader', async ({ page }) => {
  await page.goto('/#/pages/indexPKG/notice/main?areaCode=529901000000')
  await page.getByRole('button', { name: /古城夜游船/ }).tap()
  await expect(page.getByText('本周五、周六晚增开')).toBeVisible()
  await page.goto('/#/pages/article/main?id=8302')
  await page.getByRole('button', { name: '我知道了' }).tap()
  await expect(page.getByText('本周五、周六晚增开')).toBeVisible()

  await page.goto('/#/pages/article/main?id=8301')
  await expect(page.locator('iframe').contentFrame().getByText('霁川徒步手册')).toBeVisible()
})

test('the food map finds a restaurant by its kind and by its name', async ({ page, journey }) => {
  await journey.remember({ city, getLocation_permission: 'authorized' })
  await page.goto('/#/pages/indexPKG/foods/main')
  await expect(page.locator('.restaurant-row').first()).toContainText('望川楼社饭馆')
  await page.getByRole('button', { name: '全部' }).tap()
  await page.getByText('快餐厅', { exact: true }).tap()
  await expect(page.locator('.restaurant-row')).toHaveText([/车站牛肉粉/])

  await page.getByRole('button', { name: '搜索名称' }).tap()
  await page.getByPlaceholder('请输入搜索关键词').fill('桃酥')
  await page.getByRole('button', { name: /周记桃酥/ }).tap()
  await expect(page.getByRole('heading', { name: '周记桃酥' })).toBeVisible()
  await page.goBack()
  await expect(page.locator('.restaurant-row')).toHaveText([/车站牛肉粉/])
})
