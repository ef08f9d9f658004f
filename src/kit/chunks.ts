import { Lost, markExpected } from './errors'
import { readSession, writeSession } from './session'
import { sleep } from './turns'

/** The files that have loaded or are loading. Each is fetched only once, however many others import it. */
const arriving = new Map<string, Promise<unknown>>([[import.meta.url, Promise.resolve()]])

/** A file has stalled if no data of any file arrives for this long: on a slow connection some wait for their turn. */
const STALLED_S = 15
let arrivals = 0

/** A new release has removed a file of the running one from the server. Reloading the app loads the new release. */
export class CodeGone extends Error {}

/** The release that a reload should have replaced. If the app still runs it, the file is missing for another reason. */
const REPLACED = 'replacedRelease'

/** Whether the server can be reached. Without a network, a reload would end on the browser's own error page. */
export const hasServer = (): Promise<boolean> =>
  Promise.race([
    fetch(location.href, { cache: 'no-store' }).then(
      ({ ok }) => ok,
      () => false,
    ),
    // A connection that has stalled gives no response at all.
    sleep(5000).then(() => false),
  ])

/** Reloads the app because of this error. Call `hasServer` first. */
export function reloadFor(error: unknown): void {
  // This URL identifies the release, as the build names each file by its content.
  if (error instanceof CodeGone) writeSession(REPLACED, import.meta.url)
  location.reload()
}

async function fetchWhole(url: string): Promise<void> {
  const request = new AbortController()
  let [known, quiet] = [arrivals, 0]
  // Count ticks instead of time: while a phone sleeps it receives nothing, but there are no ticks either.
  const clock = setInterval(() => {
    quiet = known === arrivals ? quiet + 1 : 0
    known = arrivals
    if (quiet === STALLED_S) request.abort()
  }, 1000)
  try {
    const response = await fetch(url, { signal: request.signal })
    if (!response.ok) {
      const isGone = response.status === 404 && readSession(REPLACED) !== import.meta.url
      const reason = `${response.status} from ${url}`
      throw isGone ? markExpected(new CodeGone(reason)) : new Lost(reason, response.status)
    }
    const pieces = response.body!.getReader()
    do arrivals++
    while (!(await pieces.read()).done)
  } finally {
    clearInterval(clock)
  }
  // Lets the browser parse the file while the others are still loading. Browsers without `modulepreload` do so later.
  document.head.append(Object.assign(document.createElement('link'), { rel: 'modulepreload', href: url }))
}

function fetchOnce(url: string): Promise<unknown> {
  let file = arriving.get(url)
  if (!file) {
    file = fetchWhole(url).catch((error: unknown) => {
      // Forget the failure, so that the next call retries.
      arriving.delete(url)
      throw error instanceof CodeGone || error instanceof Lost ? error : new Lost(`No ${url}`, undefined, error)
    })
    arriving.set(url, file)
  }
  return file
}

/**
 * The build wraps every `import()` in this, with the files that it needs. They are fetched first, and imported from the
 * browser's cache once all have loaded. Otherwise many browsers would remember a failed import, and not retry it until
 * the document is reloaded.
 */
export async function importFetched<T>(run: () => Promise<T>, files: string[] = [], importer = ''): Promise<T> {
  await Promise.all(files.map((file) => fetchOnce(new URL(file, importer).href)))
  return run()
}
