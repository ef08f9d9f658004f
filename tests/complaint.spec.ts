/*
 * Files complaints through the real form and checks both what the visitor sees and the body that
 * goes to `/complaint/create`. Faults are set just before the step they are meant for, and calls
 * to `/api/sandbox` change the back end behind the page's back, for instance to end the session.
 * The first two tests share `fill`, which leaves a phone number that is one digit short, so they
 * correct it before a complaint can go out. The last test answers the order list itself, to
 * control how many pages there are.
 */
import type { Page } from '@playwright/test'
import type { Complaint } from '@/pages/servicePKG/complaints'
import { expect, test } from './journey.ts'

/**
 * Expects an open form. The phone number has ten digits on purpose: the first test sends it to see
 * it refused, and both callers then replace it with one of eleven digits.
 */
async function fill(page: Page) {
  await page.getByText('事发地点').tap()
  await page.getByRole('dialog', { name: '选择位置' }).getByRole('button', { name: '霁城游客服务中心 霁城区' }).tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await page.getByLabel('投诉对象').fill('停车场收费员')
  await page.getByLabel('投诉原因').fill('多收了二十元')
  await page.getByLabel('联系人').fill('林疏桐')
  await page.getByLabel('联系电话').fill('1380000100')
}

test('a visitor files a complaint once, reads the reply and rates it', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto('/#/pages/servicePKG/complaintIndex/main')
  await page.getByRole('button', { name: '我要投诉' }).tap()
  const send = page.getByRole('button', { name: '提交' })
  await expect(send).toBeDisabled()
  // A place without a name is shown by its address.
  await page.getByText('事发地点').tap()
  await expect(page.getByRole('button', { name: '地图选点' })).toHaveAttribute('aria-pressed', 'true')
  // Confirming at once takes the place that the dialog starts with. `fill` opens the dialog again
  // afterwards and replaces it by a named place.
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(page.getByText('霁川市霁城区府前街道')).toBeVisible()
  await fill(page)
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '最多6张' }).tap()
  const picture = { mimeType: 'image/svg+xml', buffer: Buffer.from('<svg xmlns="http://www.w3.org/2000/svg"/>') }
  // The first picture is still uploading when the form is sent.
  await journey.fault({ path: 'upload-api/upload', kind: 'slow' })
  await (
    await chooser
  ).setFiles([
    { ...picture, name: 'a.svg' },
    { ...picture, name: 'b.svg' },
  ])
  await page.getByText('投诉订单').tap()
  await page.getByText('酒店订单').tap()
  const room = page.getByRole('radio').first()
  // Waiting for the hotel's text makes sure that the list has switched. Otherwise the tap could
  // choose an order of the tab that was shown before.
  await expect(room).toContainText('酒店名称')
  await room.tap()
  await page.getByRole('button', { name: '选择订单' }).tap()

  await send.tap()
  await expect(page.getByText('手机号码格式不正确')).toBeVisible()
  await page.getByLabel('联系电话').fill('13800001001')

  // Collected only from here on, after the attempt with the short phone number.
  const created: Complaint[] = []
  page.on('request', (request) => {
    if (request.url().endsWith('/complaint/create')) created.push(request.postDataJSON())
  })
  // The complaint arrives, but the response is lost.
  await journey.fault({ path: '/complaint/create', kind: 'lost' })
  // Two things could send the complaint twice here: the second click, and a retry after the lost
  // response. `created` must still hold one request at the end, and the complaint must appear in
  // the list although the page never got its answer.
  await send.dblclick()
  await expect(page.getByRole('heading', { name: '我的投诉' })).toBeVisible()
  const newest = page.getByRole('article').first()
  await expect(newest).toContainText('待处理')
  await expect(newest).toContainText('多收了二十元')
  expect(created).toHaveLength(1)
  // Both pictures are in the request, so sending has waited for the slow upload.
  expect(created[0]!.image).toHaveLength(2)
  // `otherInfo` is a JSON text inside the JSON body, so it has to be parsed a second time.
  expect(JSON.parse(created[0]!.otherInfo!)).toMatchObject({ dataType: 1, data: { orderType: 1 } })

  // The reply goes straight to the back end. The page has to show it when the complaint is opened,
  // and the new status once the visitor is back on the list.
  await page.request.post('/api/sandbox/complaint', { data: { visitorId: '1001', operateContent: '已退还多收的费用' } })
  await newest.tap()
  await expect(page.getByText('已退还多收的费用')).toBeVisible()
  await page.goBack()
  await expect(newest).toContainText('已处理')
  await newest.tap()
  await page.getByRole('button', { name: '评价' }).tap()
  // `nth` counts from 0, so this is the fourth choice, which is shown as 满意 afterwards. The exact
  // match there rules out longer texts such as 不满意.
  await page.getByRole('radio').nth(3).tap()
  await page.getByRole('button', { name: '确认' }).tap()
  await expect(page.getByText('我的评价')).toBeVisible()
  await expect(page.getByText('满意', { exact: true })).toBeVisible()
  await page.goBack()
  await expect(newest).toContainText('已评价')
  // "Back" skips the form.
  await page.goBack()
  await expect(page.getByRole('button', { name: '我要投诉' })).toBeVisible()
})

