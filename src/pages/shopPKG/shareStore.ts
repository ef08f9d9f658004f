import type { ProductStore } from '@/components/shop/stores'
import { useStore } from '@/store'
import { appShare } from '@/utils/links/share'

/** Sends a card that opens a page of the store, with the picture of the current area. */
export const shareStore = ({ name }: ProductStore, path: string): Promise<void> =>
  appShare({ title: name, path, imageUrl: useStore().city.coverUrl })
