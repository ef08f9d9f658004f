import { readSession, writeSession } from './session'
import { sleep } from './turns'

/** What has arrived, or is on its way: all that a file imports is fetched once, however many share it. */
const arriving = new Map<string, Promise<unknown>>([[import.meta.url, Promise.resolve()]])

/** A file has stalled when for so long nothing has arrived of any: on a slow line some only wait for their turn. */
const PATIENCE_S = 15
let arrivals = 0

/** A new release has removed a file of this one from the server. Reloading the app brings the new release. */
export class CodeGone extends Error {}

/** The release that a reload was to replace. If the app then still runs it, the file is missing for another reason. */
const REPLACED = 'replacedRelease'

/** Whether a reload can bring the app. Without a network it would end on the browser's own page. */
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
  // Seconds are counted, as a phone that sleeps hears nothing.
  const clock = setInterval(() => {
    quiet = known === arrivals ? quiet + 1 : 0
    known = arrivals
    if (quiet === PATIENCE_S) request.abort()
  }, 1000)
  try {
    const response = await fetch(url, { signal: request.signal })
    if (!response.ok) {
      const isGone = response.status === 404 && readSession(REPLACED) !== import.meta.url
      throw new (isGone ? CodeGone : Error)(`${response.status} from ${url}`)
    }
    const pieces = response.body!.getReader()
    do arrivals++
    while (!(await pieces.read()).done)
  } finally {
    clearInterval(clock)
  }
  // Read while the others are still on their way. Browsers that don't know this read it later.
  document.head.append(Object.assign(document.createElement('link'), { rel: 'modulepreload', href: url }))
}

function arrive(url: string): Promise<unknown> {
  let file = arriving.get(url)
  if (!file) {
    file = fetchWhole(url)
    arriving.set(url, file)
    // The next who needs it tries again.
    file.catch(() => arriving.delete(url))
  }
  return file
}

/**
 * The build puts this around every `import()`, with the files that it needs. They are fetched first, and imported from
 * the browser's store once all have arrived: many browsers remember an import that has failed, and never try it again
 * until the document is loaded anew.
 */
export async function importFetched<T>(run: () => Promise<T>, files: string[] = [], importer = ''): Promise<T> {
  await Promise.all(files.map((file) => arrive(new URL(file, importer).href)))
  return run()
}
