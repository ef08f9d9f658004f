import { defineAsyncComponent } from 'vue'
import type { AsyncComponentLoader, Component } from 'vue'
import { offerReload } from '@/kit/overlay'
import { useRetries } from '@/kit/retries'

/**
 * A component whose code is loaded when it is first rendered, and retried if the network has lost it. Otherwise that
 * part of the page would be missing, or a tap would do nothing, until the page is opened again.
 */
export function lazyComponent<T extends Component>(loader: AsyncComponentLoader<T>): T {
  const { retryLater } = useRetries()
  return defineAsyncComponent({
    loader,
    onError: (error, retry, fail) => void ((!offerReload(error) && retryLater(error, retry)) || fail()),
  })
}
