import { onBeforeUnmount, readonly, ref, watch } from 'vue'
import type { Ref } from 'vue'
import { useCovered } from '@/kit/page'
import { serverNow } from './dates'

/** The server's time in ms, updated every second while no other page covers this one. */
export function useNow(): Readonly<Ref<number>> {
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
  return readonly(now)
}
