import type { Locator, Page } from '@playwright/test'
import type * as Nav from '@/kit/nav'
import { expect, loseVendor, openElsewhere, test } from './journey.ts'
import { pick, price, submit } from './orderForm.ts'
import { readPoster } from './readPoster.ts'
import { signInWhenAsked } from './signIn.ts'

/** What a distributor promotes, and what others buy through their codes. */

const GOODS = '/#/pages/distributor/distributorGoods'
const BUYER = '13800001003'

/** Returns the link in the QR code on the screen, as a scanner reads it. */
const scanned = async (page: Page) => (await readPoster(page.getByRole('img', { name: '二维码' }))).link!

async function pay(page: Page) {
  await page.getByRole('button', { name: '确认跳转' }).tap()
  await page.getByRole('button', { name: /立即支付/ }).tap()
  await page.getByRole('button', { name: '确认支付' }).tap()
  await expect(page.getByText('支付成功').first()).toBeVisible()
}

test('a ticket bought by a distributor’s code adds to their earnings, and the buyer to their fans', async ({
  page,
  context,
  journey,
}) => {
  await journey.signIn()
  await page.goto('/#/pages/distributor/achievement?type=ticket')
  await expect(page.getByText('12笔订单')).toBeVisible()
  await page.getByRole('button', { name: '我的分销' }).tap()
  await page.getByRole('button', { name: '商品推广' }).tap()
  await page.getByRole('button', { name: '奖励优先' }).tap()
  await page.getByPlaceholder('搜索').fill('云隐山成人票')
  await page.getByPlaceholder('搜索').press('Enter')
  await expect(page.locator('.promotion-card')).toHaveCount(1)
  const yuan = async (text: Locator) => Number(/[¥￥]\s*([\d.]+)/.exec(await text.innerText())![1])
  const rate = (await yuan(page.getByText('推广奖励'))) / (await yuan(page.locator('.promotion-card em')))
  await page.getByRole('button', { name: '当面扫码' }).tap()
  await expect(page.getByRole('dialog')).toContainText('云隐山成人票')

  const buyer = await openElsewhere(context, await scanned(page))
  await expect(buyer.getByText('云隐山成人票').first()).toBeVisible()
  await buyer
    .getByRole('button', { name: /预订|购买/ })
    .last()
    .tap()
  await signInWhenAsked(buyer, BUYER)
  await pick(buyer, '+ 选择出行人', '石清和')
  // On the day before a day off, the ticket costs more and earns more.
  const reward = Math.round((await yuan(price(buyer).filter({ visible: true }))) * rate * 100) / 100
  await submit(buyer).tap()
  await pay(buyer)

  // This "back" only closes the code: the browser is still on the page.
  await page.goBack()
  await expect(page).toHaveURL(/distributorGoods/)
  await expect(page.getByRole('heading', { name: '商品推广' })).toBeVisible()
  for (const title of ['分销中心', '我的业绩']) {
    await page.goBack()
    await expect(page.getByRole('heading', { name: title })).toBeVisible()
  }
  await expect(page.getByText('13笔订单')).toBeVisible()
  await expect(page.getByText(`收益：¥${reward}`, { exact: true })).toBeVisible()

  // The buyer is now one of the distributor's fans.
  await page.goto('/#/pages/distributor/myFans')
  await page.getByRole('tab', { name: '门票' }).tap()
  await page
    .getByRole('button', { name: new RegExp(`\\b1 ${reward}$`) })
    .first()
    .tap()
  await expect(page.getByRole('dialog').getByText(`¥${reward}我的收益`)).toBeVisible()
})

