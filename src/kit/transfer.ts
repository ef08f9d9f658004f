/** Files that travel: up with a form, down to the phone. Each gives up after 60 s without an answer. */
const TIMEOUT_MS = 60_000

export interface UploadOptions {
  /** The file's address on the phone, as the choosers of `@/kit/media` give it. */
  path: string
  /** The name of the file's part in the form. */
  field?: string
  /** The file's own name, with its ending. */
  name?: string
  fields?: Record<string, string>
  headers?: Record<string, string>
  /** From 0 to 1. */
  onProgress?: (share: number) => void
  signal?: AbortSignal
}

export interface UploadAnswer {
  status: number
  text: string
}

/** Sends a file as a form. Resolves with whatever the server answers; rejects only without an answer. */
export async function uploadFile(url: string, options: UploadOptions): Promise<UploadAnswer> {
  const { path, field = 'file', name, fields = {}, headers = {}, onProgress, signal } = options
  const file = await (await fetch(path)).blob()
  const form = new FormData()
  for (const [key, value] of Object.entries(fields)) form.append(key, value)
  form.append(field, file, name ?? fileName(path, file.type))

  return new Promise((resolve, reject) => {
    // `fetch` doesn't tell how much has been sent.
    const request = new XMLHttpRequest()
    request.open('POST', url)
    request.timeout = TIMEOUT_MS
    for (const [key, value] of Object.entries(headers)) request.setRequestHeader(key, value)
    request.upload.onprogress = ({ loaded, total }) => onProgress?.(total ? loaded / total : 0)
    request.onload = () => resolve({ status: request.status, text: request.responseText })
    request.onerror = () => reject(new Error(`The upload to ${url} failed`))
    request.ontimeout = () => reject(new DOMException(`The upload to ${url} took too long`, 'TimeoutError'))
    request.onabort = () => reject(new DOMException('The upload was cancelled', 'AbortError'))
    if (signal?.aborted) return request.onabort(new ProgressEvent('abort'))
    signal?.addEventListener('abort', () => request.abort())
    request.send(form)
  })
}

function fileName(path: string, type: string): string {
  const last = path.split(/[?#]/)[0]!.split('/').pop()!
  if (last.includes('.')) return last
  const ending = type.split('/')[1]?.replace('jpeg', 'jpg') ?? 'bin'
  return `${last || 'file'}.${ending}`
}

export interface Download {
  status: number
  /** Where the file now lies: an address for `<img>`, `uploadFile` and `openDocument`. */
  path: string
}

/** Fetches a file. Look at the status: an error page is a file too. */
export async function downloadFile(url: string): Promise<Download> {
  const stop = new AbortController()
  const timer = setTimeout(() => stop.abort(), TIMEOUT_MS)
  try {
    const answer = await fetch(url, { signal: stop.signal })
    return { status: answer.status, path: URL.createObjectURL(await answer.blob()) }
  } finally {
    clearTimeout(timer)
  }
}

/** Shows a downloaded document, such as a PDF, in the phone's own viewer. */
export async function openDocument(path: string): Promise<void> {
  window.open(path)
}
