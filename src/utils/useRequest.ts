import { getCurrentScope, onScopeDispose, ref, shallowRef } from 'vue'
import { offerReload } from '@/kit/overlay'
import { RequestFailure, whenAnswered } from './http'

const PAUSE_MS = 3000
const MAX_TRIES = 5

export interface RequestOptions {
  /**
   * For what would be missing without a word, as the page shows no `error` with another try. What the network has lost
   * is asked for again then: after a pause, and when the network has come back or has carried another answer.
   */
  autoRetry?: boolean
}

/**
 * Loads one thing for a page. Only the newest question's answer counts, and what is on the screen stays
 * when loading it anew fails: show `data` first, then `error`, then `loading`.
 */
export function useRequest<T, Args extends unknown[] = []>(
  send: (...args: Args) => Promise<T>,
  { autoRetry = false }: RequestOptions = {},
) {
  const data = shallowRef<T>()
  const error = shallowRef<unknown>()
  const loading = ref(false)
  let newest = 0
  if (getCurrentScope()) onScopeDispose(drop)

  const waiting: ((isAnswered: boolean) => void)[] = []
  const settle = (isAnswered: boolean) => waiting.splice(0).forEach((tell) => tell(isAnswered))

  /**
   * Waits for the newest question, whoever has asked it, and tells whether `data` answers it: not where it has failed
   * or was cleared, or where the page has closed meanwhile. Never rejects: look at `error`.
   */
  const load = (...args: Args): Promise<boolean> =>
    new Promise((resolve) => {
      waiting.push(resolve)
      void attempt(args, 1)
    })

  async function attempt(args: Args, tries: number): Promise<void> {
    const mine = ++newest
    loading.value = true
    error.value = undefined
    try {
      const answer = await send(...args)
      if (mine !== newest) return
      data.value = answer
    } catch (cause) {
      if (mine !== newest) return
      error.value = cause ?? new Error('The request was refused')
      // Such as the code that draws QR codes.
      offerReload(cause)
      if (autoRetry && tries < MAX_TRIES && cause instanceof RequestFailure) {
        const again = () => void (mine === newest && attempt(args, tries + 1))
        if (tries < 3) setTimeout(again, tries * PAUSE_MS)
        whenAnswered(again)
      }
    }
    loading.value = false
    settle(!error.value)
  }

  /** No answer that is still to come counts any more. */
  function drop(): void {
    newest++
    loading.value = false
    settle(false)
  }

  /** Forgets what was loaded and every answer that is still to come. */
  function clear(): void {
    data.value = error.value = undefined
    drop()
  }

  return { data, error, loading, load, clear }
}
