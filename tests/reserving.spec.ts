/*
 * Covers the life of a reservation: filling in the form, sending it, showing its code and
 * cancelling it. The helpers open the slots of a scenic area and fill in the form, and each test
 * then disturbs one moment with a fault, a held request or an early departure. A held request
 * stays unanswered until the function returned by holdRequests is called, which lets a test act
 * while the app is still waiting. Requests have to be held or awaited before the tap that sends
 * them.
 */
import type { Page } from '@playwright/test'
import { expect, holdRequests, test } from './journey.ts'
import { signInWhenAsked } from './signIn.ts'

const ID = '11010519491231002X'

const times = (page: Page) => page.locator('.ticket-info li')
/**
 * Without exact, a name also matches as part of a longer label.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const dialog = (page: Page, text: string) => page.getByRole('dialog').filter({ hasText: text })
const submit = (page: Page) => button(page, '提交预约信息')
/**
 * Companions are counted from one, as in the form's own messages, while nth counts from zero:
 * companion 2 is nth(1).
 */
const companion = (page: Page, number: number) => page.locator('.companion').nth(number - 1)

/** Shows the slots of tomorrow, as those of today may be over. */
async function openTomorrow(page: Page, reservationId: string) {
  await page.goto(`/#/pages/appointmentPKG/scenicDetails/main?reservationId=${reservationId}`)
  await page.getByRole('tab').nth(1).tap()
}

async function fillVisitor(page: Page) {
  await page.getByPlaceholder('请输入姓名').fill('苏晚晴')
  await page.getByPlaceholder('请务必输入正确的证件号').fill(ID)
}

async function fillCompanion(page: Page, number: number, name: string, passport: string) {
  await companion(page, number).getByPlaceholder('请输入同行人姓名').fill(name)
  // The type of document is chosen before the number is entered, so the number is filled in for a
  // passport.
  await companion(page, number).getByRole('radio', { name: '护照' }).tap()
  await companion(page, number).getByPlaceholder('请输入同行人证件号').fill(passport)
}

test('a visitor reserves for three people, gets a code, and goes on to the tickets', async ({ page, journey }) => {
  await journey.signIn('13800001002')
  await page.goto('/#/pages/appointment/main')
  await dialog(page, '入园预约须知').getByRole('button', { name: '查看规则' }).tap()
  await expect(page.getByText('可预约今天起七天内的场次')).toBeVisible()
  await page.getByRole('button', { name: '关闭' }).tap()
  await page.getByPlaceholder('搜索景区名称').fill('云隐')
  await page.getByRole('button', { name: /云隐山/ }).tap()
  await dialog(page, '山顶风大').getByRole('button', { name: '我知道了' }).tap()

  // Tickets are only sold to visitors who have a reservation.
  await page.getByRole('tab').nth(1).tap()
  await times(page).first().getByRole('button', { name: '购票' }).tap()
  await dialog(page, '购票提示').getByRole('button', { name: '立即预约' }).tap()
  await fillVisitor(page)
  await page.getByRole('radio', { name: '是', exact: true }).tap()
  await fillCompanion(page, 1, '林小满', 'E90210007')
  await page.getByText('继续添加同行人').tap()
  // The second companion is still empty, so the form stops here and names the one to complete.
  await submit(page).tap()
  await expect(page.getByText('请输入第2位同行人姓名')).toBeVisible()
  await fillCompanion(page, 2, '周云起', 'E90210008')
  await page.getByText('继续添加同行人').tap()
  // Two companions and the visitor make the three people of this reservation, and a third
  // companion is refused.
  await expect(page.getByText('最多只能添加2位同行人')).toBeVisible()

  // The reservation is made, but the response is lost.
  await journey.fault({ path: '/reservation/appoint', kind: 'lost' })
  await submit(page).tap()
  // The app never saw the answer to its request, so it must have found out by other means that the
  // reservation exists.
  await expect(dialog(page, '预约成功')).toContainText('周云起')
  await button(page, '查看预约详情').tap()
  await expect(page.getByText('核销码：harlen-r')).toBeVisible()
  await dialog(page, '温馨提示').getByRole('button', { name: '我知道了' }).tap()
  await button(page, '立即购票').tap()
  await page.getByRole('button', { name: '云隐茶园小火车票', exact: true }).tap()
  await button(page, '立即购买').tap()
  // The reservation is for tomorrow, and the ticket form has taken over that day without a tap.
  await expect(page.getByRole('radio', { name: '明天' })).toBeChecked()

  await page.goto('/#/pages/appointmentPKG/list/main')
  // A single record shows that the lost response didn't lead to a second reservation.
  await expect(page.locator('.records li')).toHaveCount(1)
  await expect(page.locator('.records li')).toContainText('未到入园时间')
})

