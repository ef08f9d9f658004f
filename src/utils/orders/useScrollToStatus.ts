import { watch } from 'vue'
import { useCovered, usePageScroll } from '@/kit/page'

/**
 * For an order's page, which shows the status at the top: scrolls up when it has changed. Otherwise a visitor who pays
 * and comes back to the page would be where they had left it, and not see that the order is paid.
 */
export function useScrollToStatus(status: () => unknown): void {
  const scrollTo = usePageScroll()
  const covered = useCovered()
  let shown: unknown
  watch(
    [status, covered],
    ([now, isCovered]) => {
      // A covered page can't scroll.
      if (isCovered) return
      if (shown !== undefined && now !== shown) void scrollTo(0)
      shown = now
    },
    { immediate: true },
  )
}
