import type { Page } from '@playwright/test'
import { expect, test } from './journey.ts'
import { signInWhenAsked } from './signIn.ts'

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })
const RECORDS = '/#/pages/luckyWheel/marlix/prize-record?code=wheel'

test('who has won goods says once where they are sent to', async ({ page, journey }) => {
  await page.goto(RECORDS)
  await expect(button(page, '查看详情')).toHaveCount(0)
  await signInWhenAsked(page)
  // The second record has no address at all, where others have an empty one.
  await button(page, '查看详情').nth(1).tap()
  await button(page, /实物配送地址/).tap()
  await button(page, /望平街道/).tap()
  await button(page, '取消').tap()
  await button(page, /实物配送地址/).tap()
  await button(page, /望平街道/).tap()
  await journey.fault({ path: '/game/savePrizeAddress', kind: 'lost' })
  await button(page, '提交').tap()
  await expect(page.getByText('提交成功')).toBeVisible()

  const address = page.getByText('四川省成都市锦江区望平街道滨河路77号')
  for (const reload of [false, true]) {
    if (reload) await page.reload()
    await expect(address).toBeVisible()
    await expect(button(page, /收货信息|提交/)).toHaveCount(0)
  }
  await page.goBack()
  await button(page, '查看详情').nth(1).tap()
  await expect(address).toBeVisible()
})
