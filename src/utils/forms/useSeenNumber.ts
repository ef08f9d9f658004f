import { watch } from 'vue'
import { sleep } from '@/kit/turns'

/** A visitor takes longer than this to read a new number and tap the button. A double tap is faster. */
const READING_MS = 300

/**
 * Says whether the visitor has had time to see a number before they send it: the tap on the button may have ended their
 * typing, and so changed the number. Call `show` if the field has corrected what they typed.
 */
export function useSeenNumber(number: () => number) {
  let seen: number | undefined = number()

  async function show(): Promise<void> {
    const shown = number()
    seen = undefined
    await sleep(READING_MS)
    seen = shown
  }
  watch(number, show)

  return { isSeen: () => number() === seen, show }
}