test('a complaint keeps what was typed after a refusal, an expired session and a reload', async ({ page, journey }) => {
  await journey.signIn()
  // The customer service opens the form like this for an order.
  await page.goto('/#/pages/servicePKG/complaintTo/main?orderId=77&productName=蜂蜜%2050%25&orderType=0&paidPrice=6800')
  // The name in the URL has to be decoded exactly once: `蜂蜜%2050%25` becomes `蜂蜜 50%`. Decoding
  // that again would fail at the lone percent sign.
  await expect(page.getByText('蜂蜜 50%')).toBeVisible()
  await fill(page)
  await page.getByLabel('联系电话').fill('13800001001')
  const send = page.getByRole('button', { name: '提交' })
  await journey.fault({ path: '/complaint/create', kind: 'refused', message: '系统维护中' })
  await send.tap()
  await expect(page.getByText('系统维护中')).toBeVisible()
  // Ends the session in the back end only. The page runs into it with the next attempt to send.
  await page.request.post('/api/sandbox/expire')
  await send.tap()
  await expect(page.getByText('请先登录')).toBeVisible()
  await page.getByRole('button', { name: '取消' }).tap()
  // Declining to sign in must leave the form as it was.
  await expect(page.getByLabel('投诉原因')).toHaveValue('多收了二十元')

  await journey.signIn()
  // The reload clears the page's memory, so the text and the place checked below can only come
  // from what was stored.
  await page.reload()
  await expect(page.getByText('已为您恢复上次未保存的内容')).toBeVisible()
  await expect(page.getByText('霁城游客服务中心')).toBeVisible()
  const sent = page.waitForRequest(/complaint\/create/)
  await send.tap()
  // `toEqual` allows no other fields. The values from the URL stay strings, `paidPrice` arrives as
  // `paidAmount`, and all of them have survived the reload.
  expect(JSON.parse((await sent).postDataJSON().otherInfo)).toEqual({
    dataType: 0,
    data: { orderId: '77', productName: '蜂蜜 50%', orderType: '0', paidAmount: '6800' },
  })
  await expect(page.getByRole('heading', { name: '我的投诉' })).toBeVisible()
})

test('a visitor who has used up the day’s complaints is told so, and can call', async ({ page, journey }) => {
  await journey.signIn('13800001003')
  await page.goto('/#/pages/servicePKG/complaint/main')
  await page.getByRole('button', { name: '电话投诉' }).tap()
  // An array makes `toHaveText` demand exactly these two buttons in this order. The role's name
  // matches as a part of the text, so one locator finds both.
  await expect(page.getByRole('button', { name: '联系电话：' })).toHaveText([/0850-5550000/, /0850-5550012/])
  await page.getByRole('button', { name: '取消' }).tap()
  await page.getByRole('button', { name: '在线投诉' }).tap()
  await page.getByRole('button', { name: '我要投诉' }).tap()
  // The refusal comes on the tap already, and the URL below shows that the form doesn't open.
  await expect(page.getByText('每天最多提交5次投诉，请明天再来')).toBeVisible()
  await expect(page).toHaveURL(/complaintIndex/)
})

test('the list of orders loads more on scrolling, and an order chosen in one tab isn’t chosen in the other', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  const asked: number[] = []
  // Many kinds of request share this endpoint, and `path` in the body tells them apart. Those
  // which aren't for the order list fall through to the sandbox. `queryParams` is JSON text within
  // JSON.
  await page.route(/marlix\/get/, async (route) => {
    const { path, queryParams } = route.request().postDataJSON()
    if (!path.includes('orderAggregation/orderList')) return route.fallback()
    const { channel, firstResult } = JSON.parse(queryParams)
    if (channel === 'ticket') asked.push(firstResult)
    const totalRows = channel === 'ticket' ? 45 : 1
    // A page has at most 20 orders. Of the 45 tickets, the request that starts at 40 gets min(20,
    // 45 - 40) = 5.
    const orderList = Array.from({ length: Math.min(20, totalRows - firstResult) }, (_, index) => ({
      channel,
      orderNo: `${channel}${firstResult + index}`,
      title: `第${firstResult + index + 1}单`,
      price: 9.9,
      orderStatus: 77,
    }))
    await route.fulfill({ json: { errorCode: '00000', data: { result: 1, retVal: { orderList, totalRows } } } })
  })
  await page.goto('/#/pages/servicePKG/complaintTo/main')
  await page.getByText('投诉订单').tap()
  const orders = page.getByRole('radio')
  // Each round waits for its count before it scrolls, so a page has arrived before the next is
  // asked for. The scroll at 45 must load nothing more.
  for (const shown of [20, 40, 45]) {
    await expect(orders).toHaveCount(shown)
    await orders.last().scrollIntoViewIfNeeded()
  }
  await expect(page.getByText('没有更多了')).toBeVisible()
  // Each page was asked for once, and none after the last.
  expect(asked).toEqual([0, 20, 40])

  const choose = page.getByRole('button', { name: '选择订单' })
  await expect(choose).toBeHidden()
  await orders.last().tap()
  await expect(choose).toBeVisible()
  await page.getByText('酒店订单').tap()
  // The count shows that the other tab's list has arrived. Only then does the hidden button prove
  // that the choice wasn't carried over.
  await expect(orders).toHaveCount(1)
  await expect(choose).toBeHidden()
})
