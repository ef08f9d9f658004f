import { toValue } from 'vue'
import type { MaybeRefOrGetter } from 'vue'
import { useBlockBack, useDialog, useIsOpen, usePageKey } from '@/kit/page'
import { sleep } from '@/kit/turns'
import { useStore } from '@/store'
import { destinationTime, serverNow } from '@/utils/dates'
import { jAlert3 } from '@/utils/globalMethods/messages'
import { PROCESSING_MS, RequestFailure, TIMEOUT_MS, wantsSignIn } from '@/utils/requests/http'
import { assertCorrectionsSaved, isOutcomeUnknown } from '@/utils/requests/lostAnswers'
import { knownOrders, orderNotes, usePageOrder } from './orderNotes'
import type { OrderNote } from './orderNotes'

/** An entry in the list of the visitor's orders. */
export interface PlacedOrder {
  orderNo: string
  /** In the back end's format. */
  placedAt?: string | null
}

/** How one kind of order is sent, and found again among the visitor's orders. */
export interface OrderKind<Request, Facts, Order extends PlacedOrder> {
  /** Called before each order is sent. If it rejects, nothing is ordered. */
  check?: (request: Request) => Promise<unknown>
  /** Resolves with the order's number. */
  send: (request: Request) => Promise<string>
  /**
   * The back end only forwards the order to the vendor, and may report a refusal although the vendor has accepted it.
   */
  relayed?: boolean
  /**
   * What the order can be recognised by. Only plain values, as they have to outlive a reload. Of an order that is sent,
   * these are the facts after `check`, which may load some of them.
   */
  factsOf: (request: Request) => Facts
  /** The visitor's newest orders of this kind. It may leave out those whose numbers the phone knows. */
  fetchNewest: (isKnown: (orderNo: string) => boolean) => Promise<Order[]>
  /** Whether an order is for the same thing as the one that was sent. Its time has already been checked. */
  isSame: (order: Order, facts: Facts) => boolean
  /**
   * The page has more to show than the order's number. Call `showed` once the visitor has seen the outcome of the
   * order: until then, a page that is opened again returns to that order, or asks before it places another one.
   */
  isShownLater?: boolean
  /** The words for the order, for placing it, and for the list that shows it later. By default for an "订单". */
  words?: readonly [order: string, toOrder: string, list: string]
}

interface Outcome<Facts> {
  orderNo: string
  /** True for an earlier order whose response was lost. It may differ from what is on the screen now. */
  found: boolean
  /** True if the form is for something else, or filled in differently. The visitor may still need it: keep its draft. */
  isOther: boolean
  /** What was ordered. */
  facts: Facts
}

/** How far the clocks of the servers that take the order may differ. */
const CLOCKS_MS = 10_000
/** Most orders whose response was lost are in the list after this long. */
const SOON_MS = 2000

/** Orders that are still waiting for their response, by `sentAt`. Their pages may have been closed, but not the app. */
const awaited = new Set<number>()

/** Identifies a form without its names and phone numbers, which the phone's notes mustn't contain. */
function checksum(form: unknown): number {
  let sum = 0
  for (const character of JSON.stringify(form)) sum = Math.imul(sum ^ character.codePointAt(0)!, 0x01000193)
  return sum
}

/**
 * Places an order only once, even if the response is lost or the page is reloaded. Blocks "back" until there is a
 * response. Before the order is sent, the phone notes that it is in progress, and keeps this note until the outcome is
 * known. If the response is lost, or the page is reloaded in the meantime, the visitor's orders show the outcome.
 * `name` is what is ordered, such as "ticket/4711", whatever the day and the quantity: an order for something else
 * doesn't have to wait.
 *
 * `orderNo` is the order that this page has placed, also after a reload. A form ends with its order: put it into
 * `OrderOnce`, which replaces it with a link to the order.
 */
