import type { Page } from '@playwright/test'
import { expect, holdRequests, test, toast } from './journey.ts'
import { pick, price, section, submit, untilPriced, untilReady, vendorOrders } from './orderForm.ts'
import { signInHere, signInWhenAsked } from './signIn.ts'

const order = (page: Page, productCode: string, query = '') =>
  page.goto(`/#/pages/scenicPKG/marlixTicket/ticketOrder?productCode=${productCode}${query}`)

const day = (page: Page, name: string) => section(page, '游玩日期').getByRole('radio', { name })
const count = (page: Page) => section(page, '购买数量').locator('output')
const more = (page: Page) => section(page, '购买数量').getByRole('button', { name: '增加' })
const fewer = (page: Page) => section(page, '购买数量').getByRole('button', { name: '减少' })

const chooseHolders = (page: Page, ...names: string[]) => pick(page, '+ 选择出行人', ...names)

/** Returns how many ticket orders the visitor has at the vendor. */
const countOrders = async (page: Page) => (await vendorOrders(page, 'ticket')).totalRows

test('a ticket order form keeps its contents after a reload, a “back” by mistake and a new sign-in', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  await order(page, 'YYS-A')
  await day(page, '明天').tap()
  await more(page).tap()
  await chooseHolders(page, '林疏桐', '苏晚晴')
  await page.getByLabel('姓名').fill('周云起')
  await page.getByPlaceholder('请填写备注').fill('需要轮椅')
  const expectAll = async () => {
    await expect(page.getByText('已为您恢复上次未保存的内容')).toBeVisible()
    await expect(day(page, '明天')).toBeChecked()
    await expect(count(page)).toHaveText('2')
    await expect(section(page, '持票人信息').getByRole('listitem')).toHaveText([/林疏桐/, /苏晚晴/])
    await expect(page.getByLabel('姓名')).toHaveValue('周云起')
    await expect(page.getByPlaceholder('请填写备注')).toHaveValue('需要轮椅')
  }
  await page.reload()
  await expectAll()
  await page.getByRole('button', { name: '返回' }).tap()
  await order(page, 'YYS-A')
  await expectAll()

  await page.request.post('/api/sandbox/expire')
  await submit(page).tap()
  await signInWhenAsked(page)
  await expectAll()
  await submit(page).tap()
  await expect(page.getByText('跳转微信小程序说明')).toBeVisible()
})

test('the form is kept if a visitor unknown to the platform signs in another way, but not for anyone else', async ({
  page,
  journey,
}) => {
  const phone = '13800001025'
  const remark = page.getByPlaceholder('请填写备注')
  await journey.signIn(phone)
  await order(page, 'SQGZ-M')
  await remark.fill('需要轮椅')
  for (const [account, kept] of [
    [phone, '需要轮椅'],
    ['13800001001', ''],
  ] as const) {
    await untilPriced(page)
    await submit(page).tap()
    await page.getByRole('button', { name: '更换登录方式' }).tap()
    await signInHere(page, account)
    await expect(remark).toHaveValue(kept)
  }
})

test('a late response never brings the slots of another day, nor replaces a contact that is being typed', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  await journey.remember({ 'YYS-R': true })
  await journey.fault({ path: '/merchant/contact/queryList', kind: 'slow' })
  await order(page, 'YYS-R')
  await page.getByLabel('姓名').fill('周')
  const afternoon = section(page, '时间').getByRole('radio', { name: '下午场' })
  await expect(afternoon).toBeVisible()

  // Tomorrow's afternoon slot is sold out, but the next day's isn't.
  await journey.fault({ path: '/api/hotel/queryTicketTimeFrame', kind: 'slow' })
  await day(page, '明天').tap()
  await section(page, '游玩日期').getByRole('radio').nth(2).tap()
  await afternoon.tap()
  await expect(afternoon).toBeChecked()
  await page.waitForTimeout(3500)
  await expect(afternoon).toBeChecked()
  await expect(page.getByLabel('姓名')).toHaveValue('周')

  await day(page, '明天').tap()
  await expect(afternoon).toHaveAttribute('aria-disabled', 'true')
})

test('two quick taps place one order, which the page links to from then on', async ({ page, journey }) => {
  await journey.signIn()
  await order(page, 'SQGZ-M')
  await untilReady(page)
  const before = await countOrders(page)
  await submit(page).dblclick()
  await page.getByRole('button', { name: '取消' }).tap()
  // The link doesn't wait for what the form would load.
  const release = await holdRequests(page, '**/marlix/get')
  await page.reload()
  await page.getByRole('button', { name: '查看订单' }).tap()
  await expect(page).toHaveURL(/ticketOrderInfo\?orderCode=MT/)
  release()
  expect(await countOrders(page)).toBe(before + 1)

  // A visitor who opens the form again can place another order.
  await order(page, 'SQGZ-M')
  await expect(submit(page)).toBeVisible()
})

