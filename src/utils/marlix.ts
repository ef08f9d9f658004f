import { markKnown } from '@/kit/errors'
import { getStorage as read, setStorage as write } from '@/kit/storage'
import { showToast } from '@/kit/ui'
import { settings } from '@/settings'
import { destinationDate, destinationTime } from '@/utils/dates'
import { isAmount } from '@/utils/filters'
import { $http } from '@/utils/http'
import { listOf } from '@/utils/oddAnswers'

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
  throw markKnown(envelope)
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

/* ---------- cancellation ---------- */

/** How a room or ticket can be cancelled, as its product and order records tell it. */
export interface CancelRule {
  /** "UL" at any time, "NC" never, "DT" free until some hours after the base time, "CC_RULE" by `cancelRules`. */
  cancelCondition?: string | null
  cancelPrehour?: number | null
  cancelRules?: CancelStep[] | null
  /** "SCORE" when paid with points. */
  payMethod?: string | null
}

export interface CancelStep {
  refundMoney?: number | null
  /** In percent. */
  refundRate?: number | null
  /** Hours from the base time; -1 is open. */
  preTime: number
  preTimeEnd: number
}

/** The steps of a rule. One that lacks its hours is left out: it would read as if cancelling were free. */
export const cancelSteps = ({ cancelRules }: Pick<CancelRule, 'cancelRules'>): CancelStep[] =>
  listOf(cancelRules)
    .filter(({ preTime, preTimeEnd }) => isAmount(preTime) && isAmount(preTimeEnd))
    .map(({ preTime, preTimeEnd, refundMoney, refundRate }) => ({
      preTime: Number(preTime),
      preTimeEnd: Number(preTimeEnd),
      refundMoney: Number(refundMoney ?? 0),
      refundRate: Number(refundRate ?? 0),
    }))

/** One row of the cancellation table. */
export interface CancelRow {
  time: string
  discount: string
  discountDesc: string
}

const HOUR_MS = 3_600_000

/** The base time plus some hours, at the destination: "05月01日", the gap, "12:00". */
function hoursAfter(base: string, hours: number, gap: string): string {
  const time = destinationTime(base) + hours * HOUR_MS
  const [, month, day] = destinationDate(time).split('-')
  const clock = new Date(time + 8 * HOUR_MS).toISOString().slice(11, 16)
  return `${month}月${day}日${gap}${clock}`
}

/** The rows that explain a cancellation rule. The base time, "YYYY-MM-DD HH:mm:ss", is today at noon by default. */
export function getCancelDesc(rule: CancelRule, baseTime = ''): CancelRow[] {
  if (Number.isNaN(destinationTime(baseTime))) baseTime = `${destinationDate()} 12:00:00`
  const always = (text: string): CancelRow[] => [{ time: '', discount: text, discountDesc: text }]
  switch (rule.cancelCondition) {
    case 'UL':
      return always('随意取消')
    case 'NC':
      return always('不可取消')
    case 'DT': {
      const time = `${hoursAfter(baseTime, rule.cancelPrehour || 0, ' ')}前`
      return [{ time, discount: '可免费取消', discountDesc: '可免费取消' }]
    }
    case 'CC_RULE':
      return cancelSteps(rule).flatMap((step) => describeStep(step, baseTime, rule.payMethod === 'SCORE'))
    default:
      return []
  }
}

function describeStep(step: CancelStep, baseTime: string, inPoints: boolean): CancelRow[] {
  const at = (hours: number) => (hours === -1 ? '' : hoursAfter(baseTime, hours, ''))
  const start = at(step.preTime)
  const end = at(step.preTimeEnd)
  if (!start && !end) return []
  const time = start && end ? `${start} ~ ${end}` : start ? `${start}内` : `${end}前`

  const rate = step.refundRate || 0
  const money = step.refundMoney || 0
  if (!rate && !money) return [{ time, discount: '取消免费', discountDesc: '取消免费' }]
  const cost = rate > 0 ? `扣除房费${rate}%` : `扣除房费${money}${inPoints ? '积分' : '元'}`
  return [{ time, discount: cost, discountDesc: `取消${cost}` }]
}

/* ---------- storage, as the ticketing, vendor shop and distribution pages know it ---------- */

/** The stored value, or "" where there is none or an empty one. "config" gives the configuration if it names no component. */
export function getStorage<T>(key: string): T | '' {
  if (key === 'config') return (config.componentAppid ? {} : config) as T
  return read<T>(key) || ''
}

export const setStorage = write

/** Empties the value; the key stays. */
export async function removeStorage(key: string): Promise<void> {
  write(key, '')
}
