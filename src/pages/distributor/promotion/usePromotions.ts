import { reactive, watch } from 'vue'
import { usePagedList } from '@/utils/usePagedList'
import type { PromotedKind, Promotion, Wish } from './goods'
import { promotionLists } from './goods'

/** The lists of what can be promoted. Each is asked for once somebody looks at it, and again with every other wish. */
export function usePromotions(shown: () => PromotedKind | undefined, wish: () => Wish) {
  const fetch = promotionLists()
  const listFor = (kind: PromotedKind) => {
    const paged = usePagedList<Promotion>((page) => fetch[kind](wish(), page), { active: () => shown() === kind })
    let asked: string | undefined
    watch(
      () => shown() === kind && JSON.stringify({ ...wish(), ...(kind !== 'goods' && { hotelCode: '' }) }),
      (wanted) => {
        if (!wanted || wanted === asked) return
        asked = wanted
        void paged.restart()
      },
      { immediate: true },
    )
    return paged
  }
  return reactive({ ticket: listFor('ticket'), package: listFor('package'), goods: listFor('goods') })
}