test('the code for a hotel always belongs to the one named beside it, and its rooms also earn a reward', async ({
  page,
  context,
  journey,
}) => {
  await journey.signIn()
  await page.goto('/#/pages/distributor/roomExtension')
  const choose = async (name: string) => {
    await page.getByText('选择分销酒店').tap()
    await page.getByPlaceholder('搜索酒店名称').fill(name)
    await page.getByRole('button', { name }).tap()
  }
  await expect(page.getByText('8%按比例-实际离店总房费')).toBeVisible()
  await journey.fault({ path: '/api/distribution/findCmsRule', kind: 'slow' })
  await choose('府前里')
  await choose('望川')
  const rule = page.getByText('30元定额（按每间夜）')
  await expect(rule).toBeVisible()
  await page.evaluate(() => (window as unknown as { nav: typeof Nav }).nav.open('/pages/distributor/distributorRule'))
  await expect(rule).toBeHidden()
  const loaded = page.waitForResponse((response) => response.request().postData()?.includes('findCmsRule') === true)
  await page.goBack()
  await loaded
  await expect(rule).toBeVisible()
  const link = await scanned(page)
  expect(link).toContain('hotelDetailQRCode?code=VH2002&distributorId=901001&distributorOpenId=')

  const buyer = await openElsewhere(context, link, BUYER)
  await buyer.getByRole('article').getByRole('heading').first().tap()
  await buyer.getByRole('button', { name: '预订' }).first().tap()
  // Until the price is known, a tap on the button only shows a message.
  await expect(buyer.locator('.bottom-bar .due b')).toBeVisible()
  await buyer.getByRole('button', { name: '提交订单' }).tap()
  await buyer.getByRole('dialog').filter({ hasText: '分钟内完成支付' }).getByRole('button', { name: '确定' }).tap()
  await pay(buyer)
  await page.goto('/#/pages/distributor/achievement')
  await expect(page.getByText('15笔订单')).toBeVisible()
})

for (const { tab, name, business, count, order } of [
  {
    tab: '组合',
    name: '鹿溪漂流一日',
    business: 'combination',
    count: 4,
    order: async (buyer: Page) => {
      // In the evening there may be no time left for today.
      await buyer.getByRole('radio', { name: '明天' }).tap()
      await pick(buyer, '选择联系人', '石清和')
      await submit(buyer).tap()
    },
  },
  {
    tab: '商品',
    name: '私汤',
    business: 'shop',
    count: 7,
    order: async (buyer: Page) => {
      await buyer.getByRole('button', { name: '立即购买' }).tap()
      await buyer.getByRole('dialog').getByRole('button', { name: '确定' }).tap()
      await buyer.getByRole('button', { name: '提交订单' }).tap()
    },
  },
]) {
  test(`a purchase by a code under ${tab} earns a reward`, async ({ page, context, journey }) => {
    await journey.signIn()
    await page.goto(GOODS)
    await page.getByRole('button', { name: tab, exact: true }).tap()
    await page.getByPlaceholder('搜索').fill(name)
    await page.getByPlaceholder('搜索').press('Enter')
    await expect(page.locator('.promotion-card')).toHaveCount(1)
    await page.getByRole('button', { name: '当面扫码' }).tap()

    const buyer = await openElsewhere(context, await scanned(page), BUYER)
    await order(buyer)
    await pay(buyer)
    await page.goto(`/#/pages/distributor/achievement?type=${business}`)
    await expect(page.getByText(new RegExp(`^${count}笔订单`))).toBeVisible()
  })
}

test('a code is only shown once the distributor has loaded, and sorting the goods also searches', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  const sendDistributor = await loseVendor(page, '/api/distribution/myDistributionCenter')
  await page.goto(GOODS)
  const cards = page.locator('.promotion-card')
  await expect(cards).toHaveCount(10)
  await page.getByPlaceholder('搜索').fill('古镇')
  for (const order of ['销量优先', '最新上线']) {
    await page.getByRole('button', { name: order }).tap()
    await expect(cards.filter({ hasText: '古镇' }).first()).toBeVisible()
    await expect(cards.filter({ hasNotText: '古镇' })).toHaveCount(0)
  }
  await page.getByRole('button', { name: '当面扫码' }).first().tap()
  await page.getByRole('dialog').getByRole('button', { name: '重新加载' }).tap()
  await sendDistributor()
  expect(await scanned(page)).toContain('&distributorId=901001&')
})
