import { expect, openElsewhere, test } from './journey.ts'
import { readPoster } from './readPoster.ts'
import { signInWhenAsked } from './signIn.ts'

test('a friend signs up by the code on a poster, and is counted for the visitor who invited them', async ({
  page,
  journey,
  context,
}) => {
  const invitation = `/#/pages/myPKG/invite/main?id=spring&redirectUrl=${encodeURIComponent('/pages/scenic/main?id=1001')}`
  await journey.signIn()
  await page.goto(invitation)
  await expect(page.getByText('邀请好友注册，好友注册成功后')).toBeVisible()
  await expect(page.getByRole('tab', { name: '邀请记录3' })).toBeVisible()

  await page.getByRole('button', { name: '立即邀请领奖励' }).tap()
  await page.getByRole('button', { name: '关 闭' }).tap()
  // The activity's own cover fails to load, so the poster uses the app's.
  await page.route('**/banner/flowers.jpg', (route) => route.abort())
  await page.getByRole('button', { name: '立即邀请领奖励' }).tap()
  await page.getByRole('button', { name: '分享海报' }).tap()
  const { link } = await readPoster(page.getByRole('img', { name: '分享海报' }))
  await page.getByRole('button', { name: '关闭' }).tap()
  await expect(page.getByRole('img', { name: '分享海报' })).toBeHidden()

  const friend = await openElsewhere(context, link!)
  const phone = friend.getByPlaceholder('请输入手机号码')
  const code = friend.getByPlaceholder('请输入短信验证码')
  const signUp = friend.getByRole('button', { name: '立即注册' })
  await signUp.tap()
  await expect(friend.getByText('请输入手机号', { exact: true })).toBeVisible()
  await phone.fill('13900006677')
  await friend.getByRole('button', { name: '获取验证码' }).tap()
  await expect(friend.getByRole('img', { name: '图形验证码' })).toBeVisible()
  await friend
    .getByPlaceholder('输入验证码', { exact: true })
    .fill((await journey.look<{ captcha: string }>('codes')).captcha)
  await friend.getByRole('button', { name: '提交' }).tap()
  await expect(friend.getByRole('button', { name: /\d+s再次获取/ })).toBeVisible()

  await code.fill('000000')
  await signUp.tap()
  await expect(friend.getByText('短信验证码错误')).toBeVisible()
  await expect(phone).toHaveValue('13900006677')
  await code.fill((await journey.look<{ sms: string }>('codes')).sms)
  await signUp.tap()
  await expect(friend).toHaveURL(/#\/pages\/scenic\/main\?id=1001/)
  expect(await friend.evaluate(() => JSON.parse(localStorage.getItem('userInfo')!).phone)).toBe('13900006677')
  // Without a member card they couldn't order tickets or rooms.
  expect(await friend.evaluate(() => JSON.parse(localStorage.getItem('mxUserInfo')!).cardListDto)).toHaveLength(1)

  // Their account on the messaging platform is now linked to an account of the app.
  await friend.goto(link!)
  await phone.fill('13900006688')
  await code.fill('123456')
  await signUp.tap()
  await expect(friend.getByText('该用户已是会员，不能重复注册')).toBeVisible()
  await friend.context().close()

  await page.getByRole('tab', { name: '邀请记录' }).tap()
  await expect(page.getByRole('tab', { name: '邀请记录4' })).toBeVisible()
  await expect(page.getByText('游客6677')).toBeVisible()
})

test('an invitation activity is shown after the sign-in, and invites nobody once it is over', async ({ page }) => {
  await page.goto('/#/pages/myPKG/invite/main?id=winter')
  await expect(page.getByText('请先登录')).toBeVisible()
  // The button asks again if the visitor has declined at first.
  await page.getByRole('button', { name: '取消' }).tap()
  await page.getByRole('button', { name: '立即邀请领奖励' }).tap()
  await signInWhenAsked(page, '13800001002')
  await expect(page.getByText('邀请好友注册，好友注册成功后')).toBeVisible()
  await page.getByRole('button', { name: '立即邀请领奖励' }).tap()
  await expect(page.getByText('活动已结束')).toBeVisible()
  await page.getByRole('tab', { name: '邀请记录' }).tap()
  await expect(page.getByText('暂无邀请记录')).toBeVisible()
})
