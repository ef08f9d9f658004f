import { markExpected } from '@/kit/errors'
import { showToast } from '@/kit/ui'
import { settings } from '@/settings'
import { $http, SUCCESS } from '../requests/http'

/**
 * The client of Marlix, the vendor of hotels, tickets, member cards and the vendor shop.
 * Its services are reached through a proxy of the operator's back end, never directly.
 */

export const config = {
  hotelGroupCode: settings.HOTEL_GROUP_CODE,
  hotelGroupId: settings.HOTEL_GROUP_ID,
  /** Sent if no hotel is chosen. */
  hotelCode: 0,
  hotelId: 0,
  appid: settings.APPID,
  componentAppid: settings.COMPONENTAPPID,
  wechatAccount: settings.WECHAT_ACCOUNT,
  equipment: 'desktop',
  h5Url: settings.H5_URL,
  proxy: '/guardian',
} as const

/** The vendor's own response. Money in it is in yuan, switches are "T" and "F". */
export interface MxResponse<T> {
  /** 1 means success. */
  result: number
  retVal: T
  msg?: string
}

/** One page of a query that sent `firstResult`, the offset of its first item, and `pageSize`. */
export interface MxPage<T> {
  datas: T[]
  totalRows: number
}

type ParamsKey = 'bodyParams' | 'queryParams'

/** Options for this client, which callers pass among the parameters. */
interface MxControls {
  /** The key under which the parameters are sent. */
  __paramsKey?: ParamsKey
  /** Resolve with the vendor's whole response, whether it is a success or not. */
  __custom?: boolean
  /** Send the parameters under both keys. */
  __allParm?: boolean
}

type WholeResponse = { __custom: true; [parameter: string]: unknown }

type Method = 'post' | 'get' | 'delete'

async function mxRequest<T>(path: string, params: object, method: Method, silent = false): Promise<T | MxResponse<T>> {
  const { __paramsKey, __custom, ...rest }: MxControls = params
  const key: ParamsKey = __paramsKey ?? (method === 'post' ? 'bodyParams' : 'queryParams')
  const text = JSON.stringify({
    hotelGroupCode: config.hotelGroupCode,
    hotelGroupCodes: config.hotelGroupCode,
    ...rest,
  })
  const envelope = await $http.post<MxResponse<T>>(`${settings.TQV_API}/marlix/${method}`, {
    path: `${config.proxy}${path.startsWith('/') ? '' : '/'}${path}`,
    ...(rest.__allParm ? { bodyParams: text, queryParams: text } : { [key]: text }),
  })
  const response = envelope.data
  if (envelope.errorCode === SUCCESS && response) {
    if (__custom) return response
    if (response.result === 1) return response.retVal
    const { msg } = response
    // Wait a moment: if the caller closes an overlay now, the message would disappear with it.
    if (msg && !silent) setTimeout(() => showToast(msg), 50)
  }
  throw markExpected(envelope)
}

/**
 * Calls the vendor. Resolves with the `retVal` of a success, or with `__custom: true` among the parameters with the
 * whole response, success or not. Rejects with the envelope, after showing the visitor the vendor's message.
 * `__paramsKey: 'queryParams'` sends the parameters as a query, `__allParm: true` both ways.
 */
export function mxPost<T = unknown>(path: string, params: WholeResponse): Promise<MxResponse<T>>
export function mxPost<T = unknown>(path: string, params?: object): Promise<T>
export function mxPost(path: string, params: object = {}): Promise<unknown> {
  return mxRequest(path, params, 'post')
}

/** As `mxPost`; `silent` doesn't show the visitor the vendor's message. */
export function mxGet<T = unknown>(path: string, params: WholeResponse, silent?: boolean): Promise<MxResponse<T>>
export function mxGet<T = unknown>(path: string, params?: object, silent?: boolean): Promise<T>
export function mxGet(path: string, params: object = {}, silent = false): Promise<unknown> {
  return mxRequest(path, params, 'get', silent)
}

/** As `mxPost`. */
export function mxDelete<T = unknown>(path: string, params: WholeResponse): Promise<MxResponse<T>>
export function mxDelete<T = unknown>(path: string, params?: object): Promise<T>
export function mxDelete(path: string, params: object = {}): Promise<unknown> {
  return mxRequest(path, params, 'delete')
}

/** Calls a method of another of the vendor's systems. The vendor passes the request on. */
export function mxRelay<T = unknown>(
  system: { interfaceFrom: string; interfaceMethod: string; interfaceModule?: string },
  query: object,
): Promise<T> {
  const { hotelGroupCode } = config
  return mxPost<T>('/api/sync/interfaceTransfer.json', {
    config: { ...system, hotelGroupCode, interfaceType: 'POST' },
    query: { hotelGroupCode, ...query },
  })
}
