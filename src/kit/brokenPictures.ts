import { reactive } from 'vue'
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
}

const MAX_RETRIES = 4
const RETRY_MS = 5000
/** The longest wait for another response after the first retry: a page may need none until the visitor taps something. */
const MAX_WAIT_MS = 30_000
/** What shows the pictures that are being retried, by URL: a list may show the same file in each row. */
const waiting = new Map<string, (() => void)[]>()

/**
 * Loads a picture again that has failed to load, after a pause or when the network works again, and then calls `show`.
 * Until then, the page can go on showing something else: it doesn't flicker if the file is missing. After a few attempts,
 * gives up.
 */
export function retryPicture(url: string, show: () => void): void {
  const others = waiting.get(url)
  if (others) return void others.push(show)
  const shows = [show]
  waiting.set(url, shows)

  function load(tries: number) {
    const picture = new Image()
    picture.onload = () => {
      waiting.delete(url)
      for (const run of shows) run()
    }
    picture.onerror = () => void (tries < MAX_RETRIES ? wait(tries) : waiting.delete(url))
    picture.src = url
  }
  function wait(tries: number) {
    // The network may return during the pause, and report it only once.
    const online = Promise.all([sleep(tries * RETRY_MS), new Promise<void>(whenOnline)])
    // Keep the later attempts for the network's return, however long that takes.
    void Promise.race(tries > 1 ? [online] : [online, sleep(MAX_WAIT_MS)]).then(() => load(tries + 1))
  }
  // A weak signal may have lost only this picture: then no other response follows until the visitor taps something.
  void Promise.race([sleep(RETRY_MS), new Promise<void>(whenOnline)]).then(() => load(1))
}

/**
 * The URLs of pictures that failed to load, for a component that shows something else in their place. `add` also loads
 * them again, and removes those that have come back.
 */
export function useLostPictures() {
  const lost = reactive(new Set<string>())
  function add(url: string): void {
    if (!url || lost.has(url)) return
    lost.add(url)
    retryPicture(url, () => lost.delete(url))
  }
  return { has: (url: string) => lost.has(url), add }
}
