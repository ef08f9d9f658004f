import type { SignedPayment } from '@/utils/orders/payment'
import { state } from '../server'
import { changeBalance } from './balances'

/** The payments that were begun at the platform's pay service. */
export interface Trade {
  id: string
  payNo: string
  /** In fen. */
  amount: number
  /** Paid from the visitor's balance, not through the messaging platform. */
  fromBalance?: boolean
  /** When the money was taken, in ms. */
  paidAt?: number
  booked?: boolean
}

const trades = state<Trade[]>('platformTrades', () => [])

export const allTrades = (): Trade[] => trades.value

export function beginTrade(payNo: string, amount: number): Trade {
  const trade = { id: `T${Date.now()}${trades.value.length}`, payNo, amount }
  trades.value.push(trade)
  return trade
}

/** Returns money the way it was paid: to the visitor's balance, or through the messaging platform. */
export function payBack(payNo: string, visitorId: string, amount: number): void {
  if (trades.value.some((trade) => trade.payNo === payNo && trade.fromBalance)) changeBalance(visitorId, amount)
}

/** The payment for the messaging platform to collect. The amount is in yuan. */
export const signedPayment = (id: string, amount: number): SignedPayment => ({
  timeStamp: `${Math.floor(Date.now() / 1000)}`,
  nonceStr: id.slice(0, 8),
  package: `prepay_id=${id}`,
  signType: 'RSA',
  paySign: 'sandbox',
  tryOut: { id, amount },
})
