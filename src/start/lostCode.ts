/**
 * The build writes this into the head of `index.html`. Where the network has lost the app's own code, the first paint
 * would look alive and do nothing: this says so, and loads anew once the code can be fetched. A reload before that would
 * end on the browser's own page.
 */

const PAUSE_MS = 3000
/** Where nothing has arrived for so long, the code has stalled. It may still come, and the app then starts. */
const PATIENCE_MS = 15_000

const find = (id: string) => document.getElementById(id)
const pause = () => new Promise((resolve) => setTimeout(resolve, PAUSE_MS))

async function retry(code: string, isAsked: boolean): Promise<void> {
  // Asked anew, as it would wait for a request that has stalled; and fetched whole, so that the reload finds it here.
  const answer = await fetch(code, { cache: 'reload' }).catch(() => undefined)
  await answer?.arrayBuffer().catch(() => {})
  // After a release the old code is gone for good. Only a reload finds the new one.
  if (find('lost') && (answer?.ok || (answer && isAsked))) location.reload()
}

function tell(code: string): void {
  // Not if the app has started.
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

async function tellLost(code: string): Promise<void> {
  tell(code)
  while (find('lost')) {
    await pause()
    await retry(code, false)
  }
}

addEventListener(
  'error',
  ({ target }) => {
    if (!(target instanceof HTMLScriptElement)) return
    if (document.readyState !== 'loading') void tellLost(target.src)
    else document.addEventListener('DOMContentLoaded', () => tellLost(target.src))
  },
  true,
)

let timer = 0
function wait(): void {
  clearTimeout(timer)
  // Older phones have another module before the app's.
  timer = setTimeout(
    () => tell([...document.querySelectorAll<HTMLScriptElement>('script[type=module]')].pop()!.src),
    PATIENCE_MS,
  )
}
wait()
// On a slow line the home data comes first.
const arrivals = new PerformanceObserver(wait)
arrivals.observe({ type: 'resource' })
addEventListener('load', () => {
  arrivals.disconnect()
  clearTimeout(timer)
})
