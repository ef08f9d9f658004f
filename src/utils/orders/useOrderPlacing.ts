import { computed, shallowRef, toValue, watch } from 'vue'
import type { MaybeRefOrGetter } from 'vue'
import { useBlockBack, useDialog, useIsOpen, usePageKey } from '@/kit/page'
import { sleep } from '@/kit/turns'
import { useStore } from '@/store'
import { destinationTime, serverNow } from '@/utils/dates'
import { jAlert3 } from '@/utils/globalMethods/messages'
import { PROCESSING_MS, RequestFailure, TIMEOUT_MS, wantsSignIn } from '@/utils/requests/http'
import { assertCorrectionsSaved, isOutcomeUnknown } from '@/utils/requests/lostAnswers'
import { visitorNotes } from '@/utils/visitor/visitorNotes'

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

interface SentOrder<Facts> {
  facts: Facts
  /** A checksum of what the visitor has chosen and typed. */
  choices: number
  /** A checksum of what `typed` returned. */
  typed?: number
  /** The page that sent the order, or has shown it since. */
  page: number
  /** In ms, by the server's clock. Also identifies the order. */
  sentAt: number
}

interface FoundOrder<Facts> extends SentOrder<Facts> {
  orderNo: string
}

interface NotedOrder<Facts> extends FoundOrder<Facts> {
  isUnseen?: boolean
}

interface LostOrder<Facts> extends SentOrder<Facts> {
  /**
   * When the app stops waiting for the response, by the phone's clock. In the future while a closed page is waiting.
   */
  lostAt: number
}

/**
 * The phone's note on the last orders with a `name`:
 *
 * | note                    | meaning                                                                            |
 * | ----------------------- | ---------------------------------------------------------------------------------- |
 * | none                    | the next tap places an order                                                       |
 * | `sent`                  | the response is pending                                                            |
 * | `sent` with `lostAt`    | the outcome is unknown: the next tap looks in the visitor's orders, and orders     |
 * |                         | again only if there is none 30 seconds after `lostAt`, or if the visitor wants it  |
 * | `isUnseen` newest order | a page that is opened again returns to this order, or asks whether to order again  |
 * | other `orders`          | the page that placed the order shows it, and asks before it orders again once its  |
 * |                         | form has changed; other pages may order the same again                             |
 */
interface Note<Facts = unknown> {
  sent?: SentOrder<Facts> | LostOrder<Facts>
  /** The newest first. Each page shows its newest one: if that can't be placed after all, the one before it. */
  orders?: NotedOrder<Facts>[]
}

/** How far the clocks of the servers that take the order may differ. */
const CLOCKS_MS = 10_000
/** Most orders whose response was lost are in the list after this long. */
const SOON_MS = 2000
/** The phone forgets older orders with the same `name`. */
const MAX_ORDERS = 10

const notes = visitorNotes<Note>('order')
/** The orders whose numbers have reached the phone: none of them can be a lost one. */
const knownOrders = visitorNotes<true>('placedOrder')
/** Orders that are still waiting for their response, by `sentAt`. Their pages may have been closed, but not the app. */
const awaited = new Set<number>()

/** Identifies a form without its names and phone numbers, which the phone's notes mustn't contain. */
function checksum(form: unknown): number {
  let sum = 0
  for (const character of JSON.stringify(form)) sum = Math.imul(sum ^ character.codePointAt(0)!, 0x01000193)
  return sum
}
const UNTOUCHED = checksum([])

/**
 * Places an order only once, even if the response is lost or the page is reloaded. Blocks "back" until there is a
 * response. Before the order is sent, the phone notes that it is in progress, and keeps this note until the outcome is
 * known. If the response is lost, or the page is reloaded in the meantime, the visitor's orders show the outcome.
 * `name` is what is ordered, such as "ticket/4711", whatever the day and the quantity: an order for something else
 * doesn't have to wait.
 *
 * `orderNo` is the order that this page has placed, also after a reload: link to it instead of ordering again. Show no
 * price beside that link, as the form would calculate it without the coupon that the order has used.
 *
 * If the form stays open after that, pass `typed`, such as `findTyped` of `useDraft`. It returns what the visitor has
 * entered, or an empty list if they haven't touched the form. Once they change it, the order is no longer what they see:
 * `orderNo` is `undefined`, and they can order again, but are asked first. So while there is an `orderNo`, don't reload
 * what may correct the form. `reload` is called after that: the order may have used a coupon, or taken the last room.
 */
