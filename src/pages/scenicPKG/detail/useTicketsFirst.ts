import { onScopeDispose, ref, watch } from 'vue'
import type { Ref } from 'vue'
import { onScroll } from '@/kit/page'

/** How long the rest of the page waits for the tickets of a slow vendor. A visitor who scrolls on doesn't wait. */
const MAX_WAIT_MS = 2000

/** Keeps the connection free for the tickets: the content below them isn't loaded until they are there. */
export function useTicketsFirst(detail: Ref<unknown>) {
  const showBelow = ref(false)
  const ticketsArrived = () => void (showBelow.value = true)
  let timer: ReturnType<typeof setTimeout> | undefined
  watch(detail, () => (timer ??= setTimeout(ticketsArrived, MAX_WAIT_MS)))
  onScopeDispose(() => clearTimeout(timer))
  onScroll(ticketsArrived)
  return { showBelow, ticketsArrived }
}
