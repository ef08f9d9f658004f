import { getStorage } from '@/kit/storage'
import { listOf } from '@/utils/requests/oddAnswers'
import { keptKeys, setVisitorStorage } from '../visitor/visitorStorage'

const MAX_ORDERS = 10

/** The order's name for the visitor, and the URL of its page. */
export interface OrderLink {
  name?: string | null
  /** The day, and what else distinguishes the order from others for the same product. */
  details?: string | null
  url: string
}

/**
 * Saves orders on the phone as long as they can be used: a gate in the mountains may have no network, but the visitor
 * needs the code there. They are deleted with the session. Leave out phone numbers and identity numbers.
 */
export function keptOrders<T extends object>(
  key: (typeof keptKeys)[number],
  numberOf: (order: T) => string | number,
  linkOf: (order: T) => OrderLink,
) {
  const read = () => getStorage<T[]>(key) ?? []
  return {
    // The page has the number from its URL, as a string. In the record it may be a number.
    find: (number: string): T | undefined => read().find((order) => `${numberOf(order)}` === number),
    keep(order: T, isUsable: boolean): void {
      // Draws the codes. The page that shows them may open only at the gate.
      if (isUsable) import('qrcode').catch(() => {})
      const others = read().filter((one) => numberOf(one) !== numberOf(order))
      setVisitorStorage(key, isUsable ? [{ ...order, link: linkOf(order) }, ...others].slice(0, MAX_ORDERS) : others)
    },
  }
}

const readLinked = (key: (typeof keptKeys)[number]) => listOf(getStorage<{ link?: OrderLink }[]>(key))

/** Links to all saved orders, for a visitor who can't load the list of their orders. */
export const keptLinks = (): OrderLink[] => keptKeys.flatMap((key) => readLinked(key).flatMap(({ link }) => link ?? []))

/**
 * Deletes the saved copies of orders, by the URLs of the orders' pages. Call it when a refund was filed or the order was
 * cancelled, or when a list shows that this has happened on another phone: a phone that is offline from then on would
 * still show the codes as valid.
 */
export function dropKept(...urls: string[]): void {
  for (const key of keptKeys) {
    const orders = readLinked(key)
    const others = orders.filter(({ link }) => !link || !urls.includes(link.url))
    if (others.length < orders.length) setVisitorStorage(key, others)
  }
}
