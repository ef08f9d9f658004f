import { computed } from 'vue'
import { relaunch } from '@/kit/nav'
import { usePage } from '@/kit/page'
import { showToast } from '@/kit/ui'
import { useOrderPlacing } from '@/utils/useOrderPlacing'
import { useRequest } from '@/utils/useRequest'
import { fetchExchangeGoods, readProof } from './api'
import type { ExchangeGoods } from './api'
import { exchanges } from './placing'

/**
 * What this page's address entitles to. The vendor is asked anew with every `load`: when it no longer accepts the proof,
 * the visitor is told, and what is on the screen stays. Where the goods that the address names were exchanged before, but
 * the visitor hasn't seen it, the page leads to the result.
 */
export function useExchangeGoods() {
  const { options } = usePage()
  const proof = readProof(options)
  const placing = useOrderPlacing(`exchange/${options.id ?? ''}`, exchanges)

  async function toResult(id: string) {
    placing.showed()
    await relaunch('/pages/myPKG/exchangeGoods/result', { id })
  }

  let known: ExchangeGoods[] = []
  const {
    data: list,
    error,
    load,
  } = useRequest(async () => {
    const goods = await fetchExchangeGoods(proof)
    if (goods.length) known = goods
    // An exchange that was left half-way may have used the code up.
    const earlier = placing.orderNo.value ?? (await placing.recover())?.orderNo
    if (earlier) void toResult(earlier)
    else if (!goods.length) showToast('兑换码错误')
    return known
  })

  /** The one that the address names. */
  const goods = computed(() => list.value?.find(({ id }) => `${id}` === options.id))

  return { proof, list, goods, error, load, placing, toResult }
}
