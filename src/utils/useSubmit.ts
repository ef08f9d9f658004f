import { ref } from 'vue'
import { tellFailure } from './tellFailure'

/**
 * Sends something once, from the tap to the answer: further taps do nothing meanwhile. Let the work include the way out
 * of the page, so that nothing is sent again after a success. A failure that no client has told is told here.
 */
export function useSubmit() {
  const sending = ref(false)

  async function submit(work: () => Promise<unknown>): Promise<void> {
    if (sending.value) return
    sending.value = true
    try {
      await work()
    } catch (error) {
      tellFailure(error)
    } finally {
      sending.value = false
    }
  }

  return { sending, submit }
}
