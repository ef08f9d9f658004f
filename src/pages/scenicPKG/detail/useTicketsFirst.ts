import { onScopeDispose, ref, watch } from 'vue'
import type { Ref } from 'vue'
import { onScroll } from '@/kit/page'

/** Who scrolls on, or meets a slow vendor, doesn't wait for the tickets. */
const PATIENCE_MS = 2000

/** Keeps the line free for the tickets: what lies below them comes once they are there. */
export function useTicketsFirst(detail: Ref<unknown>) {
  const showBelow = ref(false)
  const ticketsArrived = () => void (showBelow.value = true)
  let timer: ReturnType<typeof setTimeout> | undefined
  watch(detail, () => (timer ??= setTimeout(ticketsArrived, PATIENCE_MS)))
  onScopeDispose(() => clearTimeout(timer))
  onScroll(ticketsArrived)
  return { showBelow, ticketsArrived }
}
