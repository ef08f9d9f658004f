import { withQuery } from '@/kit/query'
import type { Distributor } from '../api'

interface Switches {
  /** A page that the operator has set in place of `distributorGoods`. */
  jumpNewShopMini: string
  isOpenDistributorShop: string
}

/** Returns the page with the goods that a distributor can promote; `undefined` if there is none. */
export function goodsPage(
  { jumpNewShopMini, isOpenDistributorShop }: Switches,
  { id: distributorId, openid }: Partial<Distributor>,
): string | undefined {
  if (jumpNewShopMini) {
    if (!jumpNewShopMini.startsWith('/pages')) return undefined
    return withQuery(jumpNewShopMini, { distributorId, distributorOpenId: openid, shareOpenId: openid })
  }
  return isOpenDistributorShop === 'T' ? withQuery('/pages/distributor/distributorGoods', { distributorId }) : undefined
}