test('a reservation form keeps the companions after a refusal, a reload and another sign-in', async ({
  page,
  journey,
}) => {
  await journey.signIn('13800001002')
  await openTomorrow(page, 'R1002')
  await times(page).first().getByRole('button', { name: '可预约' }).tap()
  await fillVisitor(page)
  await page.getByRole('radio', { name: '是', exact: true }).tap()
  await fillCompanion(page, 1, '林小满', 'E90210007')

  await journey.fault({ path: '/reservation/appoint', kind: 'refused', message: '该场次已约满' })
  await submit(page).tap()
  await expect(dialog(page, '预约失败')).toContainText('该场次已约满')
  await button(page, '确定').tap()

  // The visitor turns to another slot after the refusal: the first attempt used nth(0), this one
  // uses nth(1). What was entered has to follow them there.
  await page.getByRole('tab').nth(1).tap()
  await times(page).nth(1).getByRole('button', { name: '可预约' }).tap()
  // Checks one field of the visitor and one of the companion, as the two parts of the form could
  // be lost separately.
  const expectAll = async () => {
    await expect(page.getByPlaceholder('请输入姓名')).toHaveValue('苏晚晴')
    await expect(companion(page, 1).getByPlaceholder('请输入同行人证件号')).toHaveValue('E90210007')
  }
  await expectAll()
  await page.reload()
  await expectAll()

  // page.request shares the cookies of the page, so this ends the visitor's own session. The form
  // notices only when it is submitted.
  await page.request.post('/api/sandbox/expire')
  await submit(page).tap()
  await signInWhenAsked(page, '13800001002')
  await expectAll()
  // The form has to be sent again after the sign-in, as the first attempt ended at the expired
  // session.
  await submit(page).tap()
  await expect(dialog(page, '预约成功')).toContainText('林小满')
  await dialog(page, '预约成功').getByRole('button', { name: '返回' }).tap()
  await page.getByRole('tab').nth(1).tap()
  // The second slot is the one that was reserved in the end.
  await expect(times(page).nth(1).getByRole('button', { name: '已预约' })).toBeVisible()
})

test('a reservation blocks “back” until it has been sent, and a visitor who leaves later sees its result', async ({
  page,
  journey,
}) => {
  await journey.signIn('13800001002')
  await openTomorrow(page, 'R1002')
  await times(page).first().getByRole('button', { name: '可预约' }).tap()
  await fillVisitor(page)
  // The handler holds the request while it tries to go back, so the attempt falls exactly into the
  // time of sending. Then fetch passes the request on to the server, and abort keeps the answer
  // from the page: the reservation exists, but the app has to search for it.
  await page.route('**/reservation/appoint', async (route) => {
    await page.goBack()
    await expect(page.getByText('正在提交，请稍候')).toBeVisible()
    await route.fetch()
    await route.abort()
  })
  // Holding the search as well leaves time to leave the page before the result is known.
  const respond = await holdRequests(page, '**/reservation/userAppointList')
  const search = page.waitForRequest('**/reservation/userAppointList')
  await submit(page).tap()
  // The search begins only after the sending has ended, so from here on “back” is expected to
  // work.
  await search
  await page.goBack()
  await expect(times(page).first()).toBeVisible()
  respond()
  // The form is gone by now, so its result has to appear on the page that the visitor went back
  // to.
  await expect(page.getByText('预约成功，请到我的预约中查看')).toBeVisible()
})

