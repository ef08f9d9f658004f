import { computed } from 'vue'
import { useRequest } from '@/utils/useRequest'
import { fetchBlindBox, fetchFlashGoods, fetchGoods, fetchSnapshot, fetchWinners } from './api'
import type { GoodsOnSale } from './goodsOnSale'
import { fetchScannedLink, readGoodsLink } from './link'
import type { GoodsLink } from './link'

interface Shown {
  link: GoodsLink
  goods: GoodsOnSale
  /** The vendor's time, where the answer names one. */
  now?: string
}

/** The seller is the one who had supplied the goods then. */
const bySupplier = (goods: GoodsOnSale): GoodsOnSale => ({ ...goods, hotelName: goods.supplierName || goods.hotelName })

/** In a flash sale, as a blind box, as part of an order, or as everybody can buy them. */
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

/** The goods that the page's query names, or a code that was scanned. */
export function useGoodsDetail(query: Record<string, string>) {
  const { scene, ...given } = readGoodsLink(query)
  let scanned: GoodsLink | undefined

  const { data, error, loading, load } = useRequest(async (): Promise<Shown | undefined> => {
    const link = scene ? (scanned ??= await fetchScannedLink(scene, given)) : given
    return link.id ? { link, ...(await fetchShown(link)) } : undefined
  })
  const goods = computed(() => data.value?.goods)

  const winners = useRequest(
    async () => {
      const { box } = goods.value ?? {}
      return box ? fetchWinners(`${box.id}`) : []
    },
    { autoRetry: true },
  )
  const refresh = async () => {
    await load()
    await winners.load()
  }

  return { shown: data, goods, error, loading, load: refresh, winners: winners.data }
}
