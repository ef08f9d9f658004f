import type { ProductStore } from '@/components/shop/stores'
import { withQuery } from '@/kit/query'
import { useStore } from '@/store'
import { appShare } from '@/utils/share'

/** Sends a card that opens the store, with the picture of the current area. */
export const shareStore = ({ subMchId, name }: ProductStore): Promise<void> =>
  appShare({
    title: name,
    path: withQuery('/pages/shopPKG/storeDetail/main', { id: subMchId }),
    imageUrl: useStore().city.coverUrl,
  })
