/*
 * These tests follow orders after they are placed: payment, parcel, refund, cancellation, blind
 * boxes and group buys. `place` opens a confirmation and hands over to `submit`, which ends at the
 * cashier with the order's id, and `pay` goes on from there to the order's page. Sandbox requests
 * play the vendor's part by changing an order on the server, so the page learns of it only through
 * a reload or its next request. Double taps and lost responses check that nothing happens twice.
 */
import type { Page } from '@playwright/test'
import { expect, test } from './journey.ts'

/** Orders of the vendor's shop, from the payment to the refund, and groups that buy together. */

const order = (page: Page, id: string) => page.goto(`/#/pages/shopPKG/marlix/order?orderId=${id}`)
const state = (page: Page) => page.getByRole('status').getByRole('heading')
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
/**
 * Finds the dialog by its text, so an answer can't land in another dialog that has a button of the
 * same name.
 */
const agree = (page: Page, question: string, answer: string) =>
  page.getByRole('dialog').filter({ hasText: question }).getByRole('button', { name: answer }).tap()

/** Orders the goods in `purchase`, and returns the order's id. */
async function place(page: Page, purchase: Record<string, string>): Promise<string> {
  await page.goto(`/#/pages/shopPKG/marlix/confirm?${new URLSearchParams({ num: '1', delivery: '1', ...purchase })}`)
  return submit(page)
}
async function submit(page: Page): Promise<string> {
  await button(page, '提交订单').tap()
  await agree(page, '跳转微信小程序说明', '确认跳转')
  await expect(page).toHaveURL(/pay\/marlix\?/)
  // The id is only in the address once the cashier has opened, hence the wait above. From
  // `orderNo=AB12&x=1` it takes AB12, as `\w` stops at the `&`.
  return /orderNo=(\w+)/.exec(page.url())![1]!
}
/**
 * Must start at the cashier, and ends on the page of the paid order.
 */
async function pay(page: Page) {
  await page.getByRole('button', { name: /立即支付/ }).tap()
  await agree(page, '微信支付', '确认支付')
  await button(page, '查看订单').tap()
}

test('a visitor pays for goods, follows their parcel, and returns them with a picture', async ({ page, journey }) => {
  await journey.signIn()
  const id = await place(page, { goodsId: '84006', price: '59' })
  await order(page, id)
  await expect(state(page)).toHaveText('待支付')
  // Less than a minute has passed since the order was placed, so the minutes must read 29.
  await expect(page.getByText(/请在 29:\d\d 内完成支付/)).toBeVisible()
  await button(page, '支付').tap()
  await agree(page, '跳转微信小程序说明', '确认跳转')
  await pay(page)
  await expect(state(page)).toHaveText('待发货')

  await page.request.post('/api/sandbox/vendorShopOrder', { data: { id, sent: true } })
  await page.reload()
  await page.getByRole('button', { name: '查看物流信息' }).tap()
  await expect(page.getByText('顺丰速运已收件')).toBeVisible()
  await button(page, '返回').last().tap()

  await button(page, '申请退款').tap()
  await button(page, '提交').tap()
  await expect(page.getByText('请选择退款原因')).toBeVisible()
  await page.getByRole('radio', { name: '其他原因' }).tap()
  await page.getByRole('textbox').fill('少了一条')
  // This description has four characters, one fewer than the minimum. The next one has seven.
  await button(page, '提交').tap()
  await expect(page.getByText('问题描述不能少于5个字')).toBeVisible()
  await page.getByRole('textbox').fill('三条里少了一条')
  // The file chooser opens during the tap, so waiting for it has to start before.
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '最多6张' }).tap()
  // A tiny picture made in memory, so the test needs no file on the disk.
  const buffer = Buffer.from('<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>')
  await (await chooser).setFiles([{ name: 'towels.svg', mimeType: 'image/svg+xml', buffer }])
  await journey.fault({ path: '/api/shop/oderRefund', kind: 'lost' })
  await button(page, '提交').dblclick()

  await expect(state(page)).toHaveText('退款进度：退款处理中')
  await button(page, '退款记录').tap()
  // The lost response and the double tap together must leave a single refund.
  await expect(page.getByText('退款描述：三条里少了一条')).toHaveCount(1)
  await expect(button(page, '图片1')).toBeVisible()
})

