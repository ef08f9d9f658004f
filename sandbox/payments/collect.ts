import { changeBalance } from './balances'
import { findPayable } from './kinds'
import { allTrades, beginTrade, type Trade } from './trades'

/** The delay until the messaging platform reports a payment. Until then the order looks unpaid. */
const BOOKING_MS = 1500

function book(trade: Trade): void {
  trade.booked = true
  // A second payment stays on record, but the order rejects it.
  try {
    findPayable(trade.payNo).pay()
  } catch {
    console.warn(`[sandbox] ${trade.payNo} was paid once too often`)
  }
}

/** Takes the money of a trade through the messaging platform. Returns false if there is no trade with this id. */
export function collect(id: string): boolean {
  const trade = allTrades().find((one) => one.id === id)
  if (!trade) return false
  if (!trade.paidAt) setTimeout(() => trade.booked || book(trade), BOOKING_MS)
  trade.paidAt ??= Date.now()
  return true
}

/** Pays from the visitor's balance, if there is enough on it. */
export function payFromBalance(payNo: string, visitorId: string): Trade {
  const { amount } = findPayable(payNo)
  changeBalance(visitorId, -amount)
  const trade = Object.assign(beginTrade(payNo, amount), { fromBalance: true, paidAt: Date.now() })
  book(trade)
  return trade
}
