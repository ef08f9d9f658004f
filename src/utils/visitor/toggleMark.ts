import { shallowReactive } from 'vue'
import { useStore } from '@/store'
import { $goLogin } from '../globalMethods/account'
import { tellFailure } from '../requests/tellFailure'

/**
 * What taps on hearts, stars and follows have asked for, but the back end hasn't accepted yet, by a key such as
 * "like-15-8901". `undefined` until the visitor has confirmed it.
 */
const requested = shallowReactive(new Map<string, boolean | undefined>())

/** Another visitor may sign in before there is a response. */
const ofVisitor = (key: string) => `${useStore().token}/${key}`

/** Whether to show a heart as filled: at once after a tap, and permanently once the record says so, as `saved`. */
export const isMarked = (key: string, saved: unknown): boolean =>
  requested.get(ofVisitor(key)) ?? Boolean(Number(saved))

/**
 * Sends the opposite of `saved`, the record's state, and resolves with it; with `undefined` if that fails or the
 * visitor declines. Ignores further taps until then. Update the record in `send`, or as soon as this has resolved.
 */
export async function toggleMark(
  key: string,
  saved: unknown,
  send: (status: 0 | 1) => Promise<unknown>,
  { confirm, failed }: { confirm?: () => Promise<boolean>; failed?: string } = {},
): Promise<0 | 1 | undefined> {
  if (!useStore().token) return void $goLogin()
  const own = ofVisitor(key)
  if (requested.has(own)) return
  requested.set(own, undefined)
  const status = Number(saved) ? 0 : 1
  try {
    if (confirm && !(await confirm())) return
    requested.set(own, Boolean(status))
    await send(status)
    return status
  } catch (error) {
    tellFailure(error, failed)
  } finally {
    requested.delete(own)
  }
}