test('a visitor who declines to pay can order for another day', async ({ page, journey }) => {
  await journey.signIn()
  await order(page, 'SQGZ-M')
  await untilReady(page)
  const before = await countOrders(page)
  await submit(page).tap()
  await page.getByRole('button', { name: '取消' }).tap()
  await page.getByRole('button', { name: '再次下单' }).tap()
  await day(page, '明天').tap()
  await more(page).tap()
  // The phone ends the app: the new choice is still there.
  await page.reload()
  await expect(count(page)).toHaveText('2')
  await untilReady(page)
  await submit(page).tap()
  await page.getByRole('button', { name: '取消' }).tap()
  await page.getByRole('button', { name: '查看订单' }).tap()
  await expect(page).toHaveURL(/ticketOrderInfo\?orderCode=MT/)
  expect(await countOrders(page)).toBe(before + 2)
})

test('an order whose response is lost is found again instead of being placed twice', async ({ page, journey }) => {
  await journey.signIn()
  await order(page, 'SQGZ-M')
  await untilReady(page)
  const before = await countOrders(page)
  await journey.fault({ path: '/api/hotel/bookOrder', kind: 'lost' })
  await submit(page).tap()
  await expect(page).toHaveURL(/ticketOrderInfo\?orderCode=MT/)
  expect(await countOrders(page)).toBe(before + 1)

  // The network is lost for longer, and the phone ends the app.
  await order(page, 'SQGZ-M')
  await untilReady(page)
  await journey.fault({ path: '/api/hotel/bookOrder', kind: 'lost' })
  await journey.fault({ path: '/api/orderAggregation/orderList', kind: 'failed', times: 2 })
  await submit(page).tap()
  await expect(page.getByText('还不知道订单是否已提交')).toBeVisible()
  await page.reload()
  await untilReady(page)
  await submit(page).tap()
  await expect(page).toHaveURL(/ticketOrderInfo\?orderCode=MT/)
  expect(await countOrders(page)).toBe(before + 2)

  // The vendor may still be processing an order that can't be found, so another tap doesn't order again.
  await order(page, 'SQGZ-M')
  await untilReady(page)
  await journey.fault({ path: '/api/hotel/bookOrder', kind: 'failed' })
  for (let taps = 0; taps < 2; taps++) {
    await submit(page).tap()
    await expect(page.getByText('暂未查到您的订单')).toBeVisible()
    await page.getByRole('button', { name: '确定' }).tap()
  }
  expect(await countOrders(page)).toBe(before + 2)
})

test('the order form shows the price to be paid, even if a coupon no longer applies', async ({ page, journey }) => {
  await journey.signIn()
  await order(page, 'SQGZ-M')
  await expect(count(page)).toHaveText('1')
  const single = Number((await price(page).innerText()).replace('￥', ''))
  await section(page, '优惠券').getByRole('button').tap()
  const coupons = page.getByRole('dialog').filter({ hasText: '可使用优惠券' })
  await coupons.getByRole('button', { name: '门票满减券' }).tap()
  await expect(toast(page)).toContainText('该优惠券满100元可用')
  await coupons.getByRole('button', { name: '确认' }).tap()

  await more(page).tap()
  await more(page).tap()
  await section(page, '优惠券').getByRole('button').tap()
  await coupons.getByRole('button', { name: '门票满减券' }).tap()
  await expect(price(page)).toHaveText(`￥${3 * single - 20}`)
  await fewer(page).tap()
  await fewer(page).tap()
  await expect(toast(page)).toContainText('已取消使用')
  await expect(price(page)).toHaveText(`￥${single}`)
  await expect(section(page, '优惠券')).toContainText('请选择优惠券')

  // This coupon expires in a month, before the visit.
  await section(page, '优惠券').getByRole('button').tap()
  await coupons.getByRole('button', { name: '新会员立减券' }).tap()
  await expect(price(page)).toHaveText(`￥${single - 10}`)
  await page.getByRole('button', { name: '更多' }).tap()
  for (let month = 0; month < 2; month++) await page.getByRole('button', { name: '下个月' }).tap()
  await page.locator('.day:not(.closed)').last().tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(toast(page)).toContainText('该日期不能使用所选优惠券')
  await expect(section(page, '优惠券')).toContainText('请选择优惠券')

  await fewer(page).tap()
  await submit(page).tap()
  await expect(toast(page)).toHaveText('请选择购买数量')
})

