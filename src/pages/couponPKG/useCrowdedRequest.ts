import { ref } from 'vue'
import { onHide } from '@/kit/page'
import { whileLoading } from '@/kit/ui'
import { wantsSignIn } from '@/utils/requests/http'
import { useRequest } from '@/utils/requests/useRequest'

/**
 * A request to the coupon service, which many visitors send in the same second. Bind `showDialog` and `onOk` to a
 * `CouponDialog`.
 */
export function useCrowdedRequest<T>(send: () => Promise<T>) {
  const { data, error, load: ask } = useRequest(send, { mayRetry: () => false })
  const showDialog = ref(false)
  let timer: ReturnType<typeof setTimeout> | undefined

  /** Offers a retry, unless the visitor is asked to sign in. */
  const offerRetry = (reason: unknown) => void (showDialog.value = !wantsSignIn(reason))

  async function load(): Promise<void> {
    clearTimeout(timer)
    showDialog.value = false
    await whileLoading(ask(), '加载中…', { mask: true })
    if (error.value) offerRetry(error.value)
  }

  function onOk() {
    showDialog.value = false
    timer = setTimeout(load, 200)
  }
  onHide(() => clearTimeout(timer))

  return { data, load, showDialog, offerRetry, onOk }
}
