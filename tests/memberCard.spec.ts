import type { Page } from '@playwright/test'
import { expect, test } from './journey.ts'

const CARD = '/#/pages/myPKG/memberCard/main'

const back = (page: Page) => page.getByRole('button', { name: '返回' }).tap()

/** Returns the pay code on the screen, as a cashier reads it. */
async function readPayCode(page: Page): Promise<string> {
  await expect(page.getByRole('img', { name: '付款二维码' })).toBeVisible()
  return (await page.getByText(/^6288 [\d ]+$/).innerText()).replaceAll(' ', '')
}

/** Pays with a code at a till. Returns the number of the charged card, or the reason for a refusal. */
async function till(page: Page, sale: { code: string; yuan: number; password?: string }): Promise<string> {
  const answer = await page.context().request.post('/api/sandbox/till', { data: sale })
  const { data, message } = (await answer.json()) as { data: { cardNo: string } | null; message: string }
  return data?.cardNo ?? message
}

test('a till charges the card on the screen, and accepts each code only once', async ({ page, journey }) => {
  await journey.signIn('13800001006')
  await page.goto(CARD)
  await expect(page.getByText('1500.3')).toBeVisible()
  await page.getByRole('button', { name: '付款码' }).tap()
  const first = await readPayCode(page)

  // Another card is chosen in the meantime, and its code replaces the old one.
  await page.getByRole('button', { name: '资产明细' }).tap()
  await expect(page.getByText('+1000.1元')).toBeVisible()
  await page.getByRole('button', { name: /云帆铂金卡/ }).tap()
  await page.getByRole('button', { name: /620001006002/ }).tap()
  await expect(page.getByText('-111.5元')).toBeVisible()
  await expect(page.getByText('+1000.1元')).toHaveCount(0)
  await back(page)
  await expect(page.getByText('会员卡号：620001006002')).toBeVisible()
  const second = await readPayCode(page)
  expect(second).not.toBe(first)
  expect(await till(page, { code: second, yuan: 8.2 })).toBe('620001006002')
  expect(await till(page, { code: second, yuan: 8.2 })).toBe('付款码无效或已过期')

  await back(page)
  await expect(page.getByText('80.3', { exact: true })).toBeVisible()
  await page.reload()
  await expect(page.getByText('80.3', { exact: true })).toBeVisible()
  await page.getByRole('button', { name: '明细' }).tap()
  await expect(page.getByText('-8.2元')).toBeVisible()
  await expect(page.getByText('本月消费 ¥119.7')).toBeVisible()

  // The list of cards counts what was given on top, too.
  await page.goto('/#/pages/myPKG/memberCard/consumerList')
  await expect(page.getByText('余额:¥1500.3')).toBeVisible()
})

test('a member without a card sees no money and no points, and can’t set a pay password', async ({ page, journey }) => {
  await journey.signIn('13800001007')
  await page.goto('/#/pages/myPKG/memberCard/memberListPoint')
  await expect(page.getByText('可用积分 0')).toBeVisible()
  await page.goto('/#/pages/myPKG/memberCard/memberCardInfo')
  await expect(page.getByText('本月消费 ¥0')).toBeVisible()
  await page.goto(CARD)
  await page.getByRole('button', { name: '修改支付密码' }).tap()
  await expect(page.getByText('您还没有会员卡')).toBeVisible()
  await page.getByRole('button', { name: '我知道了' }).tap()
  await expect(page.getByText('我的余额')).toBeVisible()
})

test('a member binds a printed card by its number and the password under its coating', async ({ page, journey }) => {
  await journey.signIn('13800001003')
  await page.goto('/#/pages/myPKG/memberCard/consumerList')
  await expect(page.getByText('当前文旅消费卡余额为0元默认隐藏,点击展开查看')).toBeVisible()
  await page.getByRole('button', { name: '消费卡绑定' }).tap()
  const photo = await page.getByRole('img', { name: '卡号与密码在实体卡背面' }).screenshot()
  await page.getByRole('button', { name: '扫描卡号' }).tap()
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '相册' }).tap()
  await (await chooser).setFiles({ name: 'card.png', mimeType: 'image/png', buffer: photo })
  await expect(page.getByPlaceholder('请输入卡号/扫描卡号')).toHaveValue('880020260001')
  await page.getByPlaceholder('请输入密码').fill('123456')
  await page.getByRole('button', { name: '绑定', exact: true }).tap()
  await expect(page.getByText('卡号或密码错误')).toBeVisible()

  // The number is typed with spaces, as it is printed.
  await page.getByPlaceholder('请输入卡号/扫描卡号').fill('8800 2026 0001')
  await page.getByPlaceholder('请输入密码').fill('668899')
  await journey.fault({ path: '/api/member/bindCardToMember', kind: 'lost' })
  await page.getByRole('button', { name: '绑定', exact: true }).tap()
  await expect(page.getByText('绑定成功')).toBeVisible()
  // The list of cards hides the last one until it is expanded.
  await expect(page.getByText('文旅消费卡(2)')).toBeVisible()
  await expect(page.getByText('620001003001')).toBeVisible()
  await page.getByRole('button', { name: '展开' }).tap()
  await expect(page.getByText('余额:¥200')).toBeVisible()

  // The card can't be bound a second time, whatever the password.
  await page.getByRole('button', { name: '消费卡绑定' }).tap()
  await page.getByPlaceholder('请输入卡号/扫描卡号').fill('880020260001')
  await page.getByPlaceholder('请输入密码').fill('123456')
  await page.getByRole('button', { name: '绑定', exact: true }).tap()
  await expect(page.getByText('该卡已在您的账户中')).toBeVisible()
})

test('a pay password can be set by the owner of the phone number', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto(CARD)
  await page.getByRole('button', { name: '修改支付密码' }).tap()
  await expect(page.getByPlaceholder('请输入手机号码')).toBeDisabled()
  await page.getByRole('button', { name: '获取验证码' }).tap()
  await expect(page.getByRole('img', { name: '图形验证码' })).toBeVisible()
  const codes = () => journey.look<{ captcha: string; sms: string }>('codes')
  await page.getByPlaceholder('输入验证码', { exact: true }).fill((await codes()).captcha)
  await page.getByRole('button', { name: '提交' }).tap()
  await expect(page.getByText(/s再次获取/)).toBeVisible()
  await page.getByPlaceholder('请输入短信验证码').fill((await codes()).sms)
  await page.getByRole('button', { name: '下一步' }).tap()
  await page.getByPlaceholder('请输入新密码').fill('246810')
  await page.getByPlaceholder('请确认新密码').fill('24681')
  await page.getByRole('button', { name: '完成' }).tap()
  await expect(page.getByText('两次输入密码不一样')).toBeVisible()
  await page.getByPlaceholder('请确认新密码').fill('246810')
  await page.getByRole('button', { name: '完成' }).tap()
  await expect(page.getByText('储值卡密码修改成功')).toBeVisible()

  await expect(page).toHaveURL(/memberCard\/main/)
  await page.getByRole('button', { name: '付款码' }).tap()
  const code = await readPayCode(page)
  expect(await till(page, { code, yuan: 10, password: '123456' })).toBe('支付密码错误')
  expect(await till(page, { code, yuan: 10, password: '246810' })).toBe('620001001001')

  // The second step needs the verified number from the first step, so a link to the second opens the first.
  await page.goto('/#/pages/myPKG/memberCard/setNewPassword?type=chuzhi&mobile=13800001001')
  await expect(page).toHaveURL(/forgetPassword\?type=chuzhi/)
  await expect(page.getByRole('button', { name: '下一步' })).toBeVisible()
})