test('an order closed elsewhere can’t be paid, and an unpaid one can be cancelled', async ({ page, journey }) => {
  await journey.signIn()
  const id = await place(page, { goodsId: '84006', price: '59' })
  await order(page, id)
  await expect(state(page)).toHaveText('待支付')
  const change = (orderStatus: string) =>
    page.request.post('/api/sandbox/vendorShopOrder', { data: { id, orderStatus } })
  // The open page still offers the payment, and only finds out by the tap that the order is
  // closed.
  await change('0')
  await button(page, '支付').tap()
  await expect(state(page)).toHaveText('交易关闭')

  // Makes the order payable again. The page must be reloaded to show it.
  await change('1')
  await page.reload()
  await button(page, '取消订单').tap()
  await agree(page, '确认取消订单吗', '确认')
  await expect(state(page)).toHaveText('已取消')
  await expect(button(page, '支付')).toBeHidden()
})

test('a blind box is opened only once, even if the response is lost', async ({ page, journey }) => {
  await journey.signIn()
  const box = { goodsId: '85201', activityGoodsId: '9201', productType: 'blindBox', price: '49' }
  await place(page, box)
  await pay(page)
  await journey.fault({ path: '/api/shop/boxSplitOrder', kind: 'lost' })
  await button(page, '开盒').dblclick()
  // The content of a box is random as far as the test cares, so any name will do.
  await expect(page.getByText(/恭喜您购得\s*\S+/)).toBeVisible()
  await button(page, '收下了').tap()
  await expect(button(page, '开盒')).toBeHidden()
  await page.getByRole('button', { name: '详情' }).tap()
  await expect(button(page, '立即购买')).toBeVisible()
})

test('a group buy that one visitor starts is completed by another through its link', async ({ page, journey }) => {
  // An init script runs in every document before the page's own scripts, so the replaced share
  // function is still there after a reload.
  await page.addInitScript(() => {
    navigator.share = async ({ url }: ShareData) => void sessionStorage.setItem('shared', url!)
  })
  const sheet = page.getByRole('dialog').filter({ hasText: '选择规格' })
  const buy = async (count: string) => {
    await sheet.getByRole('spinbutton').fill(count)
    await sheet.getByRole('button', { name: '确定' }).tap()
    const id = await submit(page)
    await pay(page)
    return id
  }

  await journey.signIn()
  // The sale that was open before doesn't count for the group buy.
  await page.goto('/#/pages/shopPKG/marlix/detail?id=84006&productType=flash&flashTimeSlotRelitionId=70011')
  await expect(page.getByText('距活动结束')).toBeVisible()
  await page.goto('/#/pages/shopPKG/marlix/lumpDetail?id=9302')
  await page.getByRole('button', { name: '我要开团' }).tap()
  await expect(sheet).toContainText('¥149')
  // Eight of the ten pieces that the group needs. The dialog below therefore says that two are
  // missing, and the second visitor buys exactly those.
  const led = await buy('8')
  await expect(state(page)).toHaveText('待分享')
  await expect(button(page, '申请退款')).toBeHidden()
  await button(page, '邀请好友一起拼单').tap()
  await agree(page, '还差2份，邀请好友吧', '确定')
  await expect.poll(() => page.evaluate(() => sessionStorage.getItem('shared'))).toContain('lumpDetail')
  const link = (await page.evaluate(() => sessionStorage.getItem('shared')))!

  // The same tab goes on as another visitor, with the link that was read from the share before.
  await journey.signIn('13800001006')
  await page.goto(link)
  const invitation = page.getByRole('dialog').filter({ hasText: '参与山野来信的拼单' })
  await expect(invitation).toBeVisible()
  await journey.fault({ path: '/api/shop/shopGroupBookDetail', kind: 'failed' })
  await page.reload()
  await expect(page.getByText('好友的拼团没有加载出来')).toBeVisible()
  await page.getByRole('button', { name: '重新加载' }).tap()
  await expect(invitation).toContainText('还差2份拼成')
  await invitation.getByRole('button', { name: '参与拼单' }).tap()
  await buy('2')
  await expect(state(page)).toHaveText('待发货')
  await page.goto(link)
  await expect(invitation.getByRole('button', { name: '拼团成功' })).toBeVisible()
  await invitation.getByRole('button', { name: '取消' }).tap()

  // Outside the group, the goods have their usual price.
  await page.getByRole('button', { name: '单独购买' }).tap()
  // ¥199 instead of the ¥149 in the group: the group's price must not stick to the goods.
  await expect(sheet).toContainText('¥199')

  await journey.signIn()
  await order(page, led)
  await page.reload()
  // The first visitor's order has moved on through the other's payment. Only now does it offer a
  // refund, which was hidden while the group was incomplete.
  await expect(state(page)).toHaveText('待发货')
  await expect(button(page, '申请退款')).toBeVisible()
})
