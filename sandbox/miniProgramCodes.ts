import { toString } from 'qrcode'
import { address, state, vendor, web } from './server'

/**
 * Codes that open a page of the operator's mini program. Here a phone that scans one opens the same page of the app.
 */

interface Code {
  page: string
  param: string
}

const codes = state<Record<string, Code>>('miniProgramCodes', () => ({}))

export default [
  vendor.get<{ imageUrl: string }, Code & { scene: string }>(
    '/api/microSoftWare/admin/getWxacodeUnlimitUrl.json',
    ({ params: { scene, page, param } }) => {
      codes.value[scene] = { page, param }
      return { imageUrl: address(`vendor/static/code/${scene}.svg`) }
    },
  ),
  vendor.get<{ value: string | null }, { scene: string }>('/api/shop/getWxacodeParams', ({ params }) => ({
    value: codes.value[params.scene]?.param ?? null,
  })),
  web.get<never, { file: string }>('vendor/static/code/:file', async ({ params, request }) => {
    const scene = params.file.replace('.svg', '')
    const { page = '' } = codes.value[scene] ?? {}
    const link = `${new URL(request.url).origin}/#/${page}?scene=${scene}`
    return new Response(await toString(link, { type: 'svg' }), { headers: { 'Content-Type': 'image/svg+xml' } })
  }),
]
