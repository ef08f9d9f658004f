import { whileLoading } from '@/kit/ui'
import { config, mxGet } from '../marlix/client'
import { getStorage, setStorage } from '../marlix/storage'
import { tellFailure } from '../requests/tellFailure'

/** Codes that open a page of the operator's mini program, for posters. The vendor draws them. */

export interface CodeRequest {
  /** The page that the code opens, without a leading "/". */
  page: string
  /** The parameters for the page, as JSON. */
  param: string
  /** In px. */
  width?: number
  /** With a transparent background. */
  is_hyaline?: boolean
  [wish: string]: unknown
}

const MAX_CODES = 50

/** The picture URLs of codes that were already drawn, each with its `param`; the oldest first. */
const known = () => Object.entries(getStorage<Record<string, string>>('posterInfo') || {})

/** Returns the URL of a code's picture: a known or a new one. `undefined` if that fails, which the visitor is told. */
export async function getPosterInfo(request: CodeRequest): Promise<string | undefined> {
  const found = known().find(([, param]) => param === request.param)
  if (found) return found[0]
  const { hotelCode, hotelGroupCode, appid, componentAppid } = config
  const drawn = mxGet<{ imageUrl?: string | null }>('/api/microSoftWare/admin/getWxacodeUnlimitUrl.json', {
    scene: Math.random().toString(36).slice(-10),
    width: 500,
    auto_color: false,
    is_hyaline: false,
    line_color_r: 0,
    line_color_g: 0,
    line_color_b: 0,
    ...request,
    hotelCode,
    hotelGroupCode,
    appid,
    componentAppid,
  })
  const response = await whileLoading(drawn, '拼命加载中').catch((error) => void tellFailure(error))
  if (!response?.imageUrl) return undefined
  // Another code may have been added in the meantime.
  const codes = Object.entries({ ...Object.fromEntries(known()), [response.imageUrl]: request.param })
  setStorage('posterInfo', Object.fromEntries(codes.slice(-MAX_CODES)))
  return response.imageUrl
}

/** Returns the parameters of a scanned code by the `scene` in the page's query; none if the vendor doesn't know it. */
export async function fetchCodeParams(scene: string): Promise<Record<string, unknown>> {
  const { value } = await mxGet<{ value?: string | null }>('/api/shop/getWxacodeParams', { scene, appid: config.appid })
  try {
    return { ...JSON.parse(value ?? '') }
  } catch {
    return {}
  }
}
