import { markExpected } from '@/kit/errors'
import { showToast } from '@/kit/ui'
import { settings } from '@/settings'
import { $http } from '../http'

/**
 * The client of Marlix, the vendor of hotels, tickets, member cards and the vendor shop.
 * Its services are reached through a proxy of the operator's back end, never directly.
 */

export const config = {
  hotelGroupCode: settings.HOTEL_GROUP_CODE,
  hotelGroupId: settings.HOTEL_GROUP_ID,
  /** Sent where no hotel is chosen. */
  hotelCode: 0,
  hotelId: 0,
  appid: settings.APPID,
  componentAppid: settings.COMPONENTAPPID,
  wechatAccount: settings.WECHAT_ACCOUNT,
  equipment: 'desktop',
  h5Url: settings.H5_URL,
  proxy: '/guardian',
} as const

/** The vendor's own answer. Money in it is in yuan, switches are "T" and "F". */
export interface MxAnswer<T> {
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

/** Keys among a call's parameters that tell the client how to send them. */
interface MxControls {
  /** The key under which the parameters travel. */
  __paramsKey?: ParamsKey
  /** Resolve with the vendor's whole answer, whether it is a success or not. */
  __custom?: boolean
  /** Send the parameters under both keys. */
  __allParm?: boolean
}

type WholeAnswer = { __custom: true; [parameter: string]: unknown }

type Method = 'post' | 'get' | 'delete'

async function mxRequest<T>(path: string, params: object, method: Method, silent = false): Promise<T | MxAnswer<T>> {
  const { __paramsKey, __custom, ...rest }: MxControls = params
  const key: ParamsKey = __paramsKey ?? (method === 'post' ? 'bodyParams' : 'queryParams')
  const text = JSON.stringify({
    hotelGroupCode: config.hotelGroupCode,
    hotelGroupCodes: config.hotelGroupCode,
    ...rest,
  })
  const envelope = await $http.post<MxAnswer<T>>(`${settings.TQV_API}/marlix/${method}`, {
    path: `${config.proxy}${path.startsWith('/') ? '' : '/'}${path}`,
    ...(rest.__allParm ? { bodyParams: text, queryParams: text } : { [key]: text }),
  })
  const answer = envelope.data
  if (envelope.errorCode === '00000' && answer) {
    if (__custom) return answer
    if (answer.result === 1) return answer.retVal
    const { msg } = answer
    // A moment later, so that an overlay which the caller now ends doesn't take the message along.
    if (msg && !silent) setTimeout(() => showToast(msg), 50)
  }
  throw markExpected(envelope)
}

/**
 * Calls the vendor. Resolves with the `retVal` of a success; with `__custom: true` among the parameters with the whole
 * answer, success or not. Rejects with the envelope, and has then told the visitor what the vendor says.
 * `__paramsKey: 'queryParams'` sends the parameters as a query, `__allParm: true` both ways.
 */
export function mxPost<T = unknown>(path: string, params: WholeAnswer): Promise<MxAnswer<T>>
export function mxPost<T = unknown>(path: string, params?: object): Promise<T>
export function mxPost(path: string, params: object = {}): Promise<unknown> {
  return mxRequest(path, params, 'post')
}

/** As `mxPost`; `silent` keeps the vendor's message from the visitor. */
export function mxGet<T = unknown>(path: string, params: WholeAnswer, silent?: boolean): Promise<MxAnswer<T>>
export function mxGet<T = unknown>(path: string, params?: object, silent?: boolean): Promise<T>
export function mxGet(path: string, params: object = {}, silent = false): Promise<unknown> {
  return mxRequest(path, params, 'get', silent)
}

/** As `mxPost`. */
export function mxDelete<T = unknown>(path: string, params: WholeAnswer): Promise<MxAnswer<T>>
export function mxDelete<T = unknown>(path: string, params?: object): Promise<T>
export function mxDelete(path: string, params: object = {}): Promise<unknown> {
  return mxRequest(path, params, 'delete')
}

/** Asks another of the vendor's systems, by one of its methods: the vendor passes the question on. */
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
