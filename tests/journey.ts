import { setTimeout as wait } from 'node:timers/promises'
import { expect, test as base, type Locator, type Page } from '@playwright/test'
import type { Fault } from '../sandbox/server/faults'
import type { UserInfo } from '../src/store/types'
import { forget, missing } from './polyfills.ts'
import { unknownCalls } from './sandbox.ts'

interface Journey {
  /** The app starts with a visitor signed in: the first one, or whose phone it is. */
  signIn: (phone?: string) => Promise<void>
  /** What the phone remembers when the app starts: `{ city: { areaCode: '…' } }`. */
  remember: (values: Record<string, unknown>) => Promise<void>
  /** Lets the next calls of a path go wrong. */
  fault: (fault: Fault) => Promise<void>
  /** Asks the sandbox what has happened there. */
  look: <T>(path: string) => Promise<T>
}

/** The browser counts a tap within this time as the second of a double tap. */
const DOUBLE_TAP_MS = 400

/**
 * Lets the visitor tap no quicker than a person who means each tap: the app keeps the second of two quick ones from
 * a page that the first has just opened. For a double tap there is `dblclick`.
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

/** What slides in has to stand before a finger drags it: only taps wait for that by themselves. */
export const untilStill = (element: Locator) => element.click({ trial: true })

/** Holds requests for this URL until the returned function is called. */
export async function holdRequests(page: Page, url: string | RegExp, options?: { times: number }) {
  let release = () => {}
  const released = new Promise<void>((resolve) => (release = resolve))
  await page.route(url, (route) => released.then(() => route.continue()), options)
  return release
}

/** What the phone remembers when the app starts on this page. */
const rememberOn = (page: Page, values: Record<string, unknown>) =>
  page.addInitScript((all) => {
    // Web pages inside the app have a memory of their own, or none.
    if (window !== window.top) return
    for (const [key, value] of Object.entries(all)) localStorage.setItem(key, JSON.stringify(value))
  }, values)

/** The app starts on this page with a visitor signed in: the first one, or whose phone it is. */
export async function signInOn(page: Page, phone?: string, request = page.request) {
  const answer = await request.post('/api/sandbox/signIn', { data: { phone } })
  const { data: userInfo } = (await answer.json()) as { data: UserInfo }
  const mxUserInfo = userInfo.mxResult ? JSON.parse(userInfo.mxResult).retVal : {}
  await rememberOn(page, { token: userInfo.token, userInfo, mxUserInfo })
}

/**
 * A journey has a sandbox of its own. It fails on errors in the app, on calls that the sandbox doesn't know, and where
 * phones that aren't new would fail.
 */
export const test = base.extend<{ journey: Journey }>({
  journey: [
    async ({ context, page, baseURL }, use, { testId, retry }) => {
      await context.addCookies([{ name: 'sandbox', value: `${testId}-${retry}`, url: baseURL }])
      tapLikeAPerson(page)
      await forget(page, missing)
      const errors: Error[] = []
      page.on('pageerror', (error) => errors.push(error))
      // What the content security policy has kept from loading. The app has no handlers in its HTML: those of a text are
      // told of while the text is cleaned of them.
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
