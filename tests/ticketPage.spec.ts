import type { Page } from '@playwright/test'
import { expect, loseVendor, test } from './journey.ts'

const pages = '/#/pages/scenicPKG/marlixTicket'
const ticket = (page: Page, name: string) => expect(page.getByRole('heading', { name, exact: true })).toBeVisible()
const query = (page: Page) => new URLSearchParams(page.url().split('?')[1])

test('a purchase through a shared link or a scanned code names the distributor', async ({ page, journey }) => {
  await journey.signIn()
  await page.addInitScript(() => {
    Object.assign(navigator, { share: async ({ url }: ShareData) => Object.assign(window, { shared: url }) })
  })
  await page.goto(`${pages}/info?productCode=YYS-R`)
  await page.getByRole('button', { name: '分享', exact: true }).tap()
  await page.getByRole('button', { name: '海报分享' }).tap()
  const code = page.getByRole('dialog').getByRole('img', { name: '云隐山门票＋索道往返联票' })
  const scene = /code\/(\w+)\.svg/.exec((await code.getAttribute('src'))!)![1]
  await code.tap()
  await expect(code).toBeHidden()

  await page.getByRole('button', { name: '分享', exact: true }).tap()
  await page.getByRole('button', { name: '链接分享' }).tap()
  await page.waitForFunction(() => 'shared' in window)
  const shared = await page.evaluate(() => (window as unknown as { shared: string }).shared)

  for (const link of [shared, `${pages}/info?scene=${scene}`]) {
    // The link is opened from outside the app.
    await page.goto('/favicon.svg')
    await page.goto(link)
    await ticket(page, '云隐山门票＋索道往返联票')
    await page.getByRole('button', { name: '立即预订' }).tap()
    await page.waitForURL(/ticketOrder/)
    expect(Object.fromEntries(query(page))).toMatchObject({
      productCode: 'YYS-R',
      distributorId: '901001',
      distributorOpenId: 'oVelmora1001',
      shareOpenid: 'oVelmora1001',
    })
  }
})

test('the page of a ticket works on a weak signal', async ({ page }) => {
  const sendTicket = await loseVendor(page, '/api/hotel/queryTicketDetail.json')
  let sendReviews = () => {}
  const late = new Promise<void>((resolve) => (sendReviews = resolve))
  await page.route('**/marlix/post', async (route) => {
    if (route.request().postData()?.includes('queryCommentPage')) await late
    await route.fallback()
  })
  await page.goto(`${pages}/info?productCode=YYS-L`)
  // Tickets that failed to load aren't shown as sold out.
  await expect(page.getByText('已售罄')).toBeHidden()
  await page.getByRole('button', { name: '重新加载' }).tap()
  await sendTicket()
  await ticket(page, '云隐山日出徒步两日游')
  // Reviews that are still loading aren't shown as missing.
  await page.getByRole('tab', { name: '产品评价' }).tap()
  await expect(page.getByRole('status').filter({ hasText: '加载中' })).toBeVisible()
  sendReviews()
  await page.getByRole('tab', { name: '行程推荐' }).tap()
  await page.getByRole('button', { name: 'Day2' }).tap()
  await expect(page.getByRole('heading', { name: '凌晨出发' })).toBeInViewport()

  await page.getByRole('tab', { name: '产品评价' }).tap()
  await page.getByRole('button', { name: '查看全部评价' }).tap()
  await expect(page.getByRole('heading', { name: '全部评价' }).last()).toBeVisible()
})

test('a late response to an earlier search never replaces the current results', async ({ page, journey }) => {
  const rows = page.locator('.card-rows strong, .card-rows .name')
  await page.goto(`${pages}/ticketList`)
  await expect(rows.first()).toHaveText('云隐山成人票')
  await journey.fault({ path: '/api/hotel/listProducts', kind: 'slow' })
  const late = page.waitForResponse((response) => Boolean(response.request().postData()?.includes('漂流')))
  await page.getByPlaceholder('搜索').fill('漂流')
  await page.waitForTimeout(400)
  await page.getByPlaceholder('搜索').fill('竹海')
  await expect(rows.first()).toHaveText('篁坪竹海成人票')
  await late
  await expect(rows.first()).toHaveText('篁坪竹海成人票')

  await journey.fault({ path: '/api/member/queryCommentPage', kind: 'slow' })
  const lateReviews = page.waitForResponse((response) =>
    Boolean(response.request().postData()?.includes('queryCommentPage')),
  )
  await page.goto(`${pages}/evaluate?goodsId=G1001A&showFilter=T`)
  await page.getByRole('tab', { name: '点评筛选' }).tap()
  await page.getByRole('button', { name: '周末票' }).tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(page.getByRole('heading', { name: '全部评价(14)' })).toBeVisible()
  await lateReviews
  await expect(page.getByRole('heading', { name: '全部评价(14)' })).toBeVisible()
})
