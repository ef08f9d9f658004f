import { computed, shallowRef, toValue } from 'vue'
import type { MaybeRefOrGetter } from 'vue'
import { useBlockBack, useIsOpen, usePageKey } from '@/kit/page'
import { sleep } from '@/kit/turns'
import { useStore } from '@/store'
import { destinationTime, serverNow } from '@/utils/dates'
import { jAlert3 } from '@/utils/globalMethods/messages'
import { RequestFailure, TIMEOUT_MS, wantsSignIn } from '@/utils/http'
import { assertCorrectionsSaved, isOutcomeUnknown } from '@/utils/lostAnswers'
import { visitorNotes } from '@/utils/visitorNotes'

/** An order as the visitor's orders tell of it. */
export interface PlacedOrder {
  orderNo: string
  /** As the back end writes it. */
  placedAt?: string | null
}

/** How one kind of order is sent, and found again among the visitor's orders. */
export interface OrderKind<Request, Facts, Order extends PlacedOrder> {
  /** Asked ahead of every order. Where it rejects, nothing is ordered. */
  check?: (request: Request) => Promise<unknown>
  /** Resolves with the order's number. */
  send: (request: Request) => Promise<string>
  /** The back end only passes it on, to the vendor: where the back end says no, the vendor may say yes all the same. */
  relayed?: boolean
  /** What the order can be recognised by, in plain values: they outlive a reload. */
  factsOf: (request: Request) => Facts
  /** The visitor's newest orders of this kind. */
  fetchNewest: () => Promise<Order[]>
  /** Whether an order is for the same as the one that was sent. When it was placed is looked at already. */
  isSame: (order: Order, facts: Facts) => boolean
  /**
   * There is more to see than a number. Call `showed` once the visitor has seen what has become of the order: until then
   * a page opened anew leads to it instead of ordering again.
   */
  isShownLater?: boolean
  /** What visitors call it, placing it, and where they find it later; an order if missing. */
  words?: readonly [order: string, toOrder: string, list: string]
}

interface Outcome<Facts> {
  orderNo: string
  /** It is an earlier one, whose answer was lost, and may differ from what is on the screen now. */
  found: boolean
  /** What was ordered with it. */
  facts: Facts
}

interface SentOrder<Facts> {
  facts: Facts
  /** In ms, at the destination. It also tells one order from another. */
  sentAt: number
}

interface LostOrder<Facts> extends SentOrder<Facts> {
  /** When its sender stops waiting, by the phone's clock. It lies ahead where that is a page that was closed. */
  lostAt: number
}

/**
 * What the phone knows of the last order by a name:
 *
 * | note                    | what that means                                                                    |
 * | ----------------------- | ---------------------------------------------------------------------------------- |
 * | none                    | the next tap orders                                                                |
 * | `sent`                  | its answer is awaited                                                              |
 * | `sent` with `lostAt`    | nobody knows: the next tap looks among the visitor's orders, and orders anew only  |
 * |                         | if there is none 30 seconds after `lostAt`                                         |
 * | `placed` and `isUnseen` | a page opened anew leads to it                                                     |
 * | `placed`                | only the page that placed it shows it; others may order the same again             |
 */
interface Note<Facts = unknown> {
  sent?: SentOrder<Facts> | LostOrder<Facts>
  placed?: SentOrder<Facts> & { orderNo: string; page: number; isUnseen?: boolean }
}

/** How far the clocks of those who take the order may be apart. */
const CLOCKS_MS = 10_000
/** Most orders whose answer was lost are there by then. */
const SOON_MS = 2000
/** Whoever takes the order may be busy with it for so long after its sender has stopped waiting. */
const BUSY_MS = 30_000

const notes = visitorNotes<Note>('order')
/** The orders whose numbers the phone has heard: none of them is one that got lost. */
const knownOrders = visitorNotes<true>('placedOrder')
/** Those still waiting for their answer, by `sentAt`: their pages may be closed, but not the app. */
const awaited = new Set<number>()

/**
 * Places an order once, whatever happens on the way. "Back" keeps the page until there is an answer. Before the order is
 * sent the phone notes that it is under way, and the note goes only when it is known what has come of it. If the answer
 * gets lost, or the page is reloaded in between, the visitor's orders tell. `name` is what is ordered, such as
 * "ticket/4711": whoever orders something else isn't held up.
 *
 * `orderNo` is the order that this page has placed, also after a reload: show it instead of ordering again.
 */
