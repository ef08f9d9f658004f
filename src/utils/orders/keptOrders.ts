import { getStorage } from '@/kit/storage'
import { listOf } from '@/utils/requests/oddAnswers'
import type { PageResponse } from '@/utils/requests/usePagedList'
import { keptKeys, setVisitorStorage } from '../visitor/visitorStorage'

const MAX_ORDERS = 10

/** The order's name for the visitor, and the URL of its page. */
export interface OrderLink {
  name?: string | null
  /** The day, and what else distinguishes the order from others for the same product. */
  details?: string | null
  url: string
}

interface OrderKind<T> {
  numberOf: (order: T) => string | number
  linkOf: (order: T) => OrderLink
  /** Whether the order has codes that work. */
  isUsable: (order: T) => boolean
  /** The order without phone numbers and identity numbers. */
  withoutContacts: (order: T) => T
}

let lastTurn = 0
/** The turn of the newest request or change that has decided whether an order is saved, by the URL of its page. */
const turns = new Map<string, number>()

/**
 * Whether nothing newer is known about an order. A slow response must not bring back codes that were refunded since it
 * was requested, nor delete those that were paid since.
 */
function isNewest(url: string, turn: number): boolean {
  if (turn < (turns.get(url) ?? 0)) return false
  turns.set(url, turn)
  return true
}

/**
 * Saves orders on the phone as long as they can be used: a gate in the mountains may have no network, but the visitor
 * needs the code there. They are deleted with the session.
 */
export function keptOrders<T extends object>(
  key: (typeof keptKeys)[number],
  { numberOf, linkOf, isUsable, withoutContacts }: OrderKind<T>,
) {
  const read = () => getStorage<T[]>(key) ?? []

  /** Saves an order, or deletes its saved copy if its codes don't work any more. */
  function keep(order: T, turn = ++lastTurn): void {
    const link = linkOf(order)
    if (!isNewest(link.url, turn)) return
    const others = read().filter((one) => numberOf(one) !== numberOf(order))
    if (!isUsable(order)) return setVisitorStorage(key, others)
    // Draws the codes. The page that shows them may open only at the gate.
    import('qrcode').catch(() => {})
    setVisitorStorage(key, [{ ...withoutContacts(order), link }, ...others].slice(0, MAX_ORDERS))
  }

  return {
    // The page has the number from its URL, as a string. In the record it may be a number.
    find: (number: string): T | undefined => read().find((order) => `${numberOf(order)}` === number),
    keep,
    /** Does the same with an order that has just been requested, once it arrives. */
    async keepResponse(response: Promise<T>): Promise<T> {
      const turn = ++lastTurn
      const order = await response
      keep(order, turn)
      return order
    },
  }
}

const readLinked = (key: (typeof keptKeys)[number]) => listOf(getStorage<{ link?: OrderLink }[]>(key))

/** Links to all saved orders, for a visitor who can't load the list of their orders. */
export const keptLinks = (): OrderLink[] => keptKeys.flatMap((key) => readLinked(key).flatMap(({ link }) => link ?? []))

function drop(urls: string[], turn: number): void {
  const outdated = urls.filter((url) => isNewest(url, turn))
  for (const key of keptKeys) {
    const orders = readLinked(key)
    const others = orders.filter(({ link }) => !link || !outdated.includes(link.url))
    if (others.length < orders.length) setVisitorStorage(key, others)
  }
}

/**
 * Deletes the saved copy of an order, by the URL of the order's page. Call it when a refund was filed or the order was
 * cancelled: a phone that is offline from then on would still show the codes as valid.
 */
export const dropKept = (url: string): void => drop([url], ++lastTurn)

/**
 * Deletes the saved copies of orders whose codes no longer work, once this list of orders arrives: they may have been
 * used, refunded or cancelled on another phone.
 */
export async function dropByList<T>(
  response: Promise<PageResponse<T>>,
  isUsable: (order: T) => boolean,
  urlOf: (order: T) => string,
): Promise<PageResponse<T>> {
  const turn = ++lastTurn
  const orders = await response
  drop(
    listOf(orders)
      .filter((order) => !isUsable(order))
      .map(urlOf),
    turn,
  )
  return orders
}
