import { expect, test } from './journey.ts'
import { signInWhenAsked } from './signIn.ts'

const city = { areaCode: '529901000000', name: '霁城', text: '霁城', value: '529901000000' }

test('news can be filtered by area, and collected after signing in', async ({ page, journey }) => {
  await journey.remember({ city })
  const asked: object[] = []
  page.on('request', (request) => {
    if (request.url().endsWith('/dynamics/queryForPage')) asked.push(request.postDataJSON())
  })
  await page.goto('/#/pages/playToolsPKG/dynamic/main')
  const rows = page.locator('.placard li')
  await expect(rows).toHaveCount(9)
  await page.getByRole('status').scrollIntoViewIfNeeded()
  await expect(page.getByText('没有更多了')).toBeVisible()
  await expect(rows).toHaveCount(11)
  await page.getByRole('button', { name: '全部' }).tap()
  await expect(rows.first()).toContainText('云隐山今日有云海')
  const query = { status: 1, pageSize: 9 }
  expect(asked.slice(0, 3)).toEqual([
    { ...query, pageNo: 1, areaCode: city.areaCode },
    { ...query, pageNo: 2, areaCode: city.areaCode },
    { ...query, pageNo: 1, areaCode: '' },
  ])

  await rows.first().getByRole('button', { name: '云隐山今日有云海' }).tap()
  await expect(page.getByText('今晨能见度良好')).toBeVisible()
  const star = page.getByRole('button', { name: '收藏' })
  await star.tap()
  await signInWhenAsked(page)
  // This visitor had already collected this piece of news.
  await expect(star).toHaveAttribute('aria-pressed', 'true')
  await journey.fault({ path: '/collection/collect', kind: 'refused', message: '操作太频繁' })
  await star.tap()
  await expect(page.getByText('操作太频繁')).toBeVisible()
  await expect(star).toHaveAttribute('aria-pressed', 'true')
  await star.tap()
  await expect(star).toHaveAttribute('aria-pressed', 'false')
})

test('a visitor who comes by car finds room to park at the scenic area they choose', async ({ page, journey }) => {
  await page.goto('/#/pages/playToolsPKG/traffic/main?scenicId=1008')
  const lots = page.getByRole('button').filter({ hasText: '共有车位数' })
  await expect(lots).toHaveCount(2)
  await expect(lots.first()).toContainText('余位数12个')
  await expect(lots.last()).not.toContainText('余位数')

  // The car parks of the previous area must not be listed under the name of the new one.
  await journey.fault({ path: '/parking-lot/nearbyPark', kind: 'failed' })
  await page.getByRole('button', { name: '所属景区：霁川古城' }).tap()
  await page.getByRole('button', { name: '云隐山', exact: true }).tap()
  await page.getByRole('button', { name: '确认' }).tap()
  await expect(page.getByRole('button', { name: '所属景区：云隐山' })).toBeVisible()
  await expect(lots).toHaveCount(0)
  await page.getByRole('button', { name: '重新加载' }).tap()
  await lots.filter({ hasText: '北门停车场' }).tap()
  await expect(page.getByRole('heading', { name: '云隐山北门停车场' })).toBeVisible()
  await page.goBack()

  await page.getByRole('button', { name: '交通服务' }).dblclick()
  await expect(page).toHaveURL(/playToolsPKG\/trip\/main/)
  await page.goBack()
  await expect(lots).toHaveCount(3)
})

test('premium goods can be filtered by tabs, and an area’s highlights have pictures', async ({ page, journey }) => {
  await journey.remember({ city })
  await journey.fault({ path: '/premium-goods/queryForList', kind: 'failed' })
  await page.goto('/#/pages/playToolsPKG/enjoyService/main')
  await page.getByRole('button', { name: '重新加载' }).tap()
  const goods = page.locator('.card-rows li')
  await expect(goods).toHaveCount(8)
  await page.getByRole('tab', { name: '积分礼遇' }).tap()
  await expect(goods).toHaveText([/¥168.00\+50积分起/, /^积分兑换 手绘团扇\s*全国包邮\s*800积分\s*尊享服务$/])
  await page.getByRole('tab', { name: '即将上线' }).tap()
  await expect(page.getByText('暂无数据')).toBeVisible()

  await page.goto('/#/pages/playToolsPKG/seenList/main')
  await page.getByRole('button', { name: '蓝染巷' }).tap()
  await expect(page.getByRole('heading', { name: '蓝染巷' }).last()).toBeVisible()
  await page.getByRole('button', { name: '查看大图' }).tap()
  await expect(page.locator('.van-image-preview')).toContainText(/\d ?\/ ?4/)
})
