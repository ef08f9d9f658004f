import type { Page } from '@playwright/test'
import { toBuffer } from 'qrcode'
import type { CheckUserInfo } from '../src/store/types'
import { expect, test } from './journey.ts'

const HOME = '/#/pages/checkedPKG/homePage/main'

/** Opens the staff's tool with a member of staff signed in. */
async function open(page: Page, account: string) {
  const form = { account, password: '123456' }
  const answer = await page.request.post('/api/qel-admin-api/sys/wechat-auth/accountLogin', { data: form })
  const { data } = (await answer.json()) as { data: { token: string; userInfo: CheckUserInfo } }
  await page.addInitScript(({ token, userInfo }) => {
    if (localStorage.getItem('checkToken')) return
    localStorage.setItem('checkToken', JSON.stringify(token))
    localStorage.setItem('checkUserInfo', JSON.stringify(userInfo))
  }, data)
  await page.goto(HOME)
}

async function signIn(page: Page) {
  await page.getByPlaceholder('请输入账号').fill('zhouwx')
  await page.getByPlaceholder('请输入密码').fill('123456')
  await page.getByRole('button', { name: '登录', exact: true }).tap()
}

const begin = (page: Page) => page.getByRole('button', { name: '检票核销' }).tap()
const codeField = (page: Page) => page.getByPlaceholder('请输入数字码')
const confirm = (page: Page) =>
  page.getByRole('dialog').filter({ hasText: '验证数字码' }).getByRole('button', { name: '确定' })

async function type(page: Page, code: string) {
  await page.getByRole('button', { name: '验证数字码' }).tap()
  await codeField(page).fill(code)
  await confirm(page).tap()
}

async function scan(page: Page, code: string) {
  await page.getByRole('button', { name: '扫描二维码' }).tap()
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '相册' }).tap()
  const buffer = await toBuffer(code, { width: 400 })
  await (await chooser).setFiles({ name: 'code.png', mimeType: 'image/png', buffer })
}

test('staff sign in, admit a visitor by code, and see who did so when the same code is scanned again', async ({
  page,
  journey,
}) => {
  await page.goto(HOME)
  await page.getByRole('dialog').filter({ hasText: '登录提示' }).getByRole('button', { name: '确定' }).tap()
  await expect(page.getByRole('heading', { name: '霁川检票' })).toBeVisible()
  await signIn(page)

  await begin(page)
  // With a space, and a wide digit of a Chinese keyboard.
  await type(page, 'harlen-r 660１')
  await expect(page.getByText('核销成功')).toBeVisible()
  await expect(page.getByText('08:30 至 21:30')).toBeVisible()
  await page.getByRole('button', { name: '继续核销' }).tap()

  // A photo of the same code.
  await scan(page, 'harlen-r6601')
  await expect(page.getByText('预约已被核销')).toBeVisible()
  await expect(page.getByText('核销人：周闻溪')).toBeVisible()
  await page.getByRole('button', { name: '我知道了' }).tap()

  await page.getByRole('tab', { name: '景区预约' }).tap()
  await page.getByRole('button', { name: '霁川古城 姓名：林疏桐' }).tap()
  await expect(page.getByText('预约单信息')).toBeVisible()
  await expect(page.getByRole('definition').filter({ hasText: '周闻溪' })).toBeVisible()

  await journey.signIn()
  await page.goto('/#/pages/appointmentPKG/particulars/main?id=6601')
  await page.reload()
  await expect(page.getByText('已入园').first()).toBeVisible()
})

