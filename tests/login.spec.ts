import type { Page } from '@playwright/test'
import { expect, signInOn, test } from './journey.ts'
import { signInHere } from './signIn.ts'

const agree = (page: Page) => page.getByRole('dialog').getByRole('checkbox').check()
const signIn = (page: Page) => page.getByRole('button', { name: '登录', exact: true }).tap()

/** Requests a text message. `digits` replace those in the captcha. */
async function askForCode(page: Page, phone: string, digits?: string) {
  await page.getByPlaceholder('请输入手机号').fill(phone)
  await page.getByRole('button', { name: '获取验证码' }).tap()
  const field = page.getByPlaceholder('请输入图形验证码')
  await expect(page.getByRole('img', { name: '图形验证码' })).toBeVisible()
  await field.fill(digits ?? (await readCodes(page)).captcha)
  await page.getByRole('button', { name: '确定' }).tap()
}

const readCodes = async (page: Page): Promise<{ captcha: string; sms: string }> =>
  (await (await page.request.get('/api/sandbox/codes')).json()).data

test('a visitor whose session expires in a form signs in and can go on with it', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto('/#/pages/myPKG/writeFeedback/main')
  await page.getByPlaceholder('请填写意见描述').fill('北门的观景台很美，就是没有地方坐。')
  await page.request.post('/api/sandbox/expire')
  await page.getByRole('button', { name: '提交' }).tap()
  await expect(page.getByText('请先登录')).toBeVisible()
  await page.getByRole('button', { name: '确定' }).tap()

  await page.getByRole('button', { name: '手机号登录' }).tap()
  await signIn(page)
  await expect(page.getByText(/请阅读并勾选/)).toBeVisible()
  await agree(page)
  await signIn(page)
  await expect(page.getByText('请输入手机号', { exact: true })).toBeVisible()

  // A captcha that arrives late doesn't open after the visitor has closed the popup.
  await page.getByPlaceholder('请输入手机号').fill('13800001001')
  await journey.fault({ path: '/api/member/createIdentifyCode', kind: 'slow' })
  const picture = page.waitForResponse(/marlix\/get/)
  await page.getByRole('button', { name: '获取验证码' }).tap()
  await page.goBack()
  await (await picture).finished()
  await page.waitForTimeout(300)
  await expect(page.getByPlaceholder('请输入图形验证码')).toBeHidden()
  await page.getByRole('button', { name: '手机号登录' }).tap()

  await askForCode(page, '13800001001', '12')
  await expect(page.getByText('请输入4位图形验证码')).toBeVisible()
  // Wrong digits use up the captcha.
  await page.getByPlaceholder('请输入图形验证码').fill('0000')
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(page.getByText('图形验证码错误')).toBeVisible()
  await askForCode(page, '+86 138 0000 1001')
  await expect(page.getByRole('button', { name: /\d+秒后重发/ })).toBeVisible()
  // A visitor who closes the popup by mistake can still use the same text message.
  await page.goBack()
  await page.getByRole('button', { name: '手机号登录' }).tap()
  await page.getByPlaceholder('请输入手机号').fill('13800001001')

  const code = page.getByPlaceholder('请输入短信验证码')
  for (const [typed, told] of [
    ['12345', '短信验证码输入有误'],
    ['000000', '短信验证码错误'],
  ] as const) {
    await code.fill(typed)
    await signIn(page)
    await expect(page.getByText(told)).toBeVisible()
  }
  await expect(page.getByPlaceholder('请输入手机号')).toHaveValue('13800001001')
  // The phone may end the app while the visitor reads the text message in another one.
  await page.evaluate(() => sessionStorage.clear())
  await page.reload()
  await page.getByRole('button', { name: '手机号登录' }).tap()
  await page.getByPlaceholder('请输入手机号').fill('13800001001')
  await agree(page)
  await code.fill((await readCodes(page)).sms)
  await signIn(page)

  await expect(page.getByPlaceholder('请填写意见描述')).toHaveValue('北门的观景台很美，就是没有地方坐。')
  // Any sooner, the tap would count as the second of two quick ones, which a page that has just appeared ignores.
  await page.waitForTimeout(500)
  await page.getByRole('button', { name: '提交' }).tap()
  await expect(page.getByText('反馈成功')).toBeVisible()
})

test('an account of the messaging platform is only linked to the phone number bound to it', async ({ page }) => {
  const sent: { appWxOpenId?: string }[] = []
  page.on('request', (request) => {
    if (request.url().endsWith('/auth/appLogin')) sent.push(request.postDataJSON())
  })
  const stored = (key: string) => page.evaluate((name) => JSON.parse(localStorage.getItem(name) ?? 'null'), key)
  const enter = async (phone: string) => {
    await askForCode(page, phone)
    await expect(page.getByText('验证码已发送')).toBeVisible()
    await page.getByPlaceholder('请输入短信验证码').fill((await readCodes(page)).sms)
  }

  await page.goto('/#/pages/myPKG/settings/main')
  const openSignIn = () => page.evaluate(() => (location.hash = '#/pages/login/main'))
  await openSignIn()
  // Without the visitor's agreement, the app requests nothing from the platform yet.
  await page.getByRole('button', { name: '微信登录' }).tap()
  await expect(page.getByRole('dialog').getByRole('textbox')).toHaveCount(0)
  await agree(page)
  await signIn(page)
  await expect(page.getByRole('heading', { name: '绑定手机号' })).toBeVisible()
  expect([await stored('openid'), await stored('token')]).toEqual(['oPlatform-try-out', ''])

  // Another visitor takes the phone, and signs in without the platform.
  await page.goBack()
  await expect(page.locator('.login-page').getByRole('checkbox')).toBeChecked()
  await page.getByRole('button', { name: '手机号登录' }).tap()
  await enter('13800001002')
  await signIn(page)
  await expect(page.getByText('知夏慢行')).toBeVisible()
  expect(sent.at(-1)).not.toHaveProperty('appWxOpenId')

  await openSignIn()
  await page.locator('.login-page').getByRole('checkbox').check()
  await page.getByRole('button', { name: '微信登录' }).tap()
  await enter('13800001001')
  await page.getByRole('button', { name: '绑定手机号' }).tap()
  await expect(page.getByText('山野来信')).toBeVisible()
  expect(sent.at(-1)).toHaveProperty('appWxOpenId', 'oPlatform-try-out')
  expect((await stored('mxUserInfo')).name).toBe('林疏桐')

  // From now on the platform's account is enough to sign in.
  await openSignIn()
  await expect.poll(() => stored('token')).toBe('')
  await page.locator('.login-page').getByRole('checkbox').check()
  await page.getByRole('button', { name: '微信登录' }).tap()
  await expect(page.getByText('山野来信')).toBeVisible()
  expect(sent).toHaveLength(2)
})

