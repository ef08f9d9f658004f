import { computed } from 'vue'
import type { Product } from '@/components/shop/products'
import { useNow } from '@/utils/useNow'
import { saleOf } from './sale'

/** Whether the product can be bought, updated every second: a sale may begin or end while the page is open. */
export function useSale(product: () => Product) {
  const now = useNow()
  const sale = computed(() => saleOf(product(), now.value))
  return { obstacle: computed(() => sale.value.obstacle), notice: computed(() => sale.value.notice) }
}
