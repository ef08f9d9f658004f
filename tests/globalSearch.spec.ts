import { expect, test } from './journey.ts'

test('a search finds all kinds of content, and keeps terms whose results were opened', async ({ page, journey }) => {
  await journey.remember({
    city: { areaCode: '529902000000', name: '云隐' },
    historySearch: ['温泉', '茶'],
    getLocation_permission: 'authorized',
  })
  let searches = 0
  page.on('request', (request) => (searches += Number(request.url().endsWith('/search/searchAll'))))
  await page.goto('/#/pages/indexPKG/globalSearch/main')

  const box = page.getByRole('searchbox')
  await box.pressSequentially('博物馆', { delay: 40 })
  const museum = page.getByRole('button', { name: '霁川博物馆 场馆/霁城区' })
  await expect(museum).toBeVisible()
  expect(searches).toBe(1)

  await page.getByRole('button', { name: '清除' }).tap()
  await expect(page.getByText('热门搜索')).toBeVisible()
  await page.getByRole('button', { name: '温泉', exact: true }).tap()
  await page.getByRole('button', { name: /^暖水谷温泉 松泉县/ }).tap()
  await expect(page).toHaveURL(/#\/pages\/scenic\/main\?id=1009$/)

  await page.goBack()
  await box.fill('没有这样的地方')
  await expect(page.getByText('未能搜索出结果')).toBeVisible()
  await box.fill('')
  // Only a result for "温泉" was opened, so no other term was added.
  expect(await page.evaluate(() => localStorage.historySearch)).toBe('["温泉","茶"]')
  await page.getByRole('button', { name: '清空历史搜索' }).tap()
  await expect(page.getByText('历史搜索')).toBeHidden()
})

test('a search that fails offers a retry', async ({ page, journey }) => {
  await journey.fault({ path: '/search/searchAll', kind: 'failed' })
  await page.goto('/#/pages/indexPKG/globalSearch/main')
  await page.getByRole('searchbox').fill('云隐山')
  await page.getByRole('button', { name: '重新加载' }).tap()
  await expect(page.getByRole('button', { name: /^云隐山 云隐县/ })).toBeVisible()
})
