import { reloadIfFailed } from '../requests/lostAnswers'
import { useOrderPlacing } from './useOrderPlacing'
import type { OrderKind, PlacedOrder } from './useOrderPlacing'
import { usePlacedOrder } from './usePlacedOrder'

/**
 * Places the order of a form by `useOrderPlacing`, and opens the order if an earlier attempt has placed it. For a new
 * one, the form then opens the cashier, by `toCashier` or `pay`.
 */
export function useOrderForm<Request, Facts, Order extends PlacedOrder>(
  name: string,
  kind: OrderKind<Request, Facts, Order>,
  form: {
    draft: { forget: () => void }
    /** Returns the URL of an order. */
    url: (orderNo: string) => string
    /** Loads what is left: others may have taken the last one, or the coupon may have been used elsewhere. */
    reload: () => unknown
  },
) {
  const { place, offerEarlier } = useOrderPlacing(name, kind)
  const opening = usePlacedOrder()

  /** Resolves with the number of a new order. If there is none, the visitor has been told, or sees an earlier order. */
  async function placeOrder(request: Request, choices?: unknown): Promise<string | undefined> {
    const placed = await reloadIfFailed(place(request, choices), form.reload)
    if (placed?.found) return void (await openEarlier(placed))
    if (placed) form.draft.forget()
    return placed?.orderNo
  }

  /**
   * Call if something is sold out: the last one may have gone to the visitor's own order, whose response was lost. Opens
   * that order, and resolves with whether there is one.
   */
  async function showEarlier(choices?: unknown): Promise<boolean> {
    const earlier = await offerEarlier(choices)
    if (earlier) await openEarlier(earlier)
    return Boolean(earlier)
  }

  async function openEarlier({ orderNo, isOther }: { orderNo: string; isOther: boolean }) {
    if (!isOther) form.draft.forget()
    await opening.toOrder(form.url(orderNo))
  }

  return { placeOrder, showEarlier, ...opening }
}
