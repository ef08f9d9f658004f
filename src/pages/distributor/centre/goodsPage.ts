import { withQuery } from '@/kit/query'
import type { Distributor } from '../api'

interface Switches {
  /** A page of the operator's choice. */
  jumpNewShopMini: string
  isOpenDistributorShop: string
}

/** Where a distributor finds the goods to promote; nothing where the operator has set no page for them. */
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
