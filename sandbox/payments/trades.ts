import type { SignedPayment } from '@/utils/payment'
import { state } from '../server'
import { findPayable } from './kinds'

/** The payments that were begun at the platform's pay service. */
export interface Trade {
  id: string
  payNo: string
  /** In fen. */
  amount: number
  /** When the money was taken, in ms. */
  paidAt?: number
  booked?: boolean
}

const trades = state<Trade[]>('platformTrades', () => [])

/** The messaging platform tells of its payments only a moment later. Until then the order looks unpaid. */
const BOOKING_MS = 1500

function book(trade: Trade): void {
  trade.booked = true
  // Who has paid twice has paid twice: the order doesn't take it.
  try {
    findPayable(trade.payNo).pay()
  } catch {
    console.warn(`[sandbox] ${trade.payNo} was paid once too often`)
  }
}

export const allTrades = (): Trade[] => trades.value

export function beginTrade(payNo: string, amount: number): Trade {
  const trade = { id: `T${Date.now()}${trades.value.length}`, payNo, amount }
  trades.value.push(trade)
  return trade
}

/** Takes the money of a trade; false where there is none of this id. */
export function collect(id: string, atOnce = false): boolean {
  const trade = trades.value.find((one) => one.id === id)
  if (!trade) return false
  if (atOnce) book(trade)
  else if (!trade.paidAt) setTimeout(() => trade.booked || book(trade), BOOKING_MS)
  trade.paidAt ??= Date.now()
  return true
}

/** What the messaging platform is asked to collect, in yuan. */
export const signedPayment = (id: string, amount: number): SignedPayment => ({
  timeStamp: `${Math.floor(Date.now() / 1000)}`,
  nonceStr: id.slice(0, 8),
  package: `prepay_id=${id}`,
  signType: 'RSA',
  paySign: 'sandbox',
  tryOut: { id, amount },
})
