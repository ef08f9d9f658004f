import { computed } from 'vue'
import { useCovered, usePage } from '@/kit/page'
import { showToast } from '@/kit/ui'
import { useRequest } from '@/utils/useRequest'
import { fetchExchangeGoods, readProof } from './api'
import type { ExchangeGoods } from './api'
import { useExchanging } from './placing'

/**
 * What this page's address entitles to. The vendor is asked anew with every `load`: when it no longer accepts the proof,
 * the visitor is told, and what is on the screen stays. Where something was exchanged already and the visitor
 * hasn't seen it, the page leads to the result: once they are on it.
 */
export function useExchangeGoods() {
  const { options } = usePage()
  const proof = readProof(options)
  const exchanging = useExchanging(() => proof)
  const isElsewhere = useCovered()

  let known: ExchangeGoods[] = []
  const {
    data: list,
    error,
    load,
  } = useRequest(async () => {
    const goods = await fetchExchangeGoods(proof)
    if (goods.length) known = goods
    const earlier = await exchanging.findEarlier()
    if (isElsewhere.value) return known
    if (earlier) void exchanging.showResult(earlier)
    else if (!goods.length) showToast('兑换码错误')
    return known
  })

  /** The one that the address names. */
  const goods = computed(() => list.value?.find(({ id }) => `${id}` === options.id))

  return { proof, list, goods, error, load, exchanging }
}