export function useOrderPlacing<Request, Facts, Order extends PlacedOrder>(
  name: MaybeRefOrGetter<string>,
  kind: OrderKind<Request, Facts, Order>,
  typed?: () => readonly unknown[],
  reload?: () => unknown,
) {
  const store = useStore()
  const page = usePageKey()
  const isOpen = useIsOpen()
  const [what, toOrder, list] = kind.words ?? ['订单', '下单', '我的订单']
  let visitor = ''
  let id = ''
  const note = shallowRef<Note<Facts>>({})
  const typedNow = () => typed && checksum(typed())
  function read(): Note<Facts> {
    const { placed, ...rest } = (notes.read(id, visitor) ?? {}) as Note<Facts> & { placed?: NotedOrder<Facts> }
    // Phones may still have a note from before an update, with a single order.
    return placed ? { orders: [placed], ...rest } : rest
  }

  function write(now: Note<Facts>) {
    note.value = now
    notes.write(id, now.orders?.length || now.sent ? now : undefined, visitor)
  }

  /** Notes which order is pending, if any. */
  const noteSent = (sent?: Note<Facts>['sent']) => write({ ...read(), sent })

  /**
   * Reads the note again: since this page was opened, the visitor may have signed in, or ordered the same elsewhere.
   */
  function readNotes(): { newest?: NotedOrder<Facts>; lost?: LostOrder<Facts> } {
    visitor = store.userInfo.id ?? ''
    id = toValue(name)
    note.value = read()
    const { orders, sent } = note.value
    if (!sent) return { newest: orders?.[0] }
    // The response was lost with the page that sent the order, unless that page was only closed and is still waiting.
    const latest = Date.now() + (awaited.has(sent.sentAt) ? TIMEOUT_MS : 0)
    if ('lostAt' in sent && sent.lostAt <= latest) return { lost: sent }
    // It's unknown when the response was lost, or the phone's clock was set back: start the wait now, so that it ends.
    const lost = { ...sent, lostAt: latest }
    noteSent(lost)
    return { lost }
  }
  readNotes()

  /** The order that this page shows. */
  const findOwn = () => note.value.orders?.find((order) => order.page === page)
  /** The order that the page had placed before a reload, by `sentAt`. Since then, the form has begun empty again. */
  const orderBeforeReload = findOwn()?.sentAt
  /** This page's order, by `sentAt`, if the visitor wants another one. Don't ask them again until that is placed. */
  let besides: number | undefined

  /** Whether the order is still in the note. Otherwise another page has ordered again in the meantime. */
  function isNoted({ sentAt }: SentOrder<Facts>): boolean {
    const { sent, orders = [] } = read()
    const noted = sent ? [sent, ...orders] : orders
    return !noted.length || noted.some((order) => order.sentAt === sentAt)
  }

  const findNoted = ({ sentAt }: SentOrder<Facts>) => read().orders?.find((order) => order.sentAt === sentAt)

  /** Notes an order whose number is known. */
  function notePlaced(placed: NotedOrder<Facts>) {
    const { sent, orders = [] } = read()
    const others = orders.filter((order) => order.sentAt !== placed.sentAt || order.page !== placed.page)
    write({
      sent: sent?.sentAt === placed.sentAt ? undefined : sent,
      orders: [placed, ...others].slice(0, MAX_ORDERS),
    })
  }

  /** Notes that this page shows the order. */
  function keep(orderNo: string, sent: SentOrder<Facts>, found = false, isOther = false): Outcome<Facts> {
    knownOrders.write(orderNo, true, visitor)
    // The visitor may already have seen the order on another page.
    const isUnseen = kind.isShownLater && findNoted(sent)?.isUnseen !== false
    const placed = { ...sent, orderNo, isUnseen }
    const own = { ...placed, page }
    // The page that sent the order still shows it, too.
    if (isNoted(sent)) [placed, own].forEach(notePlaced)
    else note.value = { orders: [own] }
    return { orderNo, facts: sent.facts, found, isOther }
  }

  /** Call when the visitor has seen the outcome of the order: the same can then be ordered again. */
  function showed() {
    const own = findOwn()
    if (own?.isUnseen) notePlaced({ ...own, isUnseen: false })
  }

  async function find(sent: SentOrder<Facts>): Promise<FoundOrder<Facts> | undefined> {
    const { facts, sentAt } = sent
    const isKnown = (orderNo: string) => Boolean(knownOrders.read(orderNo, visitor))
    const isOlder = ({ placedAt }: Order) => destinationTime(placedAt ?? '') < sentAt - CLOCKS_MS
    const orders = await kind.fetchNewest(isKnown)
    // Another search, or a page that was opened again, may have found it in the meantime.
    const noted = findNoted(sent)
    if (noted) return { ...sent, orderNo: noted.orderNo }
    const found = orders.find((order) => !isKnown(order.orderNo) && !isOlder(order) && kind.isSame(order, facts))
    return found && { ...sent, orderNo: found.orderNo }
  }

  /** A visitor who has left the page can't retry there: refer them to their orders. */
  const tellUnclear = (advice: string) =>
    jAlert3(isOpen() ? advice : `您的${what}可能还在处理中，请稍后到“${list}”中查看。`)

  /** Looks for an order whose response was lost. If it isn't there yet, tells the visitor how to go on. */
  async function findLost(lost: LostOrder<Facts>): Promise<FoundOrder<Facts> | undefined> {
    try {
      const found = await find(lost)
      if (found) return found
    } catch (error) {
      if (!store.token) throw error
      tellUnclear(`网络不给力，还不知道${what}是否已提交。请在网络恢复后再点一次，不会重复${toOrder}。`)
      return undefined
    }
    if (!isNoted(lost)) return undefined
    const seconds = Math.ceil((lost.lostAt + PROCESSING_MS - Date.now()) / 1000)
    if (seconds <= 0) noteSent()
    else tellUnclear(`暂未查到您的${what}，可能还在处理中。请在${seconds}秒后再点一次，不会重复${toOrder}。`)
    return undefined
  }

  const ask = useDialog()

  /**
   * Returns an earlier order for this page to show. If it was sent from another page or with other choices, the visitor
   * may want another one: they may have seen, paid or cancelled this one since. So ask them first, and return
   * `undefined` if they do, or if they have left the page. `choices` and `facts` are those of the form on the screen.
   */
  async function offer(
    earlier: FoundOrder<Facts>,
    choices = earlier.choices,
    facts = earlier.facts,
  ): Promise<Outcome<Facts> | undefined> {
    const { orderNo } = earlier
    if (earlier.page !== page || earlier.choices !== choices) {
      const content = `您之前的${what}已提交，是否再次${toOrder}？`
      const isWanted = await ask({ content, cancelText: `查看${what}`, confirmText: `再次${toOrder}` })
      // If the page has closed, the dialog has closed with it, and the next page has to ask again.
      if (!isOpen()) return undefined
      if (isWanted) {
        knownOrders.write(orderNo, true, visitor)
        if (isNoted(earlier)) notePlaced({ ...earlier, isUnseen: false })
        besides = findOwn()?.sentAt
        return undefined
      }
    }
    // Orders with the same `name` may be for different things, such as the rooms of a hotel.
    const isOther = earlier.choices !== choices || JSON.stringify(earlier.facts) !== JSON.stringify(facts)
    return keep(orderNo, earlier, true, isOther)
  }

  const blockBack = useBlockBack()

  /**
   * Sends the order. Resolves with `undefined` if it's still unknown whether the order was placed, which the visitor is
   * told. The visitor may leave the page while a lost order is being looked for: then nothing new is ordered.
   *
   * `choices` is what the visitor has chosen and typed. It can be left out if the request contains nothing else. Prices
   * and the best coupon don't belong to it: they change by themselves, and a retry mustn't look like another order.
   */
  async function place(request: Request, choices: unknown = request): Promise<Outcome<Facts> | undefined> {
    assertCorrectionsSaved()
    const wasLost = Boolean(note.value.sent)
    const { newest, lost } = readNotes()
    const chosen = checksum(choices)
    // The visitor hasn't seen the newest order yet, or only on another page, since its response to this page was lost.
    const unseen = newest?.isUnseen || wasLost ? newest : undefined
    // Or they have changed the form since this page's order.
    const own = typed && findOwn()
    const isWanted = own?.sentAt === besides && own?.choices !== chosen
    const earlier = lost ? await findLost(lost) : (unseen ?? (isWanted ? undefined : own))
    if (earlier) {
      const shown = await offer(earlier, chosen, kind.factsOf(request))
      // The question may have been open for a while: check again what has been ordered since.
      return shown || !isOpen() ? shown : place(request, choices)
    }
    // While there is still a note on it, the outcome is unknown.
    if (lost) return read().sent || !isOpen() ? undefined : place(request, choices)

    if (kind.check) await blockBack(() => kind.check!(request))
    const sent = { facts: kind.factsOf(request), choices: chosen, typed: typedNow(), page, sentAt: serverNow() }
    // Only a form that stays open can be changed back to what was ordered before.
    write({ sent, orders: typed && read().orders })
    awaited.add(sent.sentAt)
    try {
      const orderNo = await blockBack(() => kind.send(request)).finally(() => awaited.delete(sent.sentAt))
      if (!orderNo) throw new RequestFailure('The response to an order has no order number')
      return keep(orderNo, sent)
    } catch (error) {
      const noted = findNoted(sent)
      if (noted) return keep(noted.orderNo, sent, true)
      if (!isNoted(sent)) throw error
      // If the session had expired, the order wasn't processed at all.
      if (wantsSignIn(error) || !isOutcomeUnknown(error, kind.relayed)) {
        noteSent()
        throw error
      }
      const unclear = { ...sent, lostAt: Date.now() }
      noteSent(unclear)
      // The visitor reads the back end's message. Their next tap finds out the outcome of the order.
      if (!(error instanceof RequestFailure) || !store.token) throw error
      let found = await find(unclear).catch(() => undefined)
      if (!found) {
        await sleep(SOON_MS)
        found = await findLost(unclear)
      }
      return found && keep(found.orderNo, found, true)
    }
  }

  /** Call if an order has failed after it was accepted: another one may then be placed. */
  function drop() {
    const { sent, orders } = read()
    write({ sent, orders: orders?.filter(({ sentAt }) => sentAt !== findOwn()?.sentAt) })
  }

  async function findEarlier(): Promise<FoundOrder<Facts> | undefined> {
    const { newest, lost } = readNotes()
    return newest?.isUnseen ? newest : lost && (await find(lost).catch(() => undefined))
  }

  /**
   * Returns an order whose response was lost, or whose outcome the visitor hasn't seen, if there is one by now. For a
   * page that was opened again, or that can no longer offer what was ordered.
   */
  async function recover(): Promise<Outcome<Facts> | undefined> {
    const earlier = await findEarlier()
    return earlier && keep(earlier.orderNo, earlier, true)
  }

  /**
   * Like `recover`, but asks the visitor first if the order was sent from another page, or with other `choices`.
   * `undefined` if they want another one. `facts` is what this page would order, with its fields in the order of
   * `factsOf`.
   */
  async function offerEarlier(choices?: unknown, facts?: Facts): Promise<Outcome<Facts> | undefined> {
    const earlier = await findEarlier()
    return earlier && offer(earlier, choices === undefined ? undefined : checksum(choices), facts)
  }

  const orderNo = computed(() => {
    const own = findOwn()
    const now = typedNow()
    const isUntouched = own?.sentAt === orderBeforeReload && now === UNTOUCHED
    return isUntouched || now === own?.typed ? own?.orderNo : undefined
  })
  watch(orderNo, (now, before) => before && !now && reload?.())
  return { orderNo, place, recover, offerEarlier, showed, drop }
}
