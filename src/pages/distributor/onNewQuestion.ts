import { watch } from 'vue'

/** Asks at once and whenever there is another question. `false` waits: nothing is asked where nobody looks. */
export function onNewQuestion(question: () => object | false, ask: () => unknown): void {
  let asked: string | undefined
  watch(
    () => JSON.stringify(question()),
    (wanted) => {
      if (wanted === 'false' || wanted === asked) return
      asked = wanted
      void ask()
    },
    { immediate: true },
  )
}
