/**
 * The build writes this script into the head of `index.html`. If the app's own code fails to load, the first paint
 * looks ready but doesn't work. This script shows an error instead, and reloads the page once the code can be fetched.
 * An earlier reload would end on the browser's own error page.
 */

const RETRY_MS = 3000
/** If nothing has arrived for this long, the code has stalled. It may still arrive, and then the app starts. */
const STALLED_MS = 15_000

const find = (id: string) => document.getElementById(id)
const pause = () => new Promise((resolve) => setTimeout(resolve, RETRY_MS))

async function retry(code: string, isTapped: boolean): Promise<void> {
  // Without `reload` this would wait for the request that has stalled. The whole body is read so that the page finds
  // the code in the cache when it reloads.
  const response = await fetch(code, { cache: 'reload' }).catch(() => undefined)
  await response?.arrayBuffer().catch(() => {})
  // After a release the old code is gone for good. Only a reload finds the new one.
  if (find('lost') && (response?.ok || (response && isTapped))) location.reload()
}

function showRetry(code: string): void {
  // The app has started in the meantime.
  if (!find('lost')) return
  find('start')!.className = ''
  find('lost')!.hidden = false
  const button = find('retry') as HTMLButtonElement
  button.onclick = async () => {
    button.disabled = true
    await Promise.race([retry(code, true), pause()])
    button.disabled = false
  }
}

async function retryUntilLoaded(code: string): Promise<void> {
  showRetry(code)
  while (find('lost')) {
    await pause()
    await retry(code, false)
  }
}

addEventListener(
  'error',
  ({ target }) => {
    if (!(target instanceof HTMLScriptElement)) return
    if (document.readyState !== 'loading') void retryUntilLoaded(target.src)
    else document.addEventListener('DOMContentLoaded', () => retryUntilLoaded(target.src))
  },
  true,
)

let timer = 0
function wait(): void {
  clearTimeout(timer)
  // The last module is the app's: older browsers load the polyfills before it.
  timer = setTimeout(
    () => showRetry([...document.querySelectorAll<HTMLScriptElement>('script[type=module]')].pop()!.src),
    STALLED_MS,
  )
}
wait()
// Restart the time limit with each response: on a slow connection, the home data arrives before the code.
const arrivals = new PerformanceObserver(wait)
arrivals.observe({ type: 'resource' })
addEventListener('load', () => {
  arrivals.disconnect()
  clearTimeout(timer)
})