test('a sign-in by password redirects to the page that asked for it', async ({ page, journey }) => {
  const target = '/pages/myPKG/contacts/main?tab=1'
  await page.goto(`/#/pages/login/main?redirect=${encodeURIComponent(target)}`)
  await page.getByRole('button', { name: '手机号登录' }).tap()
  await page.getByRole('button', { name: '密码登录' }).tap()
  await agree(page)
  await page.getByPlaceholder('请输入手机号').fill('13800001001')
  const password = page.getByPlaceholder('请输入密码')
  await password.fill('654321')
  await signIn(page)
  await expect(page.getByText('手机号或密码错误')).toBeVisible()
  await password.fill('123456')
  await journey.fault({ path: '/merchant/auth/passwordLogin', kind: 'failed' })
  await signIn(page)
  await expect(page.getByText('网络不给力，请稍后再试')).toBeVisible()
  await signIn(page)
  await expect(page.getByText('望平街道')).toBeVisible()
  expect(page.url()).toContain(`#${target}`)
})

test('a visitor who signs in finds no data of the previous one', async ({ page, journey }) => {
  await journey.signIn()
  await journey.remember({ 'scan-mask-show': true })
  await page.goto('/#/pages/myPKG/contacts/main')
  await expect(page.getByText('林疏桐')).toBeVisible()
  await page.getByRole('button', { name: '添加常用联系人' }).tap()
  await page.getByLabel('姓名').fill('苏晚晴')
  await page.getByLabel('手机号').fill('13800000009')

  await page.request.post('/api/sandbox/expire')
  await page.getByRole('button', { name: '保存' }).tap()
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).tap()
  await page.getByRole('button', { name: '手机号登录' }).tap()
  await page.getByRole('button', { name: '密码登录' }).tap()
  await agree(page)
  await page.getByPlaceholder('请输入手机号').fill('13800001002')
  await page.getByPlaceholder('请输入密码').fill('123456')
  await signIn(page)

  await expect(page.getByRole('heading', { name: '新增出行人' })).toBeVisible()
  await expect(page.getByLabel('姓名')).toHaveValue('')
  expect(await page.evaluate(() => JSON.stringify([sessionStorage, localStorage]))).not.toContain('苏晚晴')
  await page.goBack()
  await expect(page.getByText('添加常用联系人')).toBeVisible()
  await expect(page.getByText('林疏桐')).toBeHidden()

  // "Forward" opens the sign-in page again, which is no longer needed and returns to the form.
  await page.goForward()
  await page.goForward()
  await expect(page.getByRole('heading', { name: '新增出行人' })).toBeVisible()
  expect(await page.evaluate(() => localStorage.getItem('token'))).not.toBe('""')
})

test('a tab drops what it holds of its visitor if another one signs in in a second tab', async ({ page, context }) => {
  await page.goto(`/#/pages/login/main?redirect=${encodeURIComponent('/pages/myPKG/writeFeedback/main')}`)
  await signInHere(page)
  const text = page.getByPlaceholder('请填写意见描述')
  await text.fill('北门的观景台很美，就是没有地方坐。')
  await page.evaluate(() => (location.hash = '#/pages/myPKG/order/detail?orderId=1'))
  await expect(text).toBeHidden()

  const second = await context.newPage()
  await signInOn(second, '13800001002')
  await second.goto('/#/pages/my/main')
  await expect(text).toHaveValue('')
  await expect(page).toHaveURL(/writeFeedback/)
})

test('tabs without a session go on with the one that begins in another tab', async ({ page, context }) => {
  await page.goto('/#/pages/myPKG/writeFeedback/main')
  const prompt = page.getByRole('dialog').filter({ hasText: '请先登录' })
  await prompt.getByRole('button', { name: '取消' }).tap()
  const text = page.getByPlaceholder('请填写意见描述')
  await text.fill('北门的观景台很美，就是没有地方坐。')
  await page.getByRole('button', { name: '提交' }).tap()
  await expect(prompt).toBeVisible()

  const signInPage = `/#/pages/login/main?redirect=${encodeURIComponent('/pages/myPKG/contacts/main')}`
  const [second, third] = [await context.newPage(), await context.newPage()]
  await second.goto(signInPage)
  await third.goto(signInPage)
  await signInHere(third)
  await expect(third.getByText('林疏桐')).toBeVisible()
  await expect(second.getByText('林疏桐')).toBeVisible()

  await expect(prompt).toBeHidden()
  await page.getByRole('button', { name: '提交' }).tap()
  await expect(page.getByText('反馈成功')).toBeVisible()
})
