import { open } from '@/kit/nav'
import type { Query } from '@/kit/query'
import { useStore } from '@/store'
import { $goLogin } from '@/utils/globalMethods/account'

/** Opens a page that shows what is the visitor's own. Who isn't signed in is asked to do so. */
export function openOwn(route: string, query?: Query): void {
  void (useStore().token ? open(route, query) : $goLogin())
}
