import { whenOnline } from './network'
import { sleep } from './turns'

/** Calls `run` with each picture that has loaded or failed to load. Neither event bubbles. */
function onPicture(type: 'error' | 'load', run: (picture: HTMLImageElement) => void): void {
  document.addEventListener(type, ({ target }) => void (target instanceof HTMLImageElement && run(target)), true)
}

/** The URL as the page has set it, which may be relative or malformed. */
export const urlOf = (picture: HTMLImageElement): string => picture.getAttribute('src') ?? ''

/**
 * Browsers show an icon of their own in place of a picture that failed to load. If the picture is only decorative, and
 * so has no `alt` text, its place stays empty instead.
 */
export function hideBrokenPictures(): void {
  onPicture('error', (picture) => picture.toggleAttribute('data-broken', !picture.alt))
  onPicture('load', (picture) => picture.removeAttribute('data-broken'))
}

/** Reloads pictures that failed to load, unless their component shows something else instead. */
export function reloadBrokenPictures(): void {
  onPicture('error', async (picture) => {
    const src = urlOf(picture)
    const isShown = () => picture.isConnected && urlOf(picture) === src
    // The component notices the failure only now.
    await sleep(0)
    if (src && isShown()) retryPicture(src, () => isShown() && (picture.src = src))
  })
  onPicture('load', (picture) => failures.delete(urlOf(picture)))
}

const MAX_RETRIES = 3
const RETRY_MS = 5000
/** How often each URL has failed since it last loaded. */
const failures = new Map<string, number>()
/** The pictures that wait for the next retry, by URL: a list may show the same file in each row. */
const waiting = new Map<string, (() => void)[]>()

/**
 * Calls `retry` when the network works again, for a picture that has failed to load. Pauses before further attempts,
 * and soon gives up, as the file may be missing.
 */
export function retryPicture(url: string, retry: () => void): void {
  const others = waiting.get(url)
  if (others) return void others.push(retry)
  const earlier = failures.get(url) ?? 0
  if (earlier >= MAX_RETRIES) return
  failures.set(url, earlier + 1)
  const retries = [retry]
  waiting.set(url, retries)
  function retryAll() {
    waiting.delete(url)
    for (const run of retries) run()
  }
  setTimeout(() => whenOnline(retryAll), earlier * RETRY_MS)
}
