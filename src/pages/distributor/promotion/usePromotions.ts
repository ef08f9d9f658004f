import { reactive } from 'vue'
import { usePagedList } from '@/utils/requests/usePagedList'
import { onNewQuestion } from '../onNewQuestion'
import type { PromotedKind, Promotion, Wish } from './goods'
import { promotionLists } from './goods'

/** The lists of products to promote. Each is loaded when it is first shown, and again when the search changes. */
export function usePromotions(shown: () => PromotedKind | undefined, wish: () => Wish) {
  const fetch = promotionLists()
  const listFor = (kind: PromotedKind) => {
    const active = () => shown() === kind
    const paged = usePagedList<Promotion>((page) => fetch[kind](wish(), page), { active })
    // Only goods are filtered by hotel.
    onNewQuestion(() => active() && { ...wish(), ...(kind !== 'goods' && { hotelCode: '' }) }, paged.restart)
    return paged
  }
  return reactive({ ticket: listFor('ticket'), package: listFor('package'), goods: listFor('goods') })
}
