import type { Page } from '@playwright/test'
import { expect, test } from './journey.ts'
import { signInWhenAsked } from './signIn.ts'

const CHAT = '/#/pages/ai-customer/chat/main'
const located = { getLocation_permission: 'authorized' }

async function ask(page: Page, question: string) {
  await page.getByPlaceholder('请输入您的问题').fill(question)
  await page.getByRole('button', { name: '发送' }).tap()
}
const messages = (page: Page) => page.getByRole('article')

test('a visitor signs in, asks a question, rates the reply and opens a link in it', async ({ page, journey }) => {
  await journey.remember(located)
  await page.goto(CHAT)
  await signInWhenAsked(page, '13800001002')
  await expect(page.getByText('您好，我是智能客服小霁')).toBeVisible()

  await page.getByRole('button', { name: '古城一日游怎么安排' }).tap()
  await expect(messages(page).last()).toContainText('祝您玩得开心！')
  await expect(messages(page).last().getByRole('heading')).toHaveText('古城一日游')

  await ask(page, '推荐酒店')
  const hotels = messages(page).last()
  await expect(hotels.getByRole('listitem')).toHaveCount(3)
  await hotels.getByRole('button', { name: '查看全文' }).tap()
  await page.getByRole('tab', { name: '相关推荐' }).tap()
  await expect(page.getByRole('listitem').filter({ visible: true })).toHaveCount(5)
  await page.getByRole('button', { name: '回复有用' }).tap()
  await expect(page.getByText('感谢您的反馈')).toBeVisible()
  await page.goBack()
  await expect(hotels.getByRole('button', { name: '查看全文' })).toBeVisible()
  await expect(hotels.getByRole('button', { name: '有用' })).toBeHidden()
  await hotels.getByRole('listitem').first().getByRole('button').tap()
  await expect(page).toHaveURL(/hotelPKG\/hotelDetail\/main\?code=VH2001/)
})

test('a visitor asks about an order in the chat, and goes on to a complaint', async ({ page, journey }) => {
  await journey.signIn()
  await journey.remember(located)
  await page.goto('/#/pages/scenicPKG/ai-customer/chat/main')
  await page.getByRole('button', { name: '查询订单' }).tap()
  const sheet = page.getByRole('dialog').filter({ hasText: '请选择要查询的订单' })
  await expect(sheet.getByRole('radio').first()).toContainText('商品名称')
  await sheet.getByRole('tab', { name: '酒店订单' }).tap()
  const stay = sheet.getByRole('radio').filter({ hasText: '酒店名称' }).first()
  await stay.tap()
  await sheet.getByRole('button', { name: '查询订单' }).tap()
  await expect(messages(page).nth(-2)).toContainText('入住日期')
  await page.getByRole('button', { name: '查看详情' }).tap()
  await expect(page.getByRole('heading', { name: '订单详情' })).toBeVisible()
  await expect(page.getByText('鹿鸣溪谷木屋').filter({ visible: true }).first()).toBeVisible()
  await page.goBack()
  await page.getByRole('button', { name: '投诉订单' }).tap()
  await expect(page).toHaveURL(/complaintTo\/main\?orderId=MR\d+&productName=.+&orderType=1&paidAmount=\d+/)
})

test('a message that fails leaves the rest of the conversation unchanged', async ({ page, journey }) => {
  await journey.signIn()
  // A visitor who was here a moment ago isn't greeted again.
  await journey.remember({ ...located, 'close-service-time': Date.now() })
  await page.goto(CHAT)
  await expect(messages(page)).toHaveCount(49)

  await ask(page, '山上有信号吗')
  await expect(messages(page).last()).toContainText('请求失败，请稍后再试')
  await expect(messages(page).nth(-2)).toContainText('建议您提前下载')
  await ask(page, '违禁品')
  await expect(page.getByText('您输入的内容含有敏感信息')).toBeVisible()
  await expect(messages(page).last()).toContainText('请求失败，请稍后再试')
  await ask(page, '景区几点关门')
  await expect(messages(page).last()).toContainText('云隐山的开放时间为 07:30 至 17:00')
})

test('a long greeting expands in place, as the service keeps no record of it', async ({ page, journey }) => {
  await journey.signIn('13800001002')
  await journey.remember(located)
  const greeting = Array.from({ length: 30 }, (_, line) => `<p>第${line + 1}条</p>`).join('')
  await page.route('**/rasa/config/queryForList', (route) =>
    route.fulfill({ json: { errorCode: '00000', data: [{ greeting, initializeMessage: 30 }] } }),
  )
  await page.goto(CHAT)
  const box = messages(page).first()
  const height = async () => (await box.boundingBox())!.height
  await expect(box.getByRole('button', { name: '查看全文' })).toBeVisible()
  const folded = await height()
  await box.getByRole('button', { name: '查看全文' }).tap()
  await expect(box.getByRole('button', { name: '查看全文' })).toBeHidden()
  expect(await height()).toBeGreaterThan(folded + 200)
})

test('older messages load when the conversation is pulled down, until there are no more', async ({ page, journey }) => {
  await journey.signIn()
  await journey.remember({ ...located, 'close-service-time': Date.now() })
  await page.goto(CHAT)
  await expect(messages(page)).toHaveCount(49)
  const touches = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
    touches.send('Input.dispatchTouchEvent', { type, touchPoints: y ? [{ x: 200, y }] : [] })
  async function pull() {
    await messages(page).first().scrollIntoViewIfNeeded()
    await page.locator('.conversation').evaluate((element) => element.scrollTo(0, 0))
    await touch('touchStart', 200)
    for (let y = 210; y < 420; y += 15) await touch('touchMove', y)
    await touch('touchEnd')
  }
  await pull()
  await expect(messages(page)).toHaveCount(99)
  await pull()
  await expect(messages(page)).toHaveCount(120)
  await pull()
  await expect(page.getByText('没有更多数据了')).toBeVisible()
})
