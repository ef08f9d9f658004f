import { expect, test } from './journey.ts'
import { signInWhenAsked } from './signIn.ts'

test('a tour guide is found by area and liked, and “back” keeps the place in the list', async ({ page, journey }) => {
  await journey.signIn()
  const asked: unknown[] = []
  page.on('request', (request) => {
    if (request.url().endsWith('/guide/queryForPage')) asked.push(request.postDataJSON())
  })
  await page.goto('/#/pages/servicePKG/guideMore/main?cityCode=529902000000')
  const title = page.getByRole('heading', { level: 1 })
  await expect(title).toHaveText('云隐')
  await expect(page.getByRole('button', { name: '人气值' })).toHaveCount(2)
  await expect(page.getByText('全部向导')).toBeHidden()

  await title.getByText('云隐').tap()
  await page.getByRole('button', { name: '全区' }).tap()
  await page.getByRole('button', { name: '确认' }).tap()
  await expect(title).toHaveText('全区')
  const last = page.getByRole('button', { name: '何远山' })
  await expect(page.getByRole('button', { name: '人气值' })).toHaveCount(9)
  await page.getByRole('status').scrollIntoViewIfNeeded()
  await expect(page.getByText('没有更多了')).toBeVisible()

  await last.tap()
  const heart = page.getByRole('button', { name: '人气值' }).filter({ visible: true })
  const before = Number((await heart.innerText()).replace(/\D/g, ''))
  await heart.tap()
  await expect(page.getByText('点赞成功')).toBeVisible()
  await expect(heart).toContainText(`人气值${before + 1}`)
  // This guide has no phone number.
  await expect(page.getByRole('button', { name: '拨打电话' })).toBeHidden()
  await page.getByRole('button', { name: '收藏' }).tap()
  await expect(page.getByText('收藏成功')).toBeVisible()

  asked.length = 0
  await page.goBack()
  await expect(last).toContainText(`人气值${before + 1}`)
  expect(asked).toEqual([{ pageNo: 1, pageSize: 18, cityCode: '', status: 1 }])
})

test('a guide is shown even if the age groups fail to load, and isn’t marked as collected after a refusal', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  await journey.fault({ path: '/getDataListByCode', kind: 'failed' })
  await journey.fault({ path: '/collection/collect', kind: 'refused', message: '系统维护中' })
  await page.goto('/#/pages/servicePKG/guideDetails/main?id=5201')
  await expect(page.getByRole('heading', { name: '石清和' })).toBeVisible()
  const star = page.getByRole('button', { name: '收藏' })
  await star.tap()
  await expect(page.getByText('系统维护中')).toBeVisible()
  await expect(star).toHaveAttribute('aria-pressed', 'false')
})

test('after a sign-in, a collected guide shows as collected', async ({ page, context, journey }) => {
  await journey.signIn()
  await page.goto('/#/pages/servicePKG/guideDetails/main?id=5201')
  const star = page.getByRole('button', { name: '收藏' })
  await star.tap()
  await expect(page.getByText('收藏成功')).toBeVisible()
  await context.request.post('/api/sandbox/expire')
  await page.reload()
  await expect(star).toHaveAttribute('aria-pressed', 'false')
  await star.tap()
  await signInWhenAsked(page)
  await expect(star).toHaveAttribute('aria-pressed', 'true')
})
