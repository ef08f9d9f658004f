import type { Page } from '@playwright/test'
import { expect, test } from './journey.ts'

const MEGABYTES_5 = 5 * 1024 * 1024
/** One pixel. Any bytes after it in the file are ignored. */
const GIF = Buffer.from('R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7', 'base64')

async function chooseAvatar(page: Page, size: number) {
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '修改头像' }).tap()
  await (await chooser).setFiles({ name: 'me.gif', mimeType: 'image/gif', buffer: Buffer.concat([GIF], size) })
}

test('a visitor changes their portrait and nickname, and signs out', async ({ page, journey }) => {
  await journey.signIn()
  await page.goto('/#/pages/myPKG/settings/main')
  await page.getByText('修改昵称').tap()

  const avatar = page.getByRole('button', { name: '修改头像' }).locator('img')
  const nick = page.getByLabel('昵称')
  const save = page.getByRole('button', { name: '保存' })
  await expect(nick).toHaveValue('山野来信')
  await nick.fill(' \u3000 ')
  await save.tap()
  await expect(page.getByText('请输入昵称')).toBeVisible()

  await nick.fill('雾里看山')
  await chooseAvatar(page, MEGABYTES_5)
  await expect(page.getByText('请上传5MB以内的图片')).toBeVisible()
  await page.getByRole('button', { name: '我知道了' }).tap()
  await expect(avatar).toHaveAttribute('src', /avatar\/1001/)
  await chooseAvatar(page, MEGABYTES_5 - 1)
  await expect(avatar).toHaveAttribute('src', /img\/upload/)

  // The visitor returns from the camera or another app. What was typed is still there.
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await nick.fill('山野客服')
  await save.tap()
  await expect(page.getByText('昵称不能使用“客服”字样')).toBeVisible()
  await nick.fill('雾里看山')
  await journey.fault({ path: '/merchant/auth/updateUserInfo', kind: 'failed' })
  // Start to wait before the tap: the message disappears soon.
  const failed = page.getByText('网络错误').waitFor()
  await save.tap()
  await failed
  await expect(nick).toHaveValue('雾里看山')
  const saved = page.getByText('保存成功').waitFor()
  await save.tap()
  await saved
  await expect(page.getByRole('button', { name: /修改昵称.*雾里看山/ })).toBeVisible()
  await expect(page.getByText('13800001001')).toBeVisible()

  await page.getByRole('button', { name: '退出登录' }).tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(page).toHaveURL(/pages\/my\/main/)
  expect(
    await page.evaluate(() => ['token', 'userInfo', 'mxUserInfo'].map((key) => localStorage.getItem(key))),
  ).toEqual(['""', '{}', '{}'])
})

test('a merchant applies to join the platform', async ({ page, journey }) => {
  await page.goto('/#/pages/home/main')
  await page.evaluate(() => (location.hash = '#/pages/myPKG/cooperation/main'))
  const apply = page.getByRole('button', { name: '提交' })
  await apply.tap()
  await expect(page.getByText('请填写姓名')).toBeVisible()

  await page.getByLabel('姓名').fill('田小满')
  await page.getByLabel('经营类目').tap()
  await page.getByRole('button', { name: '确认' }).tap()
  await expect(page.getByLabel('经营类目')).toHaveValue('酒店民宿')
  await apply.tap()
  await expect(page.getByText('所属地区不能为空')).toBeVisible()

  await page.getByLabel('所属地区').tap()
  await page.getByRole('button', { name: '取消' }).tap()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await page.getByLabel('所属地区').tap()
  await page.getByRole('button', { name: /霁川好物馆 霁川市/ }).tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(page.getByLabel('所属地区')).toHaveValue('霁川市霁城区府前街道望川路26号霁川好物馆')
  await page.getByLabel('备注说明').fill('山'.repeat(101))
  await expect(page.getByText('100/100')).toBeVisible()

  await journey.fault({ path: '/cooperation/create', kind: 'refused', message: '暂停受理申请' })
  await apply.tap()
  await expect(page.getByText('暂停受理申请')).toBeVisible()
  const sent = page.waitForRequest(/cooperation\/create/)
  await apply.tap()
  expect((await sent).postDataJSON()).toMatchObject({ type: '酒店民宿', phone: '', latitude: expect.any(Number) })
  await expect(page.getByText('提交成功')).toBeVisible()
  await expect(page).toHaveURL(/home\/main/, { timeout: 10_000 })
})
