import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { keepFile } from './files'
import { downloadFile, openDocument, uploadFile } from './transfer'

const phone = vi.hoisted(() => ({ asked: [] as string[] }))
vi.mock('@capacitor/filesystem', () => ({
  Directory: {},
  Filesystem: { writeFile: async ({ path }: { path: string }) => ({ uri: `file:///cache/${path}` }) },
}))
vi.mock('@capacitor/file-viewer', () => ({
  FileViewer: {
    async openDocumentFromLocalPath({ path }: { path: string }) {
      phone.asked.push(path)
      throw Object.assign(new Error(), { code: 'OS-PLUG-FLVW-0010' })
    },
  },
}))
vi.mock('@capacitor/app-launcher', () => ({
  AppLauncher: { openUrl: async ({ url }: { url: string }) => ({ completed: phone.asked.push(url) > 0 }) },
}))

/** A request that gets no response unless the test sends one. */
class SilentRequest {
  static last: SilentRequest
  upload: { onprogress?: (event: { loaded: number; total: number }) => void } = {}
  onload?: () => void
  status = 0
  responseText = ''
  abort = vi.fn()
  open() {}
  send() {
    SilentRequest.last = this
  }
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('XMLHttpRequest', SilentRequest)
  vi.stubGlobal('fetch', async () => new Response(new Blob(['photo'], { type: 'image/jpeg' })))
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

async function begin(signal?: AbortSignal) {
  const outcome = uploadFile('/upload', { path: 'blob:photo', signal }).catch((error: Error) => error.name)
  await vi.waitFor(() => expect(SilentRequest.last?.abort).not.toHaveBeenCalled())
  return { outcome, request: SilentRequest.last }
}

it('gives up after a minute without progress', async () => {
  const { outcome, request } = await begin()
  await vi.advanceTimersByTimeAsync(50_000)
  request.upload.onprogress!({ loaded: 1, total: 2 })
  await vi.advanceTimersByTimeAsync(59_000)
  expect(request.abort).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1_000)
  expect(await outcome).toBe('TimeoutError')
  expect(request.abort).toHaveBeenCalled()
})

it('stops the upload when it is cancelled', async () => {
  const stop = new AbortController()
  const { outcome, request } = await begin(stop.signal)
  stop.abort()
  expect(await outcome).toBe('AbortError')
  expect(request.abort).toHaveBeenCalled()
})

const photo = () => new Response(new Blob(['photo'], { type: 'image/jpeg' }))
/** The response of an iPhone's shell for a video, as WebKit returns it. */
const untold = () =>
  Object.defineProperties(new Response(new Blob(['video'])), { status: { value: 0 }, ok: { value: false } })

it.each([
  ['a photo', 'blob:photo', photo(), 'file.jpg', 'image/jpeg'],
  ['a video from an iPhone', 'capacitor://localhost/_capacitor_file_/a.MOV', untold(), 'file.mov', 'video/quicktime'],
  ['an untyped video', keepFile(new File([], 'VID_1.3GP')), new Response(new Blob(['video'])), 'file.3gp', ''],
  ['a photo named after its date', keepFile(new File([], '2026.12.24')), photo(), 'file.jpg', 'image/jpeg'],
  ['an MP4 video from an iPhone', 'capacitor://localhost/_capacitor_file_/a.mp4', untold(), 'file.mp4', 'video/mp4'],
])('uploads %s with the extension and type by which back ends judge it', async (_, path, answer, name, type) => {
  vi.stubGlobal('fetch', async () => answer)
  const added = vi.spyOn(FormData.prototype, 'append')
  void uploadFile('/upload', { path })
  const file = expect.objectContaining({ type, size: 5 })
  await vi.waitFor(() => expect(added).toHaveBeenLastCalledWith('file', file, name))
})

/** A host that sends CORS headers only if there is an `Origin`. An `<img>` has loaded a copy without them. */
const strictHost = async (_: string, { cache }: RequestInit) => {
  if (cache !== 'reload') throw new TypeError('Failed to fetch')
  return photo()
}

it('downloads a picture again if an <img> has loaded a copy without CORS headers', async () => {
  vi.stubGlobal('fetch', strictHost)
  expect(await downloadFile('https://a/1.png')).toMatch(/^blob:/)
})

it('rejects a download that gets an error page, or nothing within a minute', async () => {
  vi.stubGlobal('fetch', async () => new Response('', { status: 404 }))
  await expect(downloadFile('https://a/1.png')).rejects.toThrow('404')

  const silent = vi.fn(
    (_: string, { signal }: RequestInit) =>
      new Promise((_, reject) => signal!.addEventListener('abort', () => reject(signal!.reason as Error))),
  )
  vi.stubGlobal('fetch', silent)
  const outcome = downloadFile('https://a/1.png').catch((error: Error) => error.name)
  await vi.advanceTimersByTimeAsync(60_000)
  expect(await outcome).toBe('TimeoutError')
  expect(silent).toHaveBeenCalledOnce()
})

it.each([
  ['https://app.test/', 'http://pictures.test/1.png', 'https://pictures.test/1.png'],
  ['https://app.test/', 'http://localhost:4173/1.png', 'http://localhost:4173/1.png'],
  ['http://app.test/', 'http://pictures.test/1.png', 'http://pictures.test/1.png'],
])('on %s, downloads %s from %s', async (page, url, asked) => {
  vi.stubGlobal('location', new URL(page))
  const sent = vi.fn(async () => photo())
  vi.stubGlobal('fetch', sent)
  await downloadFile(url)
  expect(sent).toHaveBeenCalledWith(asked, expect.anything())
})

const invoice = { path: 'blob:web-page', url: 'https://a/1.pdf', name: '发票.pdf', plainName: 'invoice.pdf' }

it('opens a document in the browser if the phone has no app for it', async () => {
  vi.useRealTimers()
  vi.stubGlobal('Capacitor', { getPlatform: () => 'android' })
  await openDocument(invoice)
  expect(phone.asked).toEqual(['file:///cache/invoice.pdf', 'https://a/1.pdf'])
})

it('opens a document as a PDF even if the server calls it a web page', async () => {
  vi.useRealTimers()
  vi.stubGlobal('fetch', async () => new Response(new Blob(['<script>'], { type: 'text/html' })))
  const made = vi.spyOn(URL, 'createObjectURL').mockReturnValue('blob:document')
  const opened = vi.spyOn(window, 'open').mockReturnValue(window)
  await openDocument(invoice)
  expect(opened).toHaveBeenCalledWith('blob:document')
  expect((made.mock.lastCall![0] as Blob).type).toBe('application/pdf')
})
