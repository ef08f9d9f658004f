import type { Page } from '@playwright/test'
import { expect, test } from './journey.ts'
import { signInWhenAsked } from './signIn.ts'

const city = { areaCode: '529901000000', name: '霁城' }
const HOME = '/#/pages/ugcPKG/main/index'
const cardOf = (page: Page, name: string) => page.getByRole('article').filter({ hasText: name })

test('a visitor finds travel notes by area, kind and name, and likes one once signed in', async ({ page, journey }) => {
  await journey.remember({ city })
  await page.goto(HOME)
  const video = cardOf(page, '六点的江面，一条船都没有')
  const heart = video.getByRole('button', { name: '点赞' })
  await expect(heart).toHaveText('5210')
  await heart.tap()
  await signInWhenAsked(page)
  await journey.fault({ path: '/collection/like', kind: 'refused', message: '系统维护中' })
  await heart.tap()
  await expect(page.getByText('系统维护中')).toBeVisible()
  await expect(heart).toHaveText('5210')
  await heart.tap()
  await expect(heart).toHaveText('5211')

  await page.getByRole('tab', { name: '游玩攻略' }).tap()
  await expect(cardOf(page, '古城慢走一天')).toBeVisible()
  await expect(video).toBeHidden()
  const box = page.getByPlaceholder('搜索你想看的内容')
  await box.fill('没有这样的游记')
  await page.getByRole('button', { name: '搜索', exact: true }).tap()
  await expect(page.getByText('暂无数据')).toBeVisible()
  await page.getByRole('button', { name: '清除' }).tap()
  await expect(cardOf(page, '古城慢走一天')).toBeVisible()

  // Another area, for this page only.
  await page.getByRole('button', { name: '霁城' }).tap()
  await page.getByRole('button', { name: '云隐' }).tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(cardOf(page, '云海预报怎么看')).toBeVisible()
  expect(await page.evaluate(() => JSON.parse(localStorage.getItem('city')!).name)).toBe('霁城')
})

test('the visitor’s own notes show their review, and what they like elsewhere', async ({ page, journey }) => {
  await journey.signIn()
  await journey.remember({ city })
  await page.goto(HOME)
  await page.getByRole('button', { name: '我的', exact: true }).tap()
  await cardOf(page, '冬天的古城').getByRole('button', { name: '冬天的古城' }).first().tap()
  await expect(page.getByText('平台正在加急审核中')).toBeVisible()
  await page.getByRole('button', { name: '我知道了' }).tap()
  await cardOf(page, '古城民宿').getByRole('button', { name: '古城民宿' }).first().tap()
  await expect(page.getByText('内容中含有联系方式')).toBeVisible()
  await page.getByRole('button', { name: '我知道了' }).tap()

  const received = page.getByRole('button', { name: '获赞与收藏' })
  await expect(received).toContainText('2201')
  const own = cardOf(page, '汉服拍照路线')
  await own.scrollIntoViewIfNeeded()
  await own.getByRole('button', { name: '点赞' }).tap()
  await expect(received).toContainText('2202')
  await page.getByRole('tab', { name: '点赞' }).tap()
  await expect(own).toBeVisible()
  await expect(cardOf(page, '冬天的古城')).toBeHidden()
})
