import { getCurrentScope, hasInjectionContext, inject, onScopeDispose } from 'vue'
import { Lost } from './errors'
import { top } from './nav'
import { whenOnline } from './network'
import { entryKey } from './page'

const FIRST_PAUSE_MS = 3000
const MAX_PAUSE_MS = 60_000
/** On a weak signal, the page in front must not have to wait for the others. */
const COVERED_PAUSE_MS = 3000
/** A slow upload has timed out, or a crowd has sent too many requests. Other statuses below 500 stay as they are. */
const PASSING = [408, 429]
/** How often other responses trigger a retry during a pause. If it fails all the same, only the pause counts. */
const MAX_ONLINE_RETRIES = 3

/**
 * Retries by itself what the network has lost: after pauses that grow up to a minute, and at once when the network works
 * again. Ends with the component that calls it.
 */
export function useRetries() {
  const scope = getCurrentScope()
  const page = hasInjectionContext() ? inject(entryKey, undefined) : undefined
  /** Since the last success. */
  let failures = 0
  let hasFailed = false
  let onlineRetries = 0
  let isRetry = false
  /** Set while a retry is pending. */
  let timer: ReturnType<typeof setTimeout> | undefined
  let stopListening = () => {}

  function cancel(): void {
    clearTimeout(timer)
    timer = undefined
    stopListening()
  }
  if (scope) onScopeDispose(cancel)

  /**
   * Call this at the start of each attempt, as it replaces a pending retry. Returns true if the attempt is a retry that
   * the visitor hasn't asked for.
   */
  function begin(): boolean {
    cancel()
    if (!hasFailed) failures = 0
    if (!isRetry) onlineRetries = 0
    hasFailed = false
    return isRetry
  }

  function retryNow(retry: () => unknown): void {
    isRetry = true
    void retry()
    isRetry = false
  }

  /**
   * Call this when an attempt has failed, or a part of it: one retry serves them all. Returns false if a retry wouldn't
   * help, as after a refusal.
   */
  function retryLater(error: unknown, retry: () => unknown): boolean {
    hasFailed = true
    if (!(error instanceof Lost)) return false
    // A request that is wrong stays wrong.
    const { status = 500 } = error
    if (status < 500 && !PASSING.includes(status)) return false
    if (scope && !scope.active) return false
    if (timer) return true
    const start = () => {
      cancel()
      retryNow(retry)
    }
    const run = () => {
      cancel()
      if (page && page !== top.value) timer = setTimeout(start, COVERED_PAUSE_MS)
      else start()
    }
    const runAfterPause = () => {
      onlineRetries = 0
      run()
    }
    timer = setTimeout(runAfterPause, Math.min(FIRST_PAUSE_MS * 2 ** failures++, MAX_PAUSE_MS))
    // A server that reports an error isn't helped by more requests.
    if (!error.status && onlineRetries < MAX_ONLINE_RETRIES) {
      stopListening = whenOnline(() => {
        onlineRetries++
        // The next pause only grows after a whole one.
        failures--
        run()
      })
    }
    return true
  }

  return { begin, retryNow, retryLater }
}
