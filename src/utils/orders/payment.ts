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

/**
 * Lets the messaging platform collect the payment of an order. Resolves once the visitor has paid, and notes that. A
 * rejection doesn't prove that the payment has failed, as a response can get lost: load the order before you tell the
 * visitor so.
 */
export const requestPayment = (signed: SignedPayment, orderNo: string): Promise<void> =>
  notePaying(orderNo, () => collect(signed))

/**
 * Payments from the balance that the pay service may still make, even if the response was lost or the page reloaded.
 * Until then the order is unpaid, and the visitor can't know whether it will be paid.
 */
const charges = visitorNotes<'sent' | 'lost'>('charging', (state) => (state === 'sent' ? TIMEOUT_MS : PROCESSING_MS))
charges.change('sent', 'lost')
export const isBeingCharged = (orderNo: string): boolean => Boolean(charges.read(orderNo))

/** Pays an order from the visitor's balance by `charge`, and notes that. */
export async function payFromBalance<T>(orderNo: string, charge: () => Promise<T>): Promise<T> {
  charges.write(orderNo, 'sent')
  try {
    const payment = await notePaying(orderNo, charge)
    charges.write(orderNo)
    return payment
  } catch (cause) {
    charges.write(orderNo, cause instanceof RequestFailure ? 'lost' : undefined)
    throw cause
  }
}

/** Notes that the order may be paid until there is an outcome, as the visitor may leave the page during `pay`. */
async function notePaying<T>(orderNo: string, pay: () => Promise<T>): Promise<T> {
  collections.write(orderNo, 'open')
  try {
    const payment = await pay()
    notePayment(orderNo)
    collections.write(orderNo)
    return payment
  } catch (cause) {
    // Unless the response was lost, the visitor has declined, or can't pay here.
    collections.write(orderNo, cause instanceof RequestFailure ? 'lost' : undefined)
    throw cause
  }
}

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

/**
 * The visitor learns of a payment a moment before the seller does. Until the seller knows, the order still looks
 * unpaid, and must neither be paid again nor cancelled.
 */
export const BOOKING_MS = 5 * 60_000
const payments = visitorNotes<true>('paid', BOOKING_MS)
/** Lets open pages learn of a payment. Those that can't reload their order would still ask the visitor to pay it. */
const noted = ref(0)
export function notePayment(orderNo: string): void {
  payments.write(orderNo, true)
  noted.value++
}
export function isBeingBooked(orderNo: string): boolean {
  void noted.value
  return Boolean(payments.read(orderNo))
}

/**
 * On a phone the cashier is another app, which doesn't report what was paid there. An order that was handed over to it
 * may be paid until the visitor is back, however long that takes, and is being booked for a while after that. Before it
 * is paid again or cancelled, `useUnpaidCheck` asks the visitor.
 */
const handOvers = visitorNotes<'away' | 'back'>('handedOver', (visitor) => (visitor === 'away' ? DAY_MS : BOOKING_MS))
export const noteHandOver = (orderNo: string): void => handOvers.write(orderNo, 'away')
export const mayBePaid = (orderNo: string): boolean =>
  isBeingBooked(orderNo) || Boolean(handOvers.read(orderNo) || collections.read(orderNo))

/** Notes that an order may just have been paid: the visitor says so, or the response was lost. */
export const noteUnknownOutcome = (orderNo: string): void => handOvers.write(orderNo, 'back')

/** Notes that the visitor is back from the cashier. Only the first return counts, as others would extend the time. */
export const noteReturn = (): void => handOvers.change('away', 'back')
// If the phone has ended the app in the meantime, the visitor comes back by starting it again.
noteReturn()
document.addEventListener('visibilitychange', () => document.hidden || noteReturn())

/**
 * Payments that are being made on a page of this app. If that page is left or reloaded before there is an outcome, the
 * visitor may have paid all the same. These notes are separate from the hand-overs: declining a payment here says
 * nothing about one that was begun in another app.
 */
const collections = visitorNotes<'open' | 'lost'>('collecting', (state) => (state === 'open' ? DAY_MS : BOOKING_MS))
collections.change('open', 'lost')
