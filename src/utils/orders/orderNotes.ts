import { toRef, watch } from 'vue'
import { usePage, usePageKey } from '@/kit/page'
import { useStore } from '@/store'
import { visitorNotes } from '@/utils/visitor/visitorNotes'

/**
 * The phone's note on the last order of a page, saved under the page's key. It decides what the next tap does:
 *
 * | note              | on this page                                       | on another page that orders the same |
 * | ----------------- | -------------------------------------------------- | ------------------------------------ |
 * | none              | orders                                             | orders                               |
 * | without `orderNo` | looks for the order first, see `findLost`          | looks for the order first            |
 * | with `orderNo`    | opens the order, or asks if the form has changed   | asks whether to order again          |
 * | `isShown`         | `OrderOnce` shows the order in place of the form   | asks whether to order again          |
 * | `isSeen`          | the same                                           | orders                               |
 *
 * If the visitor has seen the order on another page, this page still has its form. It asks before it orders again. So does
 * a page that was opened before the outcome of the order was known.
 */
export interface OrderNote<Facts = unknown> {
  /** What is ordered, such as "ticket/4711". */
  name: string
  page: number
  /** A checksum of what the visitor has chosen and typed. */
  choices: number
  /** What the order can be recognised by. */
  facts: Facts
  /** In ms, by the server's clock. Also identifies the order. */
  sentAt: number
  /** When the app has stopped waiting for the response, or will do so at the latest. In ms, by the phone's clock. */
  lostAt: number
  /** Empty until it is known. */
  orderNo: string
  /** The page shows the order. If another app is in front, the visitor hasn't seen that yet. */
  isShown?: boolean
  /** The visitor has seen that the order was placed. */
  isSeen?: boolean
}

export const orderNotes = visitorNotes<OrderNote>('order')
/** The orders whose numbers have reached the phone: none of them can be a lost one. */
export const knownOrders = visitorNotes<true>('placedOrder')

declare module '@/kit/nav' {
  interface PageMembers {
    /** The number of the order that the page has placed. */
    orderNo: string
  }
}

/** The number of the order that this page has placed, also after a reload. */
export function usePageOrder() {
  const page = usePage()
  const key = `${usePageKey()}`
  const store = useStore()
  // The session may have expired before the reload: the visitor then has to sign in first.
  watch(
    () => store.userInfo.id,
    () => {
      const noted = orderNotes.read(key)
      if (!noted?.isShown && !noted?.isSeen) return
      page.orderNo ??= noted.orderNo
      // Behind another app, the phone may have ended this one before the visitor saw the order.
      if (!noted.isSeen) orderNotes.write(key, { ...noted, isSeen: true })
    },
    { immediate: true },
  )
  return toRef(page, 'orderNo')
}
