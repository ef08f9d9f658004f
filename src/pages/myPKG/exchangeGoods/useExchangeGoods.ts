import { computed } from 'vue'
import { useCovered, usePage } from '@/kit/page'
import { showToast } from '@/kit/ui'
import { useRequest } from '@/utils/requests/useRequest'
import { fetchExchangeGoods, readProof } from './api'
import type { ExchangeGoods } from './api'
import { useExchanging } from './placing'

/**
 * Loads the goods that the visitor gets for the proof in this page's URL. If the vendor no longer accepts the proof at
 * a later `load`, the visitor is told, and the goods stay on the screen. If the visitor hasn't seen the result of an
 * earlier exchange yet, opens that result, but only while they are on this page.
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
    const earlier = exchanging.orderNo.value ?? (await exchanging.findEarlier(goods.length > 0))
    if (isElsewhere.value) return known
    if (earlier) void exchanging.showEarlier(earlier)
    else if (!goods.length) showToast('兑换码错误')
    return known
  })

  /** The goods whose id is in the URL. */
  const goods = computed(() => list.value?.find(({ id }) => `${id}` === options.id))

  return { proof, list, goods, error, load, exchanging }
}
