import { ref } from 'vue'
import { tellFailure } from '../requests/tellFailure'

/**
 * Runs the work of a submit button once: further taps are ignored until it ends. `work` should include leaving the
 * page, so that nothing is sent again after a success. Shows a failure that no client has shown yet.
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
