import { address } from './addresses'
import { pictures, uploads } from './calls'
import { refuse } from './refuse'
import { state } from './state'

interface StoredFile {
  owner: string
  type: string
  bytes: ArrayBuffer
}

const files = state<Record<string, StoredFile>>('uploads', () => ({}))

const megabyte = 1024 * 1024
const largest = { image: 10 * megabyte, video: 500 * megabyte, other: 20 * megabyte }

const isWebPage = (type: string) => /html|xml/i.test(type) && !type.startsWith('image/')

/**
 * Uploads are on the back end's host, whose web pages the app takes for the operator's. There an uploaded page could
 * read the session of a visitor who opens it in the app. So browsers are told to run nothing in a file. PDFs are
 * exempt: some browsers wouldn't show them, and none runs them as web pages anyway.
 */
const headersFor = (type: string): HeadersInit => ({
  'Content-Type': type || 'application/octet-stream',
  'X-Content-Type-Options': 'nosniff',
  ...(type !== 'application/pdf' && { 'Content-Security-Policy': 'sandbox' }),
})

/** The upload service, and the files uploaded to it. */
export default [
  uploads.post<string>('upload', async ({ request, visitor }) => {
    // The visitor may cancel the upload.
    const form = await request.formData().catch(() => refuse('上传已中断'))
    const file = form.get('file')
    if (!(file instanceof File) || !file.size) return refuse('请选择要上传的文件')
    if (!form.get('dir') || !form.get('domainId')) refuse('上传参数不完整')
    if (isWebPage(file.type)) refuse('不支持上传该类型的文件')
    const kind = file.type.split('/')[0] as keyof typeof largest
    const limit = largest[kind] ?? largest.other
    if (file.size > limit) refuse(`文件不能超过${limit / megabyte}MB`)
    const extension = /\.\w+$/.exec(file.name)?.[0] ?? ''
    const name = `${Date.now()}${crypto.randomUUID().slice(0, 8)}${extension}`
    files.value[name] = { owner: visitor.id, type: file.type, bytes: await file.arrayBuffer() }
    return address(`img/upload/${name}`)
  }),
  pictures.get<never, { name: string }>('upload/:name', ({ params }) => {
    const file = files.value[params.name]
    if (!file) return new Response('Not Found', { status: 404 })
    return new Response(file.bytes, { headers: headersFor(file.type) })
  }),
]
