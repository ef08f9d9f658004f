import { expect, test } from '@playwright/test'
import type { Page } from '@playwright/test'
import type * as Nav from '@/kit/nav'
import { loseCode } from '../lostCode.ts'

declare global {
  interface Window {
    nav: typeof Nav
    life: string[]
  }
}

const url = '/tests/stack/index.html'
const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true, level: 2 })
const routes = (page: Page) => page.evaluate(() => window.nav.getPages().map((p) => p.route + (p.options.id ?? '')))
const settled = (page: Page, stack: string[]) =>
  expect
    .poll(() => page.evaluate(() => (history.state.pages as [number, string][]).map(([, url]) => url)))
    .toEqual(stack.map((route) => `/${route}`))

test.beforeEach(async ({ page }) => {
  await page.goto(url)
  await expect(heading(page, 'home0')).toBeVisible()
})

test('back, forward and reload in the middle of a stack keep its pages, fields and scroll positions', async ({
  page,
}) => {
  await page.getByText('next').tap()
  await expect(heading(page, 'item1')).toBeVisible()
  await page.getByLabel('item1').fill('typed')
  await page.evaluate(() => document.querySelectorAll('.page-scroller')[1]!.scrollTo(0, 100))
  await page.evaluate(() => window.nav.open('/item', { id: 2 }))
  await page.evaluate(() => window.nav.open('/item', { id: 3 }))
  await expect(heading(page, 'item3')).toBeVisible()

  await page.goBack()
  await expect(heading(page, 'item2')).toBeVisible()
  await page.goBack()
  await expect(heading(page, 'item1')).toBeVisible()
  await expect(page.getByLabel('item1')).toHaveValue('typed')
  expect(await page.evaluate(() => document.querySelectorAll('.page-scroller')[1]!.scrollTop)).toBe(100)

  await page.goForward()
  await expect(heading(page, 'item2')).toBeVisible()
  await page.reload()
  await expect(heading(page, 'item2')).toBeVisible()
  expect(await routes(page)).toEqual(['home', 'item1', 'item2'])
  await page.goForward()
  await expect(heading(page, 'item3')).toBeVisible()
  await page.evaluate(() => window.nav.back(2))
  await expect(heading(page, 'item1')).toBeVisible()
  await settled(page, ['home', 'item?id=1'])
})

test('a page of a visitor’s own record that was closed doesn’t return on back, forward or a reload', async ({
  page,
}) => {
  await page.evaluate(async () => {
    await window.nav.open('/item', { id: 1, whose: 'a' })
    await window.nav.open('/item', { id: 2, whose: 'a' })
    await window.nav.open('/item', { id: 3 })
    await window.nav.open('/item', { id: 4 })
    window.nav.closeOwn()
    await window.nav.back()
  })
  await expect(heading(page, 'item3')).toBeVisible()
  expect(await routes(page)).toEqual(['home', 'item3'])
  await settled(page, ['home', 'item?id=3'])
  await page.goForward()
  await expect(heading(page, 'home0')).toBeVisible()
  await settled(page, ['home'])
  await page.reload()
  await page.evaluate(() => window.nav.open('/item', { id: 5, whose: 'b' }))
  await page.reload()
  await expect(heading(page, 'item5')).toBeVisible()
})

test('a relaunch right after opening pages closes them, and "back" then shows the tab instead of leaving the app', async ({
  page,
}) => {
  await page.evaluate(() => {
    void window.nav.open('/item', { id: 1 })
    void window.nav.open('/item', { id: 2 })
    void window.nav.relaunch('/item', { id: 3 })
  })
  await expect(heading(page, 'item3')).toBeVisible()
  expect(await routes(page)).toEqual(['home', 'item3'])
  await settled(page, ['home', 'item?id=3'])
  expect(await page.evaluate(() => location.hash)).toBe('#/item?id=3')
  await page.goBack()
  await expect(heading(page, 'home0')).toBeVisible()

  await page.evaluate(() => window.nav.relaunch('/item', { id: 4 }))
  await settled(page, ['home', 'item?id=4'])
  await page.evaluate(() => window.nav.relaunch('/mine'))
  await settled(page, ['mine'])
  await page.goBack()
  await expect(page).toHaveURL('about:blank')
})

test('a quick double tap opens one page, and its second tap has no effect there', async ({ page }) => {
  await page.getByText('next').dblclick()
  await expect(heading(page, 'item1')).toBeVisible()
  await page.waitForTimeout(300)
  expect(await routes(page)).toEqual(['home', 'item1'])
})

test('the hooks of pages run in a fixed order', async ({ page }) => {
  await page.evaluate(() => window.nav.open('/item', { id: 1 }))
  await page.evaluate(() => window.nav.replace('/item', { id: 2 }))
  await page.evaluate(() => window.nav.back())
  expect(await page.evaluate(() => window.life)).toEqual([
    'home0 load',
    'home0 show',
    'home0 hide',
    'item1 load 1',
    'item1 show',
    'item1 hide',
    'item1 unload',
    'item2 load 2',
    'item2 show',
    'item2 hide',
    'item2 unload',
    'home0 show',
  ])
})

