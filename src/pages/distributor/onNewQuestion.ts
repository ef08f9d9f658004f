import { watch } from 'vue'

/**
 * Calls `ask` at once, and again when `question` returns something else. While `question` returns `false`, as for a
 * list that is out of sight, nothing is loaded.
 */
export function onNewQuestion(question: () => object | false, ask: () => unknown): void {
  let previous: string | undefined
  watch(
    () => JSON.stringify(question()),
    (wanted) => {
      if (wanted === 'false' || wanted === previous) return
      previous = wanted
      void ask()
    },
    { immediate: true },
  )
}
