import { expect, test } from './journey.ts'
import { signInWhenAsked } from './signIn.ts'

test('a member does the daily check-in only once, and completes their profile', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto('/#/pages/myPKG/memberCenter/main')
  await expect(page.getByText('距离升级还差360经验值')).toBeVisible()

  const signIn = page.getByRole('button', { name: '去签到' })
  await journey.fault({ path: '/member/mb-task/completeTask', kind: 'refused', message: '系统繁忙' })
  await signIn.tap()
  await expect(page.getByText('系统繁忙')).toBeVisible()
  await expect(page.getByText('已完成今日签到！')).toHaveCount(0)
  await journey.fault({ path: '/member/mb-task/completeTask', kind: 'lost' })
  await signIn.tap()
  await expect(page.getByText('已完成今日签到！')).toBeVisible()
  // The new figures come by themselves if the first request for them has failed.
  await journey.fault({ path: '/member/mb-user/queryForMbInfo', kind: 'failed' })
  await expect(page.getByText('距离升级还差350经验值')).toBeVisible({ timeout: 15_000 })
  await expect(page.getByText('已完成今日签到！')).toBeHidden()
  await signIn.tap()
  await expect(page.getByText('任务已完成，请下次再来!')).toBeVisible()

  await page.getByRole('button', { name: '积分/经验值明细' }).tap()
  await expect(page.getByText('每日签到').filter({ visible: true }).first()).toBeVisible()
  await page.getByRole('tab', { name: '经验值明细' }).tap()
  await expect(page.getByText('+10', { exact: true }).first()).toBeVisible()
  await page.getByRole('button', { name: '返回' }).tap()

  await page.getByRole('button', { name: '去完善' }).tap()
  await expect(page.getByLabel('学历')).toHaveValue('本科')
  await page.getByLabel('昵称').fill('  ')
  await page.getByRole('button', { name: '保存' }).tap()
  await expect(page.getByText('请输入昵称')).toBeVisible()
  await page.getByLabel('昵称').fill('山野')
  await page.getByLabel('证件号').fill('11010519491231002X')
  await page.getByLabel('兴趣').fill('观云')
  await expect(page.getByLabel('生日')).toHaveValue('1949-12-31')
  const sent = page.waitForRequest(/mb-user\/update/)
  await page.getByRole('button', { name: '保存' }).tap()
  expect((await sent).postDataJSON()).toMatchObject({ nick: '山野', name: '林疏桐', education: '4', interest: '观云' })
  await expect(page).toHaveURL(/memberCenter/)
})

test('a profile that hasn’t loaded can’t be saved', async ({ page, journey }) => {
  await journey.signIn()
  await journey.fault({ path: '/member/mb-user/queryForDetail', kind: 'failed' })
  await page.goto('/#/pages/myPKG/memberInfo/main')
  await expect(page.getByRole('button', { name: '重新加载' })).toBeVisible()
  await expect(page.getByRole('button', { name: '保存' })).toHaveCount(0)
  await page.getByRole('button', { name: '重新加载' }).tap()
  await expect(page.getByLabel('姓名')).toHaveValue('林疏桐')
})

test('anyone can see the offers for members, but only members can open their mall', async ({ page, journey }) => {
  await journey.signIn('13800001002')
  await journey.fault({ path: '/api/hotel/listProductByGoodsCode', kind: 'failed' })
  await page.goto('/#/pages/member/new')
  await page.getByRole('button', { name: '重新加载' }).tap()
  // Goods come first, even if the operator has put other offers before them.
  const offers = page.locator('.offer-card')
  await expect(offers).toHaveCount(6)
  await expect(offers.filter({ hasText: '望川手工月饼礼盒' })).toContainText('168+50积分')
  await expect(offers.last()).toContainText('府前里青年旅舍')
  await offers.filter({ hasText: '云隐山成人票' }).tap()
  await expect(page).toHaveURL(/marlixTicket\/info\?productCode=YYS-A/)
  await page.goBack()

  await page.getByRole('button', { name: '会员商城' }).tap()
  await page.getByRole('button', { name: /加入企业微信群咨询/ }).tap()
  await expect(page.getByRole('img', { name: '会员群二维码' })).toBeVisible()
})

test('a link to a member’s own records opens them after the sign-in', async ({ page }) => {
  await page.goto('/#/pages/myPKG/memberRecord/main')
  await signInWhenAsked(page)
  await expect(page.getByText('每日签到').first()).toBeVisible()
  await expect(page.getByText('860分')).toBeVisible()
})
