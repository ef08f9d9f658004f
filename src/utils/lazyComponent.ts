import { defineAsyncComponent } from 'vue'
import type { AsyncComponentLoader, Component } from 'vue'
import { offerReload } from '@/kit/overlay'
import { whenAnswered } from './http'

const MAX_TRIES = 5

/**
 * A component whose code comes when it is first drawn. What the network has lost is fetched again once it carries answers:
 * otherwise that part of the page would be missing, or a tap would do nothing, until the page is opened anew.
 */
export const lazyComponent = <T extends Component>(loader: AsyncComponentLoader<T>): T =>
  defineAsyncComponent({
    loader,
    onError(error, retry, fail, tries) {
      if (!offerReload(error) && tries < MAX_TRIES) whenAnswered(retry)
      else fail()
    },
  })
