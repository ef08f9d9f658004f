import type { ListedGoods } from '@/components/goods/listedGoods'
import { productKinds } from '@/components/shop/orderDictionary'
import type { ListedProduct, Product, PurchaseRule } from '@/components/shop/products'
import { settings } from '@/settings'
import { $http } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'
import type { AreaShop } from './records'

/** Tickets and goods for a visit to an area that takes reservations. */

const product = (path: string) => `${settings.TQV_API}/product/${path}`

export type OwnTicket = ListedProduct & Pick<Product, 'returnSet'>

/** The tickets that an area sells itself, the best-selling first. Prices in fen. */
export const fetchOwnTickets = ({ productIdList, relateShops }: AreaShop): Promise<OwnTicket[]> =>
  $http
    .ask<Page<OwnTicket>>(product('base/queryForPage'), {
      pageNo: 1,
      pageSize: 20,
      ids: productIdList,
      businessTypeId: Number(productKinds.TICKET),
      source: '2',
      orderByItems: [
        { asc: false, column: 'purchased_number' },
        { asc: false, column: 'id' },
      ],
      subMchIds: relateShops,
    })
    .then(listOf)

/** The rules for buying a ticket: for whom, and from which regions. */
export interface TicketRule extends PurchaseRule {
  canAreaCodes?: { areaName: string }[] | null
}

/** The information that a visitor needs before buying a ticket. */
export interface BuyTicketDescription extends Pick<
  Product,
  | 'packageContent'
  | 'useRule'
  | 'trafficInfo'
  | 'preferlInfo'
  | 'returnSet'
  | 'returnDays'
  | 'expireSetting'
  | 'autoCheckDays'
> {
  enterWay?: string | null
  purchaseQuantityAtLeast?: number | null
  purchaserSetting?: TicketRule | null
  visitorSetting?: TicketRule | null
}

export const fetchTicketDescription = (id: string) =>
  $http.load<BuyTicketDescription>(product('ticket/queryBuyTicketDescription'), { id })

/** Goods that go with a visit to the area. */
export const fetchRecommendedGoods = (scenicId: string): Promise<ListedGoods[]> =>
  $http.ask<Page<ListedGoods>>(product('base/queryPageForScenicReservation'), { scenicId, pageSize: 50 }).then(listOf)
