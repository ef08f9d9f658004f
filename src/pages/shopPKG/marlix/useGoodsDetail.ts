import { computed, watch } from 'vue'
import { useRequest } from '@/utils/requests/useRequest'
import { fetchBlindBox, fetchFlashGoods, fetchGoods, fetchSnapshot, fetchWinners } from './api'
import type { GoodsOnSale } from './goodsOnSale'
import { fetchScannedLink, readGoodsLink } from './link'
import type { GoodsLink } from './link'

interface Shown {
  link: GoodsLink
  goods: GoodsOnSale
  /** The vendor's time, if the response has one. */
  now?: string
}

/** For the goods of an order: names their supplier at that time as the seller. */
const bySupplier = (goods: GoodsOnSale): GoodsOnSale => ({ ...goods, hotelName: goods.supplierName || goods.hotelName })

/** Loads the goods of a link: in a flash sale, as a blind box, as part of an order, or at the usual price. */
async function fetchShown(link: GoodsLink): Promise<Omit<Shown, 'link'>> {
  const { id, productType, type, flashTimeSlotRelitionId } = link
  switch (productType) {
    case 'flash':
      return fetchFlashGoods(id, flashTimeSlotRelitionId)
    case 'blindBox':
      return { goods: await fetchBlindBox(id) }
    case 'snapshopt':
      return { goods: bySupplier(type === 'goods' ? await fetchGoods(id, 'desktop') : await fetchSnapshot(id)) }
    default:
      return { goods: await fetchGoods(id) }
  }
}

/** Loads the goods that are named by the page's query, or by a scanned code. */
export function useGoodsDetail(query: Record<string, string>) {
  const { scene, ...given } = readGoodsLink(query)
  let scanned: GoodsLink | undefined

  const { data, error, loading, load } = useRequest(async (): Promise<Shown | undefined> => {
    const link = scene ? (scanned ??= await fetchScannedLink(scene, given)) : given
    return link.id ? { link, ...(await fetchShown(link)) } : undefined
  })
  const goods = computed(() => data.value?.goods)

  const winners = useRequest(async () => {
    const { box } = goods.value ?? {}
    return box ? fetchWinners(`${box.id}`) : []
  })
  watch(goods, () => winners.load())

  return { shown: data, goods, error, loading, load, winners: winners.data }
}
