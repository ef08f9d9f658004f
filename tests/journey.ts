import { expect, test as base } from '@playwright/test'
import type { Fault } from '../sandbox/server/faults'
import type { UserInfo } from '../src/store/types'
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

/** A journey has a sandbox of its own. It fails on errors in the app, and on calls that the sandbox doesn't know. */
export const test = base.extend<{ journey: Journey }>({
  journey: [
    async ({ context, page, baseURL }, use, { testId }) => {
      await context.addCookies([{ name: 'sandbox', value: testId, url: baseURL }])
      const errors: Error[] = []
      page.on('pageerror', (error) => errors.push(error))

      const remember = (values: Record<string, unknown>) =>
        page.addInitScript((all) => {
          // Web pages inside the app have a memory of their own, or none.
          if (window !== window.top) return
          for (const [key, value] of Object.entries(all)) localStorage.setItem(key, JSON.stringify(value))
        }, values)

      await use({
        signIn: async (phone) => {
          const answer = await context.request.post('/api/sandbox/signIn', { data: { phone } })
          const { data: userInfo } = (await answer.json()) as { data: UserInfo }
          const mxUserInfo = userInfo.mxResult ? JSON.parse(userInfo.mxResult).retVal : {}
          await remember({ token: userInfo.token, userInfo, mxUserInfo })
        },
        remember: async (values) => void (await remember(values)),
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