export function useOrderPlacing<Request, Facts, Order extends PlacedOrder>(
  name: MaybeRefOrGetter<string>,
  kind: OrderKind<Request, Facts, Order>,
) {
  type Note = OrderNote<Facts>
  const store = useStore()
  const page = usePageKey()
  const orderNo = usePageOrder()
  const isOpen = useIsOpen()
  const ask = useDialog()
  const blockBack = useBlockBack()
  const [what, toOrder, list] = kind.words ?? ['订单', '下单', '我的订单']

  /* ---------- the phone's notes ---------- */

  /** The owner of the notes. Stays the same if another visitor signs in before the response arrives. */
  let visitor = ''
  const readNotes = () => orderNotes.list(visitor) as Note[]
  const findOwn = () => readNotes().find((note) => note.page === page)
  /** Reads a note again. `undefined` if it was deleted, or if its page has sent another order since. */
  const reread = (note: Note) => readNotes().find((one) => one.page === note.page && one.sentAt === note.sentAt)
  const write = (note: Note) => orderNotes.write(`${note.page}`, note, visitor)
  const forget = (note: Note) => orderNotes.write(`${note.page}`, undefined, visitor)
  const markSeen = (note: Note) => reread(note) && write({ ...note, isSeen: true })

  /**
   * The order whose outcome the visitor didn't know when they opened this page. If another page has told them since, they
   * may have missed it: this page still asks before it orders the same.
   */
  let pending: Note | undefined

  /* ---------- placing an order ---------- */

  /**
   * Sends the order. Resolves with `undefined` if it's still unknown whether the order was placed, which the visitor is
   * told. The visitor may leave the page while a lost order is being looked for: then nothing new is ordered.
   *
   * `choices` is all that the visitor has chosen and typed, including what isn't in `name`. It can be left out if the
   * request contains nothing else. Prices and the best coupon don't belong to it: they change by themselves, and a retry
   * mustn't look like another order.
   */
  async function place(request: Request, choices: unknown = request): Promise<Outcome<Facts> | undefined> {
    assertCorrectionsSaved()
    const chosen = checksum(choices)
    // The visitor may take their time to answer a question: check again what has been ordered since.
    for (let earlier = findUnsettled() ?? (pending && reread(pending)); earlier; earlier = findUnsettled()) {
      const placed = earlier.orderNo ? earlier : await findLost(earlier)
      const shown = placed && (await offer(placed, chosen))
      // While there is still a note on the lost order, its outcome is unknown, and the visitor knows how to go on.
      if (shown || !isOpen() || (!placed && reread(earlier))) return shown
    }
    if (kind.check) await blockBack(() => kind.check!(request))
    return send(request, chosen)
  }

  async function send(request: Request, choices: number): Promise<Outcome<Facts> | undefined> {
    const sentAt = serverNow()
    const lostAt = Date.now() + TIMEOUT_MS
    const sent = { name: toValue(name), page, choices, facts: kind.factsOf(request), sentAt, lostAt, orderNo: '' }
    write(sent)
    awaited.add(sentAt)
    try {
      const number = await blockBack(() => kind.send(request)).finally(() => awaited.delete(sentAt))
      if (!number) throw new RequestFailure('The response to an order has no order number')
      return keep({ ...sent, orderNo: number })
    } catch (error) {
      const noted = reread(sent)
      // Another page has found the order, or has ordered again because there was none.
      if (noted?.orderNo) return keep(noted, true)
      if (!noted) throw error
      // If the session had expired, the order wasn't processed at all.
      if (wantsSignIn(error) || !isOutcomeUnknown(error, kind.relayed)) {
        forget(sent)
        throw error
      }
      const lost = { ...sent, lostAt: Date.now() }
      write(lost)
      // The visitor reads the back end's message. Their next tap finds out the outcome of the order.
      if (!(error instanceof RequestFailure) || !store.token) throw error
      let found = await lookUp(lost).catch(() => undefined)
      if (!found) {
        await sleep(SOON_MS)
        found = await findLost(lost)
      }
      return found && keep(found, true)
    }
  }

  /** Notes that this page shows the order from now on. */
  function keep(order: Note, found = false, isOther = false): Outcome<Facts> {
    knownOrders.write(order.orderNo, true, visitor)
    // The visitor may already have seen the order on another page.
    write({ ...order, page, isShown: false, isSeen: reread(order)?.isSeen })
    if (order.page !== page) markSeen(order)
    if (!kind.isShownLater) showed()
    pending = undefined
    return { orderNo: order.orderNo, facts: order.facts, found, isOther }
  }

  /** Call when the visitor has seen the outcome of the order: the same can then be ordered again. */
  function showed(): void {
    const own = findOwn()
    if (!own?.orderNo) return
    orderNo.value = own.orderNo
    if (document.visibilityState !== 'hidden') return void markSeen(own)
    // Another app is in front. The visitor sees the order when they come back to this page, but misses a message.
    write({ ...own, isShown: true })
    if (isOpen()) document.addEventListener('visibilitychange', () => markSeen(own), { once: true })
  }

  /** Call if an order has failed after it was accepted: another one may then be placed. */
  function drop(): void {
    const own = findOwn()
    for (const note of readNotes()) if (note.sentAt === own?.sentAt) forget(note)
  }

  /* ---------- earlier orders ---------- */

  /** Returns an order with this `name` whose outcome the visitor may not know. This page's own one takes precedence. */
  function findUnsettled(): Note | undefined {
    visitor = store.userInfo.id ?? ''
    const orders = readNotes().filter((note) => note.name === toValue(name))
    const own = orders.find((note) => note.page === page)
    // Its order counts until the page shows it, even if the visitor has seen it elsewhere.
    const order = own && own.orderNo !== orderNo.value ? own : orders.find((note) => !note.isSeen && note !== own)
    if (!order || order.orderNo) return order
    // The response was lost with the page that sent the order, unless that page was only closed and is still waiting.
    // Or the phone's clock was set back.
    const latest = Date.now() + (awaited.has(order.sentAt) ? TIMEOUT_MS : 0)
    if (order.lostAt <= latest) return order
    const lost = { ...order, lostAt: latest }
    write(lost)
    return lost
  }

  /** Looks for a lost order in the visitor's list. Returns its note with the `orderNo`, or `undefined`. */
  async function lookUp(lost: Note): Promise<Note | undefined> {
    const isKnown = (number: string) => Boolean(knownOrders.read(number, visitor))
    const isOlder = ({ placedAt }: Order) => destinationTime(placedAt ?? '') < lost.sentAt - CLOCKS_MS
    const orders = await kind.fetchNewest(isKnown)
    // Another search may have ended in the meantime. If it found nothing, the newest order may be another page's.
    const noted = reread(lost)
    if (!noted || noted.orderNo) return noted
    const found = orders.find((order) => !isKnown(order.orderNo) && !isOlder(order) && kind.isSame(order, lost.facts))
    return found && { ...lost, orderNo: found.orderNo }
  }

  /**
   * Looks up an order whose response was lost. If it isn't there yet, tells the visitor how to go on. If the server can no
   * longer be processing it, forgets it: another one can then be placed.
   */
  async function findLost(lost: Note): Promise<Note | undefined> {
    try {
      const found = await lookUp(lost)
      if (found || !reread(lost)) return found
    } catch (error) {
      if (!store.token) throw error
      tellUnclear(`网络不给力，还不知道${what}是否已提交。请在网络恢复后再点一次，不会重复${toOrder}。`)
      return undefined
    }
    const seconds = Math.ceil((lost.lostAt + PROCESSING_MS - Date.now()) / 1000)
    if (seconds <= 0) forget(lost)
    else tellUnclear(`暂未查到您的${what}，可能还在处理中。请在${seconds}秒后再点一次，不会重复${toOrder}。`)
    return undefined
  }

  /** A visitor who has left the page can't retry there: refer them to their orders. */
  const tellUnclear = (advice: string) =>
    jAlert3(isOpen() ? advice : `您的${what}可能还在处理中，请稍后到“${list}”中查看。`)

  /**
   * Returns an earlier order for this page to show. If the visitor has seen it elsewhere, or if it was sent from another
   * page or with other choices, they may want another one. So ask them first, and return `undefined` if they do, or if
   * they have left the page.
   */
  async function offer(earlier: Note, choices = earlier.choices): Promise<Outcome<Facts> | undefined> {
    const isOther = earlier.choices !== choices
    if (earlier.isSeen || earlier.page !== page || isOther) {
      const content = `您之前的${what}已提交，是否再次${toOrder}？`
      const isWanted = await ask({ content, cancelText: `查看${what}`, confirmText: `再次${toOrder}` })
      // If the page has closed, the dialog has closed with it, and the next page has to ask again.
      if (!isOpen()) return undefined
      if (isWanted) {
        pending = undefined
        knownOrders.write(earlier.orderNo, true, visitor)
        if (earlier.page === page) forget(earlier)
        else markSeen(earlier)
        return undefined
      }
    }
    return keep(earlier, true, isOther)
  }

  async function findEarlier(): Promise<Note | undefined> {
    const earlier = findUnsettled()
    return earlier?.orderNo ? earlier : earlier && lookUp(earlier).catch(() => undefined)
  }

  /**
   * Returns an order whose response was lost, or whose outcome the visitor hasn't seen, if there is one by now. For a
   * page that was opened again, or that can no longer offer what was ordered.
   */
  async function recover(): Promise<Outcome<Facts> | undefined> {
    const earlier = await findEarlier()
    return earlier && keep(earlier, true)
  }

  /**
   * Like `recover`, but asks the visitor first if the order was sent from another page, or with other `choices`.
   * `undefined` if they want another one.
   */
  async function offerEarlier(choices?: unknown): Promise<Outcome<Facts> | undefined> {
    const earlier = await findEarlier()
    return earlier && offer(earlier, choices === undefined ? undefined : checksum(choices))
  }

  // If a reload has lost the response, the visitor's wait for the order begins now, not with their first tap.
  pending = findUnsettled()
  return { orderNo, place, recover, offerEarlier, showed, drop }
}
