import type { Page } from '@playwright/test'
import type * as Nav from '@/kit/nav'
import { expect, test } from './journey.ts'
import { signInHere } from './signIn.ts'

/** The wheel is a separate web page. */
const wheelOf = (page: Page) => {
  const frame = page.frameLocator('iframe')
  return {
    text: (text: string | RegExp) => frame.getByText(text),
    button: (name: string | RegExp) => frame.getByRole('button', { name, exact: true }),
  }
}

const openPage = (page: Page, url: string) =>
  page.evaluate((url) => void (window as unknown as { nav: typeof Nav }).nav.open(url), url)

test('a visitor wins a coupon on the wheel, and finds it in their list', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto('/#/pages/luckyWheel/main')
  const card = page.getByRole('article').filter({ hasText: '金秋登高' })
  await expect(page.getByRole('article').filter({ hasText: '未开始' }).getByRole('button')).toBeDisabled()
  await card.getByRole('button', { name: '进入活动' }).tap()

  const { text, button } = wheelOf(page)
  await expect(text('您还有 3 次')).toBeVisible()
  await button('抽奖').dblclick()
  // Another page covers the wheel while it turns.
  await openPage(page, '/pages/couponPKG/myCpList/main')
  await text('中奖啦').waitFor({ state: 'attached' })
  await page.goBack()
  await button('开心收下').tap()
  await expect(text('您还有 2 次')).toBeVisible()

  await button(/观光车券 兑换/).tap()
  await button('立即兑换').tap()
  await button('查看').tap()
  await expect(page).toHaveURL(/memberCard\/discountList/)
  await page.getByText('去核销').last().scrollIntoViewIfNeeded()
  await page.mouse.wheel(0, 3000)
  await expect(page.getByText('夜游观光车券')).toBeVisible()
  await page.goBack()
  await expect(button('查看')).toBeVisible()
})

test('a lost response costs no prize, and a visitor who signs in again can play on', async ({ page, journey }) => {
  await journey.signIn('13800001002')
  await page.goto('/#/pages/luckyWheel/play?id=3701')
  const { text, button } = wheelOf(page)
  await journey.fault({ path: '/luckyDraw/doExecDraw', kind: 'lost' })
  await button('抽奖').tap()
  await expect(text('中奖啦')).toBeVisible()
  await button('开心收下').tap()

  await expect(text('您还有 2 次')).toBeVisible()
  await page.request.post('/api/sandbox/expire')
  await button('抽奖').tap()
  await expect(page).toHaveURL(/login\/main/)
  await signInHere(page, '13800001002')
  await expect(page).toHaveURL(/luckyWheel\/play\?id=3701/)
  await expect(text('您还有 2 次')).toBeVisible()
})

test('a visitor is asked to sign in only once, and no link can sign them in as someone else', async ({ page }) => {
  const { token } = (await (await page.request.post('/api/sandbox/signIn')).json()).data
  await page.goto(`/#/pages/luckyWheel/detail?id=3702&shopToken=${token}`)
  await expect(page.getByRole('dialog').filter({ hasText: '请先登录' })).toBeVisible()
  expect(await page.evaluate(() => Object.values(localStorage).join())).not.toContain(token)

  for (const path of ['main', 'play?id=3701']) {
    await page.goto(`/#/pages/luckyWheel/${path}`)
    await expect(page).toHaveURL(/login\/main/)
    await page.getByRole('button', { name: '返回' }).tap()
    await expect(page).not.toHaveURL(/login|luckyWheel\/(main|play)/)
  }
})