test('each code is redeemed only once, even if responses and the session are lost', async ({ page, journey }) => {
  await open(page, 'zhouwx')
  await begin(page)
  await page.getByRole('button', { name: '验证数字码' }).tap()
  await codeField(page).fill('OTA8800260012')

  // The code is redeemed, but the response is lost.
  await journey.fault({ path: '/platformWriteOff', kind: 'lost' })
  await confirm(page).dblclick()
  await expect(page.getByText('核销成功')).toBeVisible()
  await page.getByRole('button', { name: '继续核销' }).tap()

  // The session expires before the next code is checked.
  await page.request.post('/api/sandbox/expire')
  await type(page, 'harlen-r6601')
  await page.getByRole('dialog').filter({ hasText: '登录提示' }).getByRole('button', { name: '确定' }).tap()
  await signIn(page)
  await expect(codeField(page)).toHaveValue('harlen-r6601')
  await journey.fault({ path: '/reservation-consumer/consumer', kind: 'failed', times: 2 })
  await journey.fault({ path: '/reservation-consumer/queryForDetail', kind: 'failed' })
  await confirm(page).tap()
  await page.getByRole('button', { name: '重试' }).tap()
  await expect(page.getByText('核销成功')).toBeVisible()
  // The number of people arrives later.
  await expect(page.getByRole('definition').getByText('1', { exact: true })).toBeVisible()
  await page.getByRole('button', { name: '关闭' }).tap()

  await page.getByRole('button', { name: '自营订单' }).tap()
  await page.getByRole('button', { name: '分销订单' }).tap()
  await page.getByPlaceholder('请输入关键字查找').fill('许青禾')
  await expect(page.getByRole('listitem')).toHaveCount(1)
  await expect(page.getByRole('listitem')).toContainText('数量：1')
})

test('“back” doesn’t hide a result from the staff, and a used code is reported as such', async ({ page, journey }) => {
  await open(page, 'zhouwx')
  await begin(page)
  await journey.fault({ path: '/platformWriteOff', kind: 'slow' })
  await scan(page, 'OTA8800260013')
  await expect(page.getByText('核销中…')).toBeVisible()
  await page.goBack()
  await expect(page.getByText('核销成功')).toBeVisible()
  await expect(page.getByRole('alert')).toBeHidden()
  await page.getByRole('button', { name: '继续核销' }).tap()

  // There is no result for this code, but the staff admit the visitor. Then a copy of the code is checked.
  await journey.fault({ path: '/reservation-consumer/consumer', kind: 'lost', times: 2 })
  await type(page, 'harlen-r6601')
  await page.getByRole('dialog').filter({ hasText: '尚无核销结果' }).getByRole('button', { name: '取消' }).tap()
  await confirm(page).tap()
  await expect(page.getByRole('alert')).toContainText(/此码已于 \d{4}-\d\d-\d\d \d\d:\d\d:\d\d 核销过/)
})

test('staff of a single gate are told which codes they can redeem', async ({ page }) => {
  await open(page, 'tianxm')
  await begin(page)
  await type(page, 'harlen-r6601')
  await expect(page.getByText('权限不足，不能核销该预约!')).toBeVisible()
  await page.getByRole('button', { name: '查看权限' }).tap()
  await page.getByRole('tab', { name: '景区预约' }).tap()
  await expect(page.getByRole('listitem')).toHaveText(['云隐山'])

  await page.getByRole('button', { name: '退出登录' }).tap()
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).tap()
  await expect(page.getByPlaceholder('请输入账号')).toBeVisible()
  expect(await page.evaluate(() => localStorage.getItem('checkToken'))).toBe('""')
})

test('staff sign in by text message, and filter the redeemed codes by date', async ({ page, journey }) => {
  await page.goto('/#/pages/checkedPKG/login/main')
  await page.getByRole('button', { name: '手机号登录' }).tap()
  const send = page.getByRole('button', { name: '获取验证码' })
  await send.tap()
  await expect(page.getByText('请输入手机号码')).toBeVisible()
  await page.getByPlaceholder('请输入手机号码').fill('13800002001')
  await send.tap()
  const waits = page.getByRole('button', { name: '已发送(' })
  await expect(waits).toBeVisible()
  // The wait for another text message continues after a reload.
  await page.reload()
  await page.getByRole('button', { name: '手机号登录' }).tap()
  await expect(waits).toBeVisible()
  await page.getByPlaceholder('请输入手机号码').fill('13800002001')
  const { sms } = await journey.look<{ sms: string }>('codes')
  await page.getByPlaceholder('请输入验证码').fill(sms)
  await page.getByRole('button', { name: '登录', exact: true }).tap()

  await page.getByRole('button', { name: '核销时间' }).tap()
  await page.getByRole('button', { name: '关闭' }).tap()
  await page.getByRole('radio', { name: '按日期范围' }).tap()
  // The default range is today alone.
  await page.getByRole('dialog').getByRole('button', { name: '确认' }).tap()
  const today = new Date(Date.now() + 8 * 3600_000).toISOString().slice(0, 10)
  await expect(page.getByRole('button', { name: `核销时间 ${today} 至 ${today}` })).toBeVisible()
})
