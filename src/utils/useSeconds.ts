import { onScopeDispose, ref } from 'vue'

/**
 * Counts whole seconds down to 0, such as those until another text message can be requested. Follows the clock, as the
 * phone may pause the app while the visitor reads the message in another one.
 */
export function useSeconds() {
  const secondsLeft = ref(0)
  let timer: ReturnType<typeof setInterval> | undefined
  const stop = () => clearInterval(timer)

  function start(seconds = 60): void {
    const end = Date.now() + seconds * 1000
    stop()
    secondsLeft.value = seconds
    timer = setInterval(() => {
      secondsLeft.value = Math.max(0, Math.ceil((end - Date.now()) / 1000))
      if (!secondsLeft.value) stop()
    }, 1000)
  }

  onScopeDispose(stop)
  return { secondsLeft, start, stop }
}
