import { ref } from 'vue'
import { decodeQuery, withQuery } from '@/kit/query'
import { showDialog } from '@/kit/ui'
import { hasPlatformPayment, requestPlatformPayment } from '@/kit/wechat'
import type { PlatformPayment } from '@/kit/wechat'
import { settings } from '@/settings'
import { $http, PROCESSING_MS, RequestFailure, TIMEOUT_MS } from '@/utils/requests/http'
import { DAY_MS, visitorNotes } from '@/utils/visitor/visitorNotes'

/** What is paid at the platform's cashier, by the `payType` of its query. ORDER is an order of the operator's shop. */
export const payTypes = { ORDER: 1, ROOM: 2, RECHARGE: 3, GUIDE: 4, PARKING: 5 } as const

/** The query of the platform's cashier, where everything is paid except the vendor's rooms, tickets and goods. */
export interface CashierQuery {
  /** The order's number at the pay service. */
  orderId: string
  /** By default an order of the operator's shop. */
  payType?: (typeof payTypes)[keyof typeof payTypes]
  /** The page after closing the cashier: the platform's orders or a tour guide's. By default the previous page. */
  redirectUrl?: string
  /** The page that opens when a parking fee has been paid. */
  successUrl?: string
  /** The parking fee's own order, which is cancelled if it isn't paid. `isBeingBooked` takes this number. */
  parkOrderId?: string
  discountOrder?: string
  channel?: string
}

/** The cashier's URL, for `$jumpMp`. */
export const cashierUrl = (query: CashierQuery): string =>
  withQuery('/pages/pay/main', { query: JSON.stringify(query) })

/** Returns the number of the order that is paid at this URL of either cashier, or `undefined` for any other page. */
export function payNumberOf(url: string): string | undefined {
  const [route, text = ''] = url.split('?')
  const { orderNo, query = '' } = decodeQuery(text)
  if (route === '/pages/pay/marlix') return orderNo
  if (route !== '/pages/pay/main') return undefined
  try {
    const { parkOrderId, orderId } = JSON.parse(query) as CashierQuery
    return parkOrderId || orderId
  } catch {
    return undefined
  }
}

/** A payment for the messaging platform to collect, signed by a pay service and passed on unchanged. */
export interface SignedPayment extends PlatformPayment {
  /** Only payments of the sandbox have this, so that a browser can simulate the messaging platform. Amount in yuan. */
  tryOut?: { id: string; amount: number }
}

/** Whether `requestPayment` works here. Check this before taking anything besides the money, such as points. */
export const canCollect = (): boolean => settings.TRY_PLATFORM || hasPlatformPayment()

/* ---------- what the phone notes of payments ---------- */

/**
 * The visitor learns of a payment a moment before the seller does. Until the seller knows, the order still looks
 * unpaid, and must neither be paid again nor cancelled. So the phone notes payments by the order's number.
 */
export const BOOKING_MS = 5 * 60_000

/** Payments that have succeeded on a page of this app. */
const payments = visitorNotes<true>('paid', BOOKING_MS)

/**
 * Notes on payments that may have succeeded: "open" while the visitor is paying, then "unknown". Both expire. Earlier
 * releases have saved other names, which count as "open": a visitor may update the app while they are paying.
 */
function openPayments(kind: 'collecting' | 'charging' | 'handedOver', openMs: number, unknownMs: number) {
  const notes = visitorNotes<'open' | 'unknown'>(kind, (state) => (state === 'unknown' ? unknownMs : openMs))
  // The page was reloaded, or the phone has ended the app, while the visitor was paying.
  notes.changeAll('unknown')
  return notes
}

/** Payments that are made on a page of this app. Their notes are deleted once there is an outcome. */
const ownPayments = openPayments('collecting', DAY_MS, BOOKING_MS)

/**
 * Those from the balance get this note as well, only for as long as the pay service may be busy with them: the visitor
 * can't know the outcome yet, while later they are asked.
 */
const charges = openPayments('charging', TIMEOUT_MS, PROCESSING_MS)

/**
 * Payments in another app, such as the cashier on a phone, which doesn't report what was paid there. They are separate
 * from the app's own: declining a payment here says nothing about one that was begun there.
 */
const handOvers = openPayments('handedOver', DAY_MS, BOOKING_MS)

/** Lets open pages learn of a payment. Those that can't reload their order would still ask the visitor to pay it. */
const noted = ref(0)

/** Whether the visitor has paid an order, but the seller may not know it yet. */
export function isBeingBooked(orderNo: string): boolean {
  void noted.value
  return Boolean(payments.read(orderNo))
}

/** How an order that is being booked is shown: its state, and a sentence for the order's own page. */
export const BOOKING_STATE = '支付确认中'
export const BOOKING_NOTICE = '支付结果确认中，请稍候'

/**
 * Whether the visitor has paid an order, or may have paid it, but the seller may not know it yet. Before the order is
 * paid again or cancelled, `useUnpaidCheck` asks them.
 */
export const mayBePaid = (orderNo: string): boolean =>
  isBeingBooked(orderNo) || Boolean(handOvers.read(orderNo) || ownPayments.read(orderNo))

/** Whether the pay service may be charging the balance for an order right now. Nobody must pay it by other means. */
export const isBeingCharged = (orderNo: string): boolean => Boolean(charges.read(orderNo))

export function notePayment(orderNo: string): void {
  payments.write(orderNo, true)
  noted.value++
}

/** Notes that the visitor goes to another app to pay an order. */
export const noteHandOver = (orderNo: string): void => handOvers.write(orderNo, 'open')

/** Notes that an order may just have been paid: the visitor says so, or the response was lost. */
export const noteUnknownOutcome = (orderNo: string): void => handOvers.write(orderNo, 'unknown')

/** Notes that the visitor is back from the cashier. Only the first return counts, as others would extend the time. */
export const noteReturn = (): void => handOvers.changeAll('unknown')
document.addEventListener('visibilitychange', () => document.hidden || noteReturn())

/* ---------- paying on a page of this app ---------- */

/** Makes a payment, and keeps `notes` of it until there is an outcome, as the visitor may leave the page. */
async function pay<T>(orderNo: string, notes: readonly (typeof ownPayments)[], send: () => Promise<T>): Promise<T> {
  const note = (state?: 'open' | 'unknown') => notes.forEach((one) => one.write(orderNo, state))
  note('open')
  try {
    const payment = await send()
    notePayment(orderNo)
    note()
    return payment
  } catch (cause) {
    // Unless the response was lost, the visitor has declined, or can't pay here.
    note(cause instanceof RequestFailure ? 'unknown' : undefined)
    throw cause
  }
}

/** Pays an order from the visitor's balance by `charge`. */
export const payFromBalance = <T>(orderNo: string, charge: () => Promise<T>): Promise<T> =>
  pay(orderNo, [ownPayments, charges], charge)

/**
 * Lets the messaging platform collect the payment of an order. Resolves once the visitor has paid. A rejection doesn't
 * prove that the payment has failed, as a response can get lost: load the order before you tell the visitor so.
 */
export const requestPayment = (signed: SignedPayment, orderNo: string): Promise<void> =>
  pay(orderNo, [ownPayments], () => collect(signed))

async function collect(signed: SignedPayment): Promise<void> {
  if (!signed.tryOut) return requestPlatformPayment(signed)
  const { id, amount } = signed.tryOut
  const agreed = await showDialog({
    title: '微信支付（模拟）',
    content: `￥${amount.toFixed(2)}`,
    confirmText: '确认支付',
  })
  if (!agreed) throw undefined
  await $http.ask(`${settings.ROOT}/sandbox/payment`, { id })
}
