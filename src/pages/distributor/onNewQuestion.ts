import { watch } from 'vue'

/**
 * Calls `ask` at once, and again when `question` returns something else. While `question` returns `false`, as for a
 * list that is out of sight, nothing is loaded. When the list comes back into sight, and the question is still the same,
 * calls `refresh`.
 */
export function onNewQuestion(question: () => object | false, ask: () => unknown, refresh?: () => unknown): void {
  let previous: string | undefined
  watch(
    () => JSON.stringify(question()),
    (wanted) => {
      if (wanted === 'false') return
      void (wanted === previous ? refresh?.() : ask())
      previous = wanted
    },
    { immediate: true },
  )
}
