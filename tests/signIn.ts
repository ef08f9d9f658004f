import type { Page } from '@playwright/test'

/** Accepts the app's prompt to sign in, and does so by password. The app then returns to where it was. */
export async function signInWhenAsked(page: Page, phone?: string): Promise<void> {
  await page.getByRole('dialog').filter({ hasText: '请先登录' }).getByRole('button', { name: '确定' }).tap()
  await signInHere(page, phone)
}

/** Signs in by password if the app has already opened the sign-in page. */
export async function signInHere(page: Page, phone = '13800001001'): Promise<void> {
  await page.getByRole('button', { name: '手机号登录' }).tap()
  const popup = page.getByRole('dialog').filter({ hasText: '欢迎登录' })
  await popup.getByRole('button', { name: '密码登录' }).tap()
  await popup.getByPlaceholder('请输入手机号').fill(phone)
  await popup.getByPlaceholder('请输入密码').fill('123456')
  await popup.getByLabel('我已阅读并同意').check()
  await popup.getByRole('button', { name: '登录', exact: true }).tap()
}
