import { computed, onBeforeUnmount, ref, watch } from 'vue'

const LETTER_MS = 100

/** Shows a text letter by letter, and starts again when it changes. `rest` is the part that is still hidden. */
export function useTyping(text: () => string | undefined) {
  const letters = computed(() => Array.from(text() ?? ''))
  const typed = ref(0)
  let timer: ReturnType<typeof setInterval> | undefined
  const stop = () => clearInterval(timer)

  watch(
    text,
    () => {
      stop()
      typed.value = Math.min(1, letters.value.length)
      timer = setInterval(() => (typed.value < letters.value.length ? typed.value++ : stop()), LETTER_MS)
    },
    { immediate: true },
  )
  onBeforeUnmount(stop)

  return {
    pureText: computed(() => letters.value.slice(0, typed.value).join('')),
    rest: computed(() => letters.value.slice(typed.value).join('')),
  }
}
