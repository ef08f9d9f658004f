import { defineAsyncComponent } from 'vue'
import type { AsyncComponentLoader, Component } from 'vue'
import { offerReload } from '@/kit/overlay'
import { MAX_TRIES, retryLater } from '@/kit/retryLater'

/**
 * A component whose code is loaded when it is first rendered. If that fails on a bad connection, it is retried after a
 * pause, and once the network works. Otherwise that part of the page would be missing, or a tap would do nothing, until
 * the page is opened again.
 */
export const lazyComponent = <T extends Component>(loader: AsyncComponentLoader<T>): T =>
  defineAsyncComponent({
    loader,
    onError(error, retry, fail, tries) {
      if (offerReload(error) || tries >= MAX_TRIES) return fail()
      let isWaiting = true
      retryLater(() => {
        if (isWaiting) retry()
        isWaiting = false
      }, tries)
    },
  })
