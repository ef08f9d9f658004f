import { getCurrentScope, onScopeDispose, ref, shallowRef } from 'vue'
import { offerReload } from '@/kit/overlay'
import { useRetries } from '@/kit/retries'
import { onSignedIn } from '../visitor/onSignedIn'
import { wantsSignIn } from './http'

export interface RequestOptions {
  /**
   * Returns false once a retry of what the network has lost would do harm, which ends the retries. It may change what the
   * visitor is using, or say during an order that its coupon is gone.
   */
  mayRetry?: () => boolean
  /**
   * Runs when a retry has brought the first data by itself: for what the page does after a call of `load`. For a part
   * that only needs the data, watch `data` instead.
   */
  afterRetry?: () => unknown
  /**
   * Also shows the response to an earlier request until a later one arrives. For requests that only get more precise,
   * such as by the visitor's position.
   */
  acceptEarlier?: boolean
}

/**
 * Loads data for a page. Only the response to the newest request counts, and what is on the screen stays if reloading
 * fails: show `data` first, then `error`, then `loading`.
 *
 * What the network has lost is retried by itself, and so is what needs a session, after the sign-in.
 */
export function useRequest<T, Args extends unknown[] = []>(
  send: (...args: Args) => Promise<T>,
  { mayRetry = () => true, afterRetry, acceptEarlier = false }: RequestOptions = {},
) {
  const data = shallowRef<T>()
  const error = shallowRef<unknown>()
  const loading = ref(false)
  let newest = 0
  /** The oldest request whose response still counts. */
  let oldest = 0
  const { begin, retryNow, retryLater } = useRetries()
  if (getCurrentScope()) onScopeDispose(drop)

  const waiting: ((isAnswered: boolean) => void)[] = []
  const settle = (isAnswered: boolean) => waiting.splice(0).forEach((resolve) => resolve(isAnswered))

  /**
   * Loads the data. Waits for the newest request, even if a later call has sent it. Resolves with true if `data` is the
   * response to that request, and with false if the request has failed or was cleared, or if the page has closed. Never
   * rejects: check `error`. A retry may still bring the data: let what follows watch `data`, or see `afterRetry`.
   */
  const load = (...args: Args): Promise<boolean> =>
    new Promise((resolve) => {
      waiting.push(resolve)
      void attempt(args)
    })

  let repeat: () => unknown = () => {}
  // Without a session the visitor couldn't order or use anything, so `mayRetry` doesn't count here.
  onSignedIn(
    () => retryNow(repeat),
    () => wantsSignIn(error.value),
  )

  async function attempt(args: Args): Promise<void> {
    const mine = ++newest
    if (!acceptEarlier) oldest = mine
    loading.value = true
    repeat = () => attempt(args)
    const isRetry = begin()
    const isFirst = data.value === undefined
    // A retry that the visitor hasn't asked for leaves the page as it is until there is a response.
    if (!isRetry) error.value = undefined
    try {
      const response = await send(...args)
      if (mine < oldest) return
      oldest = mine
      data.value = response
      if (mine !== newest) return
      error.value = undefined
    } catch (cause) {
      if (mine !== newest) return
      // Keep the first error, so that pages that show a message for each don't repeat it.
      const willRetry = retryLater(cause, () => mayRetry() && attempt(args))
      if (!willRetry || !error.value) error.value = cause ?? new Error('The request was refused')
      // Part of the work may be code that failed to load, such as the code that draws QR codes.
      offerReload(cause)
    }
    loading.value = false
    settle(!error.value)
    if (isRetry && isFirst && !error.value) afterRetry?.()
  }

  /** Ignores all pending responses. */
  function drop(): void {
    begin()
    oldest = ++newest
    loading.value = false
    settle(false)
  }

  /** Clears what was loaded, and ignores all pending responses. */
  function clear(): void {
    data.value = error.value = undefined
    drop()
  }

  return { data, error, loading, load, clear }
}
