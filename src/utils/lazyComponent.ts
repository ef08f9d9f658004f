import { defineAsyncComponent } from 'vue'
import type { AsyncComponentLoader, Component } from 'vue'
import { offerReload } from '@/kit/overlay'
import { whenAnswered } from './http'

const MAX_TRIES = 5

/**
 * A component whose code is loaded when it is first drawn. If the network loses the code, it is loaded again once the
 * network works: otherwise that part of the page would be missing, or a tap would do nothing, until the page is opened
 * again.
 */
export const lazyComponent = <T extends Component>(loader: AsyncComponentLoader<T>): T =>
  defineAsyncComponent({
    loader,
    onError(error, retry, fail, tries) {
      if (!offerReload(error) && tries < MAX_TRIES) whenAnswered(retry)
      else fail()
    },
  })
