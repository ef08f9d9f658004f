import { keepFile, nameOf, readAsDataUrl, readFile } from './files'
import { openWebsite } from './phone'
import { isApp } from './system'

/** Uploads and downloads. They fail after 60 s without a response. */
const TIMEOUT_MS = 60_000

export interface UploadOptions {
  /** The file's path, as `choosePictures` and `chooseVideo` return it. */
  path: string
  /** The name of the form field for the file. */
  field?: string
  /** The file's own name, with its extension. */
  name?: string
  fields?: Record<string, string>
  headers?: Record<string, string>
  /** Called with the share that has been sent, from 0 to 1. */
  onProgress?: (share: number) => void
  signal?: AbortSignal
}

export interface UploadResponse {
  status: number
  text: string
}

/** Resolves with any response, whatever its status. Rejects if there is none. */
export async function uploadFile(url: string, options: UploadOptions): Promise<UploadResponse> {
  const { path, field = 'file', name, fields = {}, headers = {}, onProgress, signal } = options
  const file = await readFile(path)
  const form = new FormData()
  for (const [key, value] of Object.entries(fields)) form.append(key, value)
  form.append(field, file, name ?? `file.${endingOf(path, file.type)}`)

  return new Promise((resolve, reject) => {
    // `fetch` doesn't report how much has been sent.
    const request = new XMLHttpRequest()
    request.open('POST', url)
    for (const [key, value] of Object.entries(headers)) request.setRequestHeader(key, value)

    const cancel = () => end(() => reject(new DOMException('The upload was cancelled', 'AbortError')))
    const giveUp = () => end(() => reject(new DOMException(`No response from ${url}`, 'TimeoutError')))
    function end(settle: () => void) {
      clearTimeout(timer)
      signal?.removeEventListener('abort', cancel)
      settle()
      request.abort()
    }

    // A long video takes minutes on a weak signal, so the time limit restarts with each progress event.
    let timer = setTimeout(giveUp, TIMEOUT_MS)
    request.upload.onprogress = ({ loaded, total }) => {
      clearTimeout(timer)
      timer = setTimeout(giveUp, TIMEOUT_MS)
      onProgress?.(total ? loaded / total : 0)
    }
    request.onload = () => end(() => resolve({ status: request.status, text: request.responseText }))
    request.onerror = () => end(() => reject(new Error(`The upload to ${url} failed`)))
    if (signal?.aborted) return cancel()
    signal?.addEventListener('abort', cancel)
    request.send(form)
  })
}

/** Returns a file's extension, by which back ends judge it. Phones don't know the type of each file they provide. */
const endingOf = (path: string, type: string) =>
  /\.(\w?[a-z]\w{1,3})$/.exec(nameOf(path).toLowerCase())?.[1] ?? endings[type] ?? type.split('/')[1] ?? 'bin'
const endings: Partial<Record<string, string>> = { 'image/jpeg': 'jpg', 'video/quicktime': 'mov' }

/** A page that was loaded over HTTPS can't load anything over HTTP, except from the same machine. */
const secure = (url: string) =>
  location.protocol === 'http:' ? url : url.replace(/^http:(?!\/\/(localhost|127\.0\.0\.1)\b)/, 'https:')

/** Downloads a file and returns its path. Rejects if the server responds with anything but the file. */
export async function downloadFile(address: string): Promise<string> {
  const url = secure(address)
  const { status, file } = await (isApp() && isForeign(url) ? fetchByPhone(url) : fetchByBrowser(url))
  if (status !== 200) throw new Error(`${status} from ${url}`)
  return keepFile(file)
}

const isForeign = (url: string) => /^https?:/.test(url) && !url.startsWith(location.origin)

/** The phone's own HTTP client also reaches hosts that send no CORS headers. */
async function fetchByPhone(url: string) {
  const { CapacitorHttp } = await import('@capacitor/core')
  const timeouts = { connectTimeout: TIMEOUT_MS, readTimeout: TIMEOUT_MS }
  const { status, data, headers } = await CapacitorHttp.get({ url, responseType: 'blob', ...timeouts })
  const type = headers['Content-Type'] ?? headers['content-type'] ?? ''
  return { status, file: await readFile(`data:${type};base64,${data}`) }
}

async function fetchByBrowser(url: string) {
  const stop = new AbortController()
  const timer = setTimeout(() => stop.abort(new DOMException(`No response from ${url}`, 'TimeoutError')), TIMEOUT_MS)
  async function get(cache?: RequestCache) {
    const response = await fetch(url, { cache, signal: stop.signal })
    return { status: response.status, file: await response.blob() }
  }
  try {
    return await get().catch((error: unknown) => {
      if (stop.signal.aborted) throw error
      // Many hosts send CORS headers only if a request has an `Origin`. An `<img>` sends none, and the browser would go
      // on using the copy that it has loaded.
      return get('reload')
    })
  } finally {
    clearTimeout(timer)
  }
}

export interface Pdf {
  /** The copy on the phone, and the URL that it was downloaded from. */
  path: string
  url: string
  /** The name of a browser's download, and one in plain letters, by which every phone's viewer can find the file. */
  name: string
  plainName: string
}

/** The viewer plugin's error code for a phone without an app for such files. */
const NO_VIEWER = 'OS-PLUG-FLVW-0010'

/** Opens a PDF in the phone's own viewer, where it can be shared. Without a viewer, the phone's browser saves it. */
export async function openDocument({ path, url, name, plainName }: Pdf): Promise<void> {
  if (isApp()) {
    const [{ Directory, Filesystem }, { FileViewer }] = await Promise.all([
      import('@capacitor/filesystem'),
      import('@capacitor/file-viewer'),
    ])
    const data = await readAsDataUrl(path)
    const { uri } = await Filesystem.writeFile({ path: plainName, data, directory: Directory.Cache })
    return FileViewer.openDocumentFromLocalPath({ path: uri }).catch((error: { code?: string }) => {
      if (error.code === NO_VIEWER) return openWebsite(url)
      throw error
    })
  }
  // Always a PDF, whatever the server says: a web page would run as the app, and could read the visitor's session.
  const document = keepFile(new Blob([await readFile(path)], { type: 'application/pdf' }))
  // Browsers only open a window right after a tap. Otherwise the file goes to the downloads.
  if (!window.open(document)) saveAs(document, name)
}

/** Saves a file in the browser's downloads. */
export function saveAs(path: string, name: string): void {
  const link = document.createElement('a')
  link.href = path
  link.download = name
  link.click()
}
