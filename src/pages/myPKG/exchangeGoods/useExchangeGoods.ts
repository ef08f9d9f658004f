import { computed } from 'vue'
import { usePage } from '@/kit/page'
import { showToast } from '@/kit/ui'
import { useRequest } from '@/utils/useRequest'
import { fetchExchangeGoods, readProof } from './api'
import type { ExchangeGoods } from './api'

/**
 * What this page's address entitles to. The vendor is asked anew with every `load`: when it no longer accepts the proof,
 * the visitor is told, and what is on the screen stays. `knowsWhy` may have something better to do then.
 */
export function useExchangeGoods(knowsWhy?: () => Promise<boolean>) {
  const { options } = usePage()
  const proof = readProof(options)

  let known: ExchangeGoods[] = []
  const {
    data: list,
    error,
    load,
  } = useRequest(async () => {
    const goods = await fetchExchangeGoods(proof)
    if (goods.length) known = goods
    else if (!(await knowsWhy?.())) showToast('兑换码错误')
    return known
  })

  /** The one that the address names. */
  const goods = computed(() => list.value?.find(({ id }) => `${id}` === options.id))

  return { proof, list, goods, error, load }
}
