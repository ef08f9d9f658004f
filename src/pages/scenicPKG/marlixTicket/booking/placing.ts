import { ref } from 'vue'
import { readSession, writeSession } from '@/kit/session'
import { useStore } from '@/store'
import { destinationTime, serverNow } from '@/utils/dates'
import { RequestFailure } from '@/utils/http'
import type { Envelope } from '@/utils/http'
import { fetchMxOrders } from '@/utils/marlixOrders'
import { fetchTicketOrder } from '../orderApi'
import type { TicketOrderRequest } from '../types'
import { bookOrder } from './api'

/**
 * An order is placed once, whatever happens on the way. Before it is sent the phone notes that it is under way, and the
 * note goes only when it is known what has come of it. If the answer gets lost, or the page is reloaded in between, the
 * member's orders at the vendor tell.
 */
interface Placing {
  /** The number of the order that this page has placed. */
  orderNo?: string
  /** An order of which nobody knows yet whether it was placed. */
  sent?: SentOrder
}

interface Note extends Placing {
  memberId?: string
}

interface SentOrder {
  /** In ms. */
  time: number
  occDate: string
  quantity: number
}

const keyOf = (productCode: string) => `placing/${productCode}`

function readNote(productCode: string): Placing {
  const { memberId, ...placing } = readSession<Note>(keyOf(productCode)) ?? {}
  return memberId === useStore().mxUserInfo.memberId ? placing : {}
}

/** The orders that were placed since the app was started: none of them is one that got lost. */
const KNOWN = 'placedTickets'
const knownOrders = () => readSession<string[]>(KNOWN) ?? []

function writeNote(productCode: string, placing: Placing): void {
  const { memberId } = useStore().mxUserInfo
  writeSession(keyOf(productCode), placing.orderNo || placing.sent ? { ...placing, memberId } : undefined)
}

/** For when the page is closed: the next one may order again. What is still unknown stays noted. */
export const leaveOrder = (productCode: string): void => writeNote(productCode, { sent: readNote(productCode).sent })

const countOf = (lines: { quantity: number }[] | null | undefined) =>
  (lines ?? []).reduce((sum, { quantity }) => sum + quantity, 0)

/** How far the clocks of the vendor and of the operator may be apart. */
const CLOCKS_MS = 10_000
/** The vendor may still be busy with an order whose sender has stopped waiting. */
const LATE_MS = 2000

async function findSent({ time, occDate, quantity }: SentOrder): Promise<string | undefined> {
  const { orderList } = await fetchMxOrders({ channel: 'ticket', pageSize: 3 })
  for (const { orderNo } of orderList ?? []) {
    if (knownOrders().includes(orderNo)) continue
    const order = await fetchTicketOrder(orderNo)
    const isSame = order.occDate.slice(0, 10) === occDate && countOf(order.ticketOrdersList) === quantity
    if (isSame && destinationTime(order.createDatetime) >= time - CLOCKS_MS) return orderNo
  }
  return undefined
}

async function findSentLate(sent: SentOrder): Promise<string | undefined> {
  const found = await findSent(sent)
  if (found) return found
  await new Promise((resolve) => setTimeout(resolve, LATE_MS))
  return findSent(sent)
}

/** Thrown where an order may have been placed, but the network doesn't let us find out. */
export class UnknownOutcome extends Error {}

/**
 * The back end has said no, and not the vendor: it may have given up while the vendor was still busy with the order.
 * Where the session has ended, the vendor was never asked.
 */
const isUnclear = (error: unknown): boolean =>
  Boolean(useStore().token) && !(error instanceof RequestFailure) && !(error as Envelope<unknown>).data

export function usePlacing(productCode: string) {
  const placing = ref(readNote(productCode))
  function note(now: Placing) {
    placing.value = now
    if (now.orderNo) writeSession(KNOWN, [...knownOrders(), now.orderNo])
    writeNote(productCode, now)
  }

  /** Learns what has become of an order whose answer was lost. */
  async function settle(sent: SentOrder): Promise<string | undefined> {
    const orderNo = await findSentLate(sent).catch((cause) => {
      throw useStore().token ? new UnknownOutcome() : cause
    })
    note({ orderNo })
    return orderNo
  }

  /**
   * Places the order. `found`: it is an earlier one, whose answer was lost, and may differ from what is on the screen now.
   */
  async function place(request: TicketOrderRequest): Promise<{ orderNo: string; found?: boolean }> {
    const { sent: lost } = placing.value
    const earlier = lost && (await settle(lost))
    if (earlier) return { orderNo: earlier, found: true }

    const sent = { time: serverNow(), occDate: request.occDate, quantity: countOf(request.ticketOrders) }
    note({ sent })
    try {
      const orderNo = await bookOrder(request)
      note({ orderNo })
      return { orderNo }
    } catch (error) {
      // The visitor reads what the back end has to say. Their next tap finds out what has become of the order.
      if (isUnclear(error)) throw error
      const orderNo = error instanceof RequestFailure ? await settle(sent) : undefined
      if (orderNo) return { orderNo, found: true }
      note({})
      throw error
    }
  }

  return { placing, place }
}