test('a page whose file fails to load says so and offers a retry', async ({ page, context }) => {
  const find = await loseCode(page, /Broken-[^/]*\.js/)
  const opened = page.evaluate(() =>
    window.nav.open('/broken').then(
      () => 'there',
      () => 'failed',
    ),
  )
  await expect(page.getByText('页面没有加载成功')).toBeVisible()
  expect(await opened).toBe('failed')
  await context.setOffline(true)
  for (let taps = 0; taps < 3; taps++) await page.getByText('重新加载').tap()
  await expect(page.getByText('页面没有加载成功')).toBeVisible()
  await context.setOffline(false)
  find()
  await page.getByText('重新加载').tap()
  await expect(page.getByText('loaded at last')).toBeVisible()
})

test('a page can be left while its file is loading, even if it renders its own title bar', async ({ page }) => {
  await page.route(/Broken-[^/]*\.js/, () => {})
  await page.evaluate(() => void window.nav.open('/broken'))
  await expect(page.getByRole('progressbar')).toBeVisible()
  await page.getByRole('button', { name: '返回' }).tap()
  await expect(page.getByRole('progressbar')).toBeHidden()
  await expect(heading(page, 'home0')).toBeVisible()
})

test('a page that fails in its setup leaves the others usable', async ({ page }) => {
  await page.evaluate(() => window.nav.open('/faulty').catch(() => {}))
  await expect(page.getByText('页面没有加载成功')).toBeVisible()
  await page.getByLabel('返回').last().tap()
  await expect(heading(page, 'home0')).toBeVisible()
})

test('an open popup hides and returns with its page, and "back" closes the popup before it closes the page', async ({
  page,
}) => {
  await page.getByText('popup').tap()
  await page.getByText('show').tap()
  await page.getByText('leave').tap()
  await expect(heading(page, 'item9')).toBeVisible()
  await expect(page.getByText('leave')).toBeHidden()
  await page.getByText('next').last().tap()
  await expect(heading(page, 'item10')).toBeVisible()
  await page.evaluate(() => window.nav.back(2))
  await expect(page.getByText('leave')).toBeVisible()

  await page.goBack()
  await expect(page.getByText('leave')).toBeHidden()
  expect(await routes(page)).toEqual(['home', 'popup'])
  await settled(page, ['home', 'popup'])
  await page.goBack()
  await expect(heading(page, 'home0')).toBeVisible()
})

test('tab pages stay loaded when the tab changes, and all others close', async ({ page }) => {
  await page.getByLabel('home0').fill('typed')
  await page.evaluate(() => window.nav.open('/item', { id: 1 }))
  await page.evaluate(() => window.nav.switchTab('/mine'))
  await expect(heading(page, 'mine0')).toBeVisible()
  expect(await routes(page)).toEqual(['mine'])
  expect(await page.evaluate(() => window.nav.pressBack())).toBe(false)
  await page.evaluate(() => window.nav.open('/home'))
  await expect(page.getByLabel('home0')).toHaveValue('typed')
  expect(
    await page.evaluate(() =>
      window.nav.open('/nowhere').then(
        () => 'there',
        () => 'refused',
      ),
    ),
  ).toBe('refused')
  expect(await routes(page)).toEqual(['home'])
})

test('a URL that is typed opens on top, and an unknown one changes nothing', async ({ page }) => {
  await page.evaluate(() => (location.hash = '#/item?id=5'))
  await expect(heading(page, 'item5')).toBeVisible()
  expect(await routes(page)).toEqual(['home', 'item5'])
  await page.evaluate(() => (location.hash = '#/nowhere'))
  await expect.poll(() => page.evaluate(() => location.hash)).toBe('#/item?id=5')
  await page.goto('about:blank')
  await page.goto(`${url}#/item?id=6%`)
  await expect(heading(page, 'item6%')).toBeVisible()
  await page.getByLabel('返回').tap()
  await expect(heading(page, 'home0')).toBeVisible()
})

test('a page loads more when it is scrolled to its bottom', async ({ page }) => {
  await expect(page.getByText('row 40')).toBeAttached()
  await page.evaluate(() => document.querySelector('.page-scroller')!.scrollTo(0, 1e6))
  await expect(page.getByText('row 60')).toBeAttached()
  await page.evaluate(() => document.querySelector('.page-scroller')!.scrollTo(0, 1e6))
  await expect(page.getByText('row 80')).toBeAttached()
})

test('"back" closes a popup on a page that a link has opened, and then leaves the app', async ({ page }) => {
  await page.goto('about:blank')
  await page.goto(`${url}#/popup`)
  await page.getByText('show').tap()
  const leave = page.getByText('leave')
  for (let times = 0; times < 2; times++) {
    await page.goBack()
    await expect(leave).toBeHidden()
    await page.getByText('show').tap()
  }
  // The history entry that intercepted "back" must never come up for the visitor.
  await leave.tap()
  await expect(heading(page, 'item9')).toBeVisible()
  await page.evaluate(() => window.nav.back())
  await settled(page, ['popup'])
  await page.evaluate(() => window.nav.replace('/item', { id: 1 }))
  await settled(page, ['item?id=1'])
  await page.goBack()
  await expect(page).toHaveURL('about:blank')
})
