import { computed, onBeforeUnmount, ref, watch } from 'vue'
import type { Product } from '@/components/shop/products'
import { useCovered } from '@/kit/page'
import { serverNow } from '@/utils/dates'
import { saleOf } from './sale'

/** Whether the product can be bought, from second to second: a sale begins and ends before the visitor's eyes. */
export function useSale(product: () => Product) {
  const now = ref(serverNow())
  let timer: ReturnType<typeof setInterval> | undefined
  const stop = () => clearInterval(timer)
  const tick = () => (now.value = serverNow())
  watch(
    useCovered(),
    (covered) => {
      stop()
      if (covered) return
      tick()
      timer = setInterval(tick, 1000)
    },
    { immediate: true },
  )
  onBeforeUnmount(stop)

  const sale = computed(() => saleOf(product(), now.value))
  return { obstacle: computed(() => sale.value.obstacle), notice: computed(() => sale.value.notice) }
}
