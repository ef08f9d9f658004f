import { open } from '@/kit/nav'
import type { Query } from '@/kit/query'
import { useStore } from '@/store'
import { $goLogin } from '@/utils/globalMethods/account'

/** Opens a page with the visitor's own data. Without a session, it asks the visitor to sign in instead. */
export function openOwn(route: string, query?: Query): void {
  void (useStore().token ? open(route, query) : $goLogin())
}
