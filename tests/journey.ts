import { setTimeout as wait } from 'node:timers/promises'
import { expect, test as base, type BrowserContext, type Locator, type Page, type Route } from '@playwright/test'
import type { Fault } from '../sandbox/server/faults'
import type { UserInfo } from '../src/store/types'
import { forget, missing } from './polyfills.ts'
import { unknownCalls } from './sandbox.ts'

interface Journey {
  /** Signs a visitor in before the app starts: the one with this phone number, or the first one. */
  signIn: (phone?: string) => Promise<void>
  /** Puts values into the app's storage before it starts: `{ city: { areaCode: '…' } }`. */
  remember: (values: Record<string, unknown>) => Promise<void>
  /** Makes the next requests to a path go wrong. */
  fault: (fault: Fault) => Promise<void>
  /** Reads what has happened in the sandbox. */
  look: <T>(path: string) => Promise<T>
}

/** The browser counts a tap within this time as the second of a double tap. */
const DOUBLE_TAP_MS = 400

/**
 * Makes taps as slow as those of a person who means each one: the app ignores the second of two quick taps if the first
 * has just opened a page. Use `dblclick` for a double tap.
 */
function tapLikeAPerson(page: Page) {
  const locators = Object.getPrototypeOf(page.locator('body')) as Locator & { isPaced?: true }
  if (locators.isPaced) return
  locators.isPaced = true

  const { tap } = locators
  let last = 0
  locators.tap = async function (this: Locator, options) {
    await wait(Math.max(0, last + DOUBLE_TAP_MS - Date.now()))
    await tap.call(this, options)
    last = Date.now()
  }
}

/** Waits until an element that slides in has stopped. Taps do so by themselves, drags don't. */
export const untilStill = (element: Locator) => element.click({ trial: true })

/** Holds requests for this URL until the returned function is called. */
export async function holdRequests(page: Page, url: string | RegExp, options?: { times: number }) {
  let release = () => {}
  const released = new Promise<void>((resolve) => (release = resolve))
  await page.route(url, (route) => released.then(() => route.continue()), options)
  return release
}

/**
 * Loses the vendor's responses for this path until the returned function is called. After a `fault`, the app may have
 * retried with success before the journey continues.
 */
export async function loseVendor(page: Page, path: string) {
  const url = '**/marlix/*'
  const lose = (route: Route) => (route.request().postData()?.includes(path) ? route.abort() : route.fallback())
  await page.route(url, lose)
  return () => page.unroute(url, lose)
}

/** The latest toast. Check its text, which stays in the document: on a busy machine, the toast itself may be gone. */
export const toast = (page: Page) => page.locator('.van-toast__text')

let remembered = 0

/** Puts values into the app's storage before it starts on this page. After a reload, the app finds its own changes. */
const rememberOn = (page: Page, values: Record<string, unknown>) =>
  page.addInitScript(
    ([mark, all]) => {
      // Web pages inside the app have their own storage, or none.
      if (window !== window.top || sessionStorage.getItem(mark)) return
      sessionStorage.setItem(mark, 'done')
      for (const [key, value] of Object.entries(all)) localStorage.setItem(key, JSON.stringify(value))
    },
    [`remembered-${++remembered}`, values] as const,
  )

/** Signs a visitor in before the app starts on this page: the one with this phone number, or the first one. */
export async function signInOn(page: Page, phone?: string, request = page.request) {
  const response = await request.post('/api/sandbox/signIn', { data: { phone } })
  const { data: userInfo } = (await response.json()) as { data: UserInfo }
  const mxUserInfo = userInfo.mxResult ? JSON.parse(userInfo.mxResult).retVal : {}
  await rememberOn(page, { token: userInfo.token, userInfo, mxUserInfo })
}

/** Opens a link on another phone, which has its own storage. With a phone number, that visitor is signed in there. */
export async function openElsewhere(context: BrowserContext, link: string, phone?: string): Promise<Page> {
  const other = await context.browser()!.newContext()
  await other.addCookies((await context.cookies()).filter(({ name }) => name === 'sandbox'))
  const page = await other.newPage()
  if (phone) await signInOn(page, phone)
  await page.goto(link)
  return page
}

/**
 * Each journey has its own sandbox. It fails on errors in the app, on requests that the sandbox doesn't know, and on
 * features that older phones lack.
 */
export const test = base.extend<{ journey: Journey }>({
  journey: [
    async ({ context, page, baseURL }, use, { testId, retry }) => {
      await context.addCookies([{ name: 'sandbox', value: `${testId}-${retry}`, url: baseURL }])
      tapLikeAPerson(page)
      await forget(page, missing)
      const errors: Error[] = []
      page.on('pageerror', (error) => errors.push(error))
      // Fail if the content security policy has blocked something. Inline event handlers don't count: the app has none,
      // and those of an HTML text are reported while the app removes them.
      page.on('console', (message) => {
        const text = message.text()
        if (text.includes('Content Security Policy') && !text.includes('inline event handler'))
          errors.push(new Error(text))
      })

      await use({
        signIn: (phone) => signInOn(page, phone),
        remember: async (values) => void (await rememberOn(page, values)),
        fault: async (fault) => void (await context.request.post('/api/sandbox/fault', { data: fault })),
        look: async (path) => (await (await context.request.get(`/api/sandbox/${path}`)).json()).data,
      })

      expect(errors).toEqual([])
      expect(await unknownCalls(context.request)).toEqual([])
    },
    { auto: true },
  ],
})

export { expect }
