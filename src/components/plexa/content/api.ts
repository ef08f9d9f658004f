import type { VendorCoupon } from '@/components/coupons/vendorCoupons'
import type { ListedGoods } from '@/components/goods/listedGoods'
import { settings } from '@/settings'
import { useStore } from '@/store'
import { destinationDate } from '@/utils/dates'
import { mxGet, mxPost } from '@/utils/marlix/client'
import { $http } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'
import { listOf, textOf } from '@/utils/requests/oddAnswers'

/** Content of the back end and the vendor that the operator has picked by its ids. */

export interface PickedTicket {
  /** Several URLs, joined by ";". */
  pictureUrl?: string | null
  name: string
  /** In yuan, to be shown as it is. */
  realPrice: number | string
  goodsCode: string
}

export interface PickedHotel {
  hotelId: string
  /** The vendor's code, if the hotel is booked through the vendor. */
  marlixCode?: string | null
  coverPath?: string | null
  hotelName: string
  address: string
  perCapitaPrice: number | string
}

export interface PickedPackage {
  productCode: string
  pictureList?: string[] | null
  descript: string
  notMemberPrice: number | string
}

export async function fetchTickets(ids: string[]): Promise<PickedTicket[]> {
  const page = { pageNo: 1, pageSize: 100, ids }
  return listOf(await $http.load<Page<PickedTicket>>(`${settings.TQV_API}/marlix/ticket/queryForPage`, page))
}

export const fetchGoods = (ids: string[]) =>
  $http.load<ListedGoods[]>(`${settings.TQV_API}/marlix/goods/queryForList`, { ids }).then(listOf<ListedGoods>)

/** The editor writes a hotel as its id, "-" and its name. */
export async function fetchHotels(ids: string[]): Promise<PickedHotel[]> {
  const hotelIds = listOf(ids).map((id) => textOf(id).split('-')[0])
  return listOf(await $http.load<Page<PickedHotel>>('/hotel/pageList', { hotelIds }))
}

/** The back end has the list of packages, the vendor their prices for this visitor. */
export async function fetchPackages(ids: string[]): Promise<PickedPackage[]> {
  const path = `${settings.TQV_API}/marlix/combineGoods/queryForList`
  const chosen = listOf(await $http.load<{ productCode: string }[]>(path, { ids, status: 1 }))
  if (!chosen.length) return []
  const { cardLevel, cardType } = useStore().mxUserInfo
  const query = { productCodes: chosen.map(({ productCode }) => productCode).join(','), cardLevel, cardType }
  return listOf(await mxGet<PickedPackage[]>('/api/hotel/queryPackDailyDetailForHomePage.json', query))
}

/** The product that the vendor sells today under a ticket's goods code, or an empty record if there is none. */
export async function findTicketProduct(goodsCode: string): Promise<{ productCode?: string }> {
  const response = await mxPost<{ resultInfo?: { productCode: string }[] | null } | null>(
    '/api/hotel/listProductByGoodsCode.json',
    { clientChannel: 'WECHAT', goodsCodes: [goodsCode], occDate: destinationDate() },
  )
  return listOf(response?.resultInfo)[0] ?? {}
}

export const fetchCoupons = (ids: string[]) =>
  $http.load<VendorCoupon[]>(`${settings.TQV_API}/marlixCoupon/queryForList`, { ids }).then(listOf<VendorCoupon>)