test('a coupon from a link survives a lost connection, and applies once the order is large enough', async ({
  page,
  journey,
}) => {
  await journey.signIn()
  await page.goto('/#/pages/search/main')
  const memberId = await page.evaluate(() => JSON.parse(localStorage.getItem('mxUserInfo')!).memberId)
  await journey.fault({ path: '/api/member/findCouponByUseParam', kind: 'failed', times: 2 })
  await order(page, 'SQGZ-M', `&couponNo=${memberId}-TK20`)
  // If the coupon fails to load, the visitor only orders at the full price if they choose to.
  await expect(page.getByRole('button', { name: '不使用优惠券，继续下单' })).toBeVisible()
  await submit(page).tap()
  await expect(toast(page)).toHaveText('正在查询优惠券，请稍候')
  await page.getByRole('button', { name: '优惠券加载失败，点击重试' }).tap()
  await expect(section(page, '优惠券')).toContainText('满100元可用')
  await more(page).tap()
  await more(page).tap()
  await expect(section(page, '优惠券')).toContainText('-￥20')

  // A coupon that the visitor has declined isn't chosen again.
  await section(page, '优惠券').getByRole('button').tap()
  await page.getByRole('button', { name: '不使用优惠券' }).tap()
  await page.reload()
  await untilReady(page)
  await expect(section(page, '优惠券')).toContainText('请选择优惠券')
})

test('people can be picked, added and changed without leaving the order form', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto('/#/pages/search/main')
  await order(page, 'YYS-A')
  await more(page).tap()
  await page.getByRole('button', { name: '+ 选择出行人' }).tap()
  const dialog = page.getByRole('dialog').filter({ hasText: '选择联系人' })
  // A hidden button doesn't show at the edge of its row, even if that isn't on a whole pixel.
  const row = (await dialog.locator('.van-swipe-cell').first().boundingBox())!
  const hidden = (await dialog.locator('.van-swipe-cell__right').first().boundingBox())!
  expect(hidden.x).toBeGreaterThanOrEqual(Math.ceil(row.x + row.width))
  const person = (name: string) => dialog.getByRole('checkbox', { name })
  await person('林见山').tap()

  await dialog.getByRole('button', { name: '+新增联系人' }).tap()
  const form = page.getByRole('dialog').filter({ hasText: '新增联系人' })
  await form.getByLabel('游玩人').fill('Ada Byron')
  await form.getByLabel('证件号').fill('AB1234567')
  await form.getByLabel('手机号').fill('13900001111')
  await form.getByRole('button', { name: '保存' }).tap()
  await expect(page.getByText('请输入正确的身份证号')).toBeVisible()
  // "Back" by mistake keeps what was typed.
  await page.goBack()
  await dialog.getByRole('button', { name: '+新增联系人' }).tap()
  await form.getByLabel('证件类型').tap()
  await page.getByRole('radio', { name: '护照' }).tap()
  await form.getByRole('button', { name: '保存' }).tap()
  await expect(person('林见山')).toBeChecked()
  await person('Ada Byron').tap()
  // There are two tickets, so a third person can only be picked after another one is removed.
  await expect(person('苏晚晴')).toBeDisabled()
  await dialog.getByRole('button', { name: '保存' }).tap()
  const holders = section(page, '持票人信息').getByRole('listitem')
  await expect(holders).toHaveText([/林见山/, /Ada Byron/])
  await page.getByRole('button', { name: '移除林见山' }).tap()
  await submit(page).tap()
  await expect(page.getByText('门票数和持票人数不一致')).toBeVisible()

  await page.getByRole('button', { name: '选择联系人' }).tap()
  await expect(person('林疏桐')).toBeChecked()
  // A name that is corrected here is also corrected on the ticket.
  await dialog.locator('.row', { hasText: 'Ada Byron' }).getByRole('button', { name: '编辑' }).tap()
  await page.getByLabel('游玩人').fill('Ada King')
  await journey.fault({ path: '/merchant/contact/updateContact', kind: 'slow' })
  await page.getByRole('dialog').getByRole('button', { name: '保存' }).tap()
  // The visitor doesn't have to wait for the response.
  await page.goBack()
  await expect(person('Ada Byron')).toBeVisible()
  await expect(holders).toHaveText(/Ada King/)
  await person('林疏桐').tap()
  await person('苏晚晴').tap()
  await dialog.getByRole('button', { name: '关闭' }).tap()
  await expect(page.getByLabel('姓名')).toHaveValue('苏晚晴')
})

test('tickets from the shop can be booked for a day without paying again', async ({ page, journey }) => {
  await journey.signIn()
  await order(page, 'SQGZ-M', '&orderType=reservation&unit=2&shopOrderNo=S1')
  await expect(page.getByText('老宅展馆联票 x2')).toBeVisible()
  await day(page, '明天').tap()
  await page.getByRole('button', { name: '确认预约' }).tap()
  await expect(page).toHaveURL(/ticketOrderInfo\?orderCode=MT/)
  await expect(page.getByText('已支付')).toBeVisible()
})
