import { decodeQuery, withQuery } from '@/kit/query'
import { showDialog } from '@/kit/ui'
import { hasPlatformPayment, requestPlatformPayment } from '@/kit/wechat'
import type { PlatformPayment } from '@/kit/wechat'
import { settings } from '@/settings'
import { $http } from '@/utils/http'
import { DAY_MS, visitorNotes } from '@/utils/visitorNotes'

/** What the platform's cashier is opened with. Everything but rooms, tickets and goods of the vendor is paid there. */
export interface CashierQuery {
  /** The number under which the pay service knows the order. */
  orderId: string
  /** 1, also if missing, an order of the platform's; 2 a room; 3 a recharge; 4 a tour guide; 5 a parking fee. */
  payType?: 1 | 2 | 3 | 4 | 5
  /** Where closing the cashier leads: to the platform's orders or to a tour guide's. By default one step back. */
  redirectUrl?: string
  /** Where a paid parking fee leads. */
  successUrl?: string
  /** The fee's own order, which is cancelled when nobody pays it; `isBeingBooked` knows a payment by it. */
  parkOrderId?: string
  discountOrder?: string
  channel?: string
}

/** The cashier's address, for `$jumpMp`. */
export const cashierUrl = (query: CashierQuery): string =>
  withQuery('/pages/pay/main', { query: JSON.stringify(query) })

/** The number of what is paid at this address: of either cashier, or nothing for any other page. */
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

/** What the messaging platform is asked to collect, signed by a pay service and passed on as it stands. */
export interface SignedPayment extends PlatformPayment {
  /** Only the sandbox names its payments, so that a browser can play the platform's part. Amount in yuan. */
  tryOut?: { id: string; amount: number }
}

/** Whether `requestPayment` can collect anything here: ask before something else is taken that goes with the money. */
export const canCollect = (): boolean => settings.TRY_PLATFORM || hasPlatformPayment()

/**
 * Lets the messaging platform collect a payment. Resolves once the visitor has paid. A rejection doesn't prove that
 * they haven't: an answer can get lost, so ask for the order before you say so.
 */
export async function requestPayment(signed: SignedPayment): Promise<void> {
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
 * The visitor learns of a payment a moment before the one who sells. Until then the order still looks unpaid, and must
 * neither be paid again nor cancelled.
 */
export const BOOKING_MS = 5 * 60_000
const payments = visitorNotes<true>('paid', BOOKING_MS)
export const notePayment = (orderNo: string): void => payments.write(orderNo, true)
export const isBeingBooked = (orderNo: string): boolean => Boolean(payments.read(orderNo))

/**
 * On a phone the cashier is another app, which doesn't tell what was paid there. Whatever was handed over to it may be
 * paid until the visitor is back, however long that takes, and is being booked for a while after that. It is neither paid
 * again nor cancelled without a question: `useUnpaidCheck` asks it.
 */
const handOvers = visitorNotes<'away' | 'back'>('handedOver', (visitor) => (visitor === 'away' ? DAY_MS : BOOKING_MS))
export const noteHandOver = (orderNo: string): void => handOvers.write(orderNo, 'away')
export const mayBePaid = (orderNo: string): boolean => isBeingBooked(orderNo) || Boolean(handOvers.read(orderNo))

/** It may have been paid just now: the visitor says so, or the answer was lost. */
export const noteDoubt = (orderNo: string): void => handOvers.write(orderNo, 'back')

/** The visitor is back from wherever they were to pay. Only the first time counts, or it would never end. */
export const noteReturn = (): void => handOvers.change('away', 'back')
// The phone may have ended the app meanwhile: then this is its new start.
noteReturn()
document.addEventListener('visibilitychange', () => document.hidden || noteReturn())
