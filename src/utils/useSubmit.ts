import { ref } from 'vue'
import { isKnown, report } from '@/kit/errors'
import { showToast } from '@/kit/ui'
import { RequestFailure } from '@/utils/http'
import type { Envelope } from '@/utils/http'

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

function tellFailure(error: unknown): void {
  // The visitor's own no.
  if (error === undefined) return
  if (error instanceof RequestFailure) return showToast('网络不给力，请稍后再试')
  const { errorCode, message, data } = error as Partial<Envelope<{ msg?: string } | null>>
  const told = errorCode === '00000' ? data?.msg : message && errorCode
  if (!told) showToast((errorCode && message) || '操作失败，请稍后再试')
  if (!isKnown(error)) report(error)
}
