import { ref } from 'vue'
import { top } from '@/kit/nav'
import { jAlert3 } from '../globalMethods/messages'
import { Refusal, tellFailure } from '../requests/tellFailure'

/**
 * Runs the work of a submit button once: further taps are ignored until it ends. `work` should include leaving the
 * page, so that nothing is sent again after a success. Shows a failure that no client has shown yet. A long refusal is
 * shown in a dialog, unless the visitor has left the page.
 */
export function useSubmit() {
  const sending = ref(false)

  async function submit(work: () => Promise<unknown>): Promise<void> {
    if (sending.value) return
    sending.value = true
    const page = top.value
    try {
      await work()
    } catch (error) {
      if (error instanceof Refusal && error.message && top.value === page) jAlert3(error.message)
      else tellFailure(error)
    } finally {
      sending.value = false
    }
  }

  return { sending, submit }
}