test('a code that was seen before is shown without a network, unless it was cancelled', async ({ page, journey }) => {
  await journey.signIn()
  const record = '/#/pages/appointmentPKG/particulars/main?id=6601'
  await page.goto(record)
  await expect(page.getByText('529901198804123703')).toBeVisible()
  // Going to another page first makes the next visit load the record anew instead of staying on
  // the open one.
  await page.goto('/#/pages/home/main')
  await journey.fault({ path: '/reservation/appointDetail', kind: 'failed' })
  await page.goto(record)
  await expect(page.getByText('以下是上次查看时的订单')).toBeVisible()
  await expect(page.getByRole('img', { name: '二维码' })).toBeVisible()
  await expect(page.getByText('核销码：harlen-r6601')).toBeVisible()
  // The copy from the last visit keeps the code but doesn't show the number of the identity
  // document, and it offers no cancellation, which would need a network.
  await expect(page.getByText('529901198804123703')).toBeHidden()
  await expect(button(page, '取消预约')).toBeHidden()

  // The refresh replaces the copy with the current record, and only then is the button to cancel
  // back.
  await button(page, '刷新').tap()
  await journey.fault({ path: '/reservation/cancleAppoint', kind: 'lost' })
  await button(page, '取消预约').tap()
  await dialog(page, '您确认要取消预约吗').getByRole('button', { name: '确定' }).tap()
  await expect(page.getByText('取消成功')).toBeVisible()
  await journey.fault({ path: '/reservation/appointDetail', kind: 'failed' })
  await page.goto(record)
  // The same failure showed the saved code earlier. After the cancellation it leads to a plain
  // error, so a cancelled code can't be presented.
  await expect(page.getByText('加载失败，请检查网络后重试')).toBeVisible()
})

test('the list shows a reservation as cancelled, even if the visitor has left its page', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto('/#/pages/appointmentPKG/particulars/main?id=6601')
  await button(page, '取消预约').tap()
  // The hold begins before the confirmation, as the request is sent by that tap.
  const cancel = await holdRequests(page, '**/reservation/cancleAppoint')
  await dialog(page, '您确认要取消预约吗').getByRole('button', { name: '确定' }).tap()
  await page.goto('/#/pages/appointmentPKG/list/main')
  const cancelled = page.locator('.records').getByText('已取消预约')
  // count() reads the list at once without waiting, so a record has to be visible first. Otherwise
  // the count could be 0 just because the list was still loading.
  await expect(page.locator('.records li').first()).toBeVisible()
  const before = await cancelled.count()
  cancel()
  await expect(page.getByText('取消成功')).toBeVisible()
  // The list was loaded before the cancellation went through, so it has to update while it is
  // open.
  await expect(cancelled).toHaveCount(before + 1)
})

test('a visitor who has left a hanging cancellation can cancel the reservation again', async ({ page, journey }) => {
  await journey.signIn()
  const record = '/#/pages/appointmentPKG/particulars/main?id=6601'
  // One hold covers both attempts, and neither gets an answer until goOn is called.
  const goOn = await holdRequests(page, '**/reservation/cancleAppoint')
  async function cancel() {
    const request = page.waitForRequest('**/reservation/cancleAppoint')
    await button(page, '取消预约').tap()
    await dialog(page, '您确认要取消预约吗').getByRole('button', { name: '确定' }).tap()
    // Returning only after the request was sent makes sure that the visitor leaves a cancellation
    // that is really under way.
    await request
  }
  await page.goto(record)
  await cancel()
  await page.goto('/#/pages/appointmentPKG/list/main')
  await expect(page.locator('.records li').first()).toBeVisible()
  await page.goto(record)
  // This would time out if the app still blocked the button because of the first, unanswered
  // attempt.
  await cancel()
  goOn()
  // The second request is refused, as there is nothing left to cancel.
  await expect(page).toHaveURL(/list\/main/)
  await expect(page.locator('.records li').first()).toContainText('已取消预约')
})
