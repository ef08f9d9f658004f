/*
 * The test narrows the vendor's goods by search, category and filters, checks which card comes
 * first after each sort, and then follows one product through its share poster. The link read from
 * the poster image is opened like a scanned code, so the poster is checked by where it leads.
 */
import { expect, test } from './journey.ts'
import { readPoster } from './readPoster.ts'

test('the vendor’s goods can be filtered and sorted, and shared by a complete poster', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto('/#/pages/indexPKG/culture/marlix')
  await page.getByPlaceholder('搜索商品名称').fill('毛巾')
  await expect(page.getByRole('button', { name: /竹纤维毛巾/ })).toBeVisible()
  await expect(page.getByRole('button', { name: /月饼/ })).toBeHidden()
  await page.getByRole('button', { name: '商品分类' }).tap()

  const cards = page.getByRole('listitem')
  const tap = (name: string) => page.getByRole('button', { name, exact: true }).tap()
  await expect(cards.first()).toContainText('私汤')
  await tap('销量')
  await expect(cards.first()).toContainText('月汀湖')
  await tap('酒店精选')
  await tap('伴手礼')
  await expect(cards.first()).toContainText('乳胶枕')
  await tap('筛选')
  await tap('新品推荐')
  await tap('价格')
  // The filters add up: with the selected, gift and new goods combined, one card remains. The
  // pillow chosen from it is what the poster must lead to.
  await expect(cards).toHaveCount(1)

  await cards.filter({ hasText: '乳胶枕' }).getByRole('button', { name: '分享' }).tap()
  const poster = page.getByRole('img', { name: '商品海报' })
  await expect(poster).toBeVisible()
  const { width, height, link } = await readPoster(poster)
  expect([width, height]).toEqual([1200, 2166])
  await page.getByRole('button', { name: '下载图片' }).tap()
  await expect(page.getByText('图片已保存到手机相册')).toBeVisible()

  // Scanning the poster opens the goods.
  await page.goto(link!)
  await expect(page.getByRole('heading', { name: /乳胶枕/ })).toBeVisible()
})