export function useOrderPlacing<Request, Facts, Order extends PlacedOrder>(
  name: MaybeRefOrGetter<string>,
  kind: OrderKind<Request, Facts, Order>,
) {
  const store = useStore()
  const page = usePageKey()
  const isOpen = useIsOpen()
  const [what, toOrder, list] = kind.words ?? ['订单', '下单', '我的订单']
  let visitor = ''
  let id = ''
  const note = shallowRef<Note<Facts>>({})
  const read = () => notes.read(id, visitor) as Note<Facts> | undefined

  function write(now: Note<Facts>) {
    note.value = now
    notes.write(id, now.placed || now.sent ? now : undefined, visitor)
  }

  /** The visitor may have signed in since this page was opened, or ordered the same on another one. */
  function lookAgain(): { placed?: Note<Facts>['placed']; lost?: LostOrder<Facts> } {
    visitor = store.userInfo.id ?? ''
    id = toValue(name)
    note.value = read() ?? {}
    const { placed, sent } = note.value
    if (!sent) return { placed }
    // The answer went with the page that had asked, unless that one was only closed and still waits for it.
    const latest = Date.now() + (awaited.has(sent.sentAt) ? TIMEOUT_MS : 0)
    if ('lostAt' in sent && sent.lostAt <= latest) return { lost: sent }
    // Nobody knows since when, or the phone's clock has been set back: the wait begins now, so that it ends.
    const lost = { ...sent, lostAt: latest }
    write({ sent: lost })
    return { lost }
  }
  lookAgain()

  /** Another page has found out what has become of it, and may have ordered again: the note is that page's now. */
  function isSettled({ sentAt }: SentOrder<Facts>): boolean {
    const now = read()
    return now !== undefined && now.sent?.sentAt !== sentAt
  }

  function keep(orderNo: string, { facts, sentAt }: SentOrder<Facts>, found = false): Outcome<Facts> {
    knownOrders.write(orderNo, true, visitor)
    write({ placed: { orderNo, facts, sentAt, page, isUnseen: kind.isShownLater } })
    return { orderNo, facts, found }
  }

  /** The order that came of it, where that was found out meanwhile: by another look, or by a page opened anew. */
  function findNoted({ sentAt }: SentOrder<Facts>): Outcome<Facts> | undefined {
    const { placed } = read() ?? {}
    if (placed?.sentAt !== sentAt) return undefined
    note.value = { placed: { ...placed, page } }
    return { orderNo: placed.orderNo, facts: placed.facts, found: true }
  }

  /** The visitor has seen what has become of the order: the same can be ordered again. */
  function showed() {
    const { placed } = note.value
    if (placed?.isUnseen) write({ placed: { ...placed, isUnseen: false } })
  }

  async function find(sent: SentOrder<Facts>): Promise<Outcome<Facts> | undefined> {
    const { facts, sentAt } = sent
    const isOlder = ({ placedAt }: Order) => destinationTime(placedAt ?? '') < sentAt - CLOCKS_MS
    const orders = await kind.fetchNewest()
    const noted = findNoted(sent)
    if (noted) return noted
    const found = orders.find(
      (order) => !knownOrders.read(order.orderNo, visitor) && !isOlder(order) && kind.isSame(order, facts),
    )
    return found && keep(found.orderNo, sent, true)
  }

  /** Who has left the page has nothing there to tap again. */
  const tellUnclear = (howToGoOn: string) =>
    jAlert3(isOpen() ? howToGoOn : `您的${what}可能还在处理中，请稍后到“${list}”中查看。`)

  /** Looks for an order whose answer was lost. Where there is none yet, the visitor learns how to go on. */
  async function lookFor(lost: LostOrder<Facts>): Promise<Outcome<Facts> | undefined> {
    try {
      const found = await find(lost)
      if (found) return found
    } catch (error) {
      if (!store.token) throw error
      tellUnclear(`网络不给力，还不知道${what}是否已提交。请在网络恢复后再点一次，不会重复${toOrder}。`)
      return undefined
    }
    if (isSettled(lost)) return undefined
    const seconds = Math.ceil((lost.lostAt + BUSY_MS - Date.now()) / 1000)
    if (seconds <= 0) write({})
    else tellUnclear(`暂未查到您的${what}，可能还在处理中。请在${seconds}秒后再点一次，不会重复${toOrder}。`)
    return undefined
  }

  const blockBack = useBlockBack()

  /**
   * Sends the order. Resolves with nothing where it can't be told yet whether it was placed; the visitor knows then.
   * The page can be left while an order is looked for whose answer was lost: then nothing new is ordered.
   */
  async function place(request: Request): Promise<Outcome<Facts> | undefined> {
    assertCorrectionsSaved()
    const { placed, lost } = lookAgain()
    // A page that was closed too soon has placed it.
    if (placed?.isUnseen) return keep(placed.orderNo, placed, true)
    if (lost) {
      const earlier = await lookFor(lost)
      // As long as there is a note, nobody knows yet, or another page has ordered the same meanwhile.
      if (earlier || read() || !isOpen()) return earlier
    }

    if (kind.check) await blockBack(() => kind.check!(request))
    const sent: SentOrder<Facts> = { facts: kind.factsOf(request), sentAt: serverNow() }
    write({ sent })
    awaited.add(sent.sentAt)
    try {
      const orderNo = await blockBack(() => kind.send(request)).finally(() => awaited.delete(sent.sentAt))
      if (!orderNo) throw new RequestFailure('The answer to an order has no number')
      if (!isSettled(sent)) return keep(orderNo, sent)
      knownOrders.write(orderNo, true, visitor)
      note.value = { placed: { ...sent, orderNo, page } }
      return { orderNo, facts: sent.facts, found: false }
    } catch (error) {
      const noted = findNoted(sent)
      if (noted) return noted
      if (isSettled(sent)) throw error
      // Where the session had ended, nobody has looked at the order.
      if (wantsSignIn(error) || !isOutcomeUnknown(error, kind.relayed)) {
        write({})
        throw error
      }
      const unclear = { ...sent, lostAt: Date.now() }
      write({ sent: unclear })
      // The visitor reads what the back end has to say. Their next tap finds out what has become of the order.
      if (!(error instanceof RequestFailure) || !store.token) throw error
      const found = await find(unclear).catch(() => undefined)
      if (found) return found
      await sleep(SOON_MS)
      return lookFor(unclear)
    }
  }

  /** The order has come to nothing after it was taken: another one may be placed. */
  const drop = () => write({})

  /**
   * For a page that can't offer any more what was ordered, or was opened anew: an order whose answer was lost, or which
   * the visitor hasn't seen, if there is one by now.
   */
  async function recover(): Promise<Outcome<Facts> | undefined> {
    const { placed, lost } = lookAgain()
    if (placed?.isUnseen) return keep(placed.orderNo, placed, true)
    return lost && (await find(lost).catch(() => undefined))
  }

  const orderNo = computed(() => (note.value.placed?.page === page ? note.value.placed.orderNo : undefined))
  return { orderNo, place, recover, showed, drop }
}
