import { getCurrentScope, onScopeDispose, ref, shallowRef } from 'vue'
import { offerReload } from '@/kit/overlay'
import { retryLater } from '@/kit/retryLater'
import { RequestFailure } from './http'

export interface RequestOptions {
  /**
   * Retries also the first request if the network has lost it. For data whose `error` the page doesn't show by
   * `LoadFailed`, which retries by itself. If `false`, retries nothing: for what an order or a payment changes,
   * as a retry while it is being sent would tell the visitor that a coupon or goods are gone.
   */
  autoRetry?: boolean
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
 * What is on the screen may be outdated: the visitor may just have added or cancelled something. So if the network has
 * lost the request for newer data, it is retried after a pause, and when the network is back or has delivered another
 * response.
 */
export function useRequest<T, Args extends unknown[] = []>(
  send: (...args: Args) => Promise<T>,
  { autoRetry, acceptEarlier = false }: RequestOptions = {},
) {
  const data = shallowRef<T>()
  const error = shallowRef<unknown>()
  const loading = ref(false)
  let newest = 0
  /** The oldest request whose response still counts. */
  let oldest = 0
  if (getCurrentScope()) onScopeDispose(drop)

  const waiting: ((isAnswered: boolean) => void)[] = []
  const settle = (isAnswered: boolean) => waiting.splice(0).forEach((resolve) => resolve(isAnswered))

  /**
   * Loads the data. Waits for the newest request, even if a later call has sent it. Resolves with true if `data` is the
   * response to that request, and with false if the request has failed or was cleared, or if the page has closed. Never
   * rejects: check `error`.
   */
  const load = (...args: Args): Promise<boolean> =>
    new Promise((resolve) => {
      waiting.push(resolve)
      void attempt(args, 1)
    })

  async function attempt(args: Args, tries: number): Promise<void> {
    const mine = ++newest
    if (!acceptEarlier) oldest = mine
    loading.value = true
    // A retry that the visitor hasn't asked for leaves the page as it is until there is a response.
    if (tries === 1) error.value = undefined
    try {
      const response = await send(...args)
      if (mine < oldest) return
      oldest = mine
      data.value = response
      if (mine !== newest) return
      error.value = undefined
    } catch (cause) {
      if (mine !== newest) return
      error.value = cause ?? new Error('The request was refused')
      // Part of the work may be code that failed to load, such as the code that draws QR codes.
      offerReload(cause)
      if ((autoRetry ?? data.value !== undefined) && cause instanceof RequestFailure) {
        retryLater(() => void (mine === newest && attempt(args, tries + 1)), tries)
      }
    }
    loading.value = false
    settle(!error.value)
  }

  /** Ignores all pending responses. */
  function drop(): void {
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
