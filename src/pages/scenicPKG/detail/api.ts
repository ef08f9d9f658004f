import type { Strategy } from '@/components/cards/strategies'
import type { ListedGoods } from '@/components/goods/listedGoods'
import { productKinds } from '@/components/shop/orderDictionary'
import { settings } from '@/settings'
import { useStore } from '@/store'
import { destinationDate } from '@/utils/dates'
import { config, mxGet, mxPost } from '@/utils/marlix/client'
import { fetchNearby } from '@/utils/places/fetchNearby'
import { $http } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'
import { coordinates } from '../api'
import type { Position, Spot } from '../api'
import type { TicketResponse, TicketProduct } from '../marlixTicket/types'
import type { MerchantLabel, RelationIds, ScenicRecord } from '../records'

const { TQV_API } = settings

const list = async <T>(path: string, query: object) => listOf(await $http.ask<T[] | Page<T>>(path, query))

/* ---------- the sections ---------- */

export interface ScenicVideo {
  id: string
  name: string
  videoPath: string
  coverPath: string
}

export interface LiveStream {
  id: string
  title: string
  coverUrl: string
  liveStatus: number | string
  streamId: string
}

export interface ScenicCulture {
  id: string
  name: string
  /** A one-line summary. */
  intro?: string | null
  coverPath: string
}

export async function fetchLabels(scenicId: string): Promise<MerchantLabel[]> {
  const path = `${TQV_API}/merchant/merchant-label-area/queryForListNoDefault`
  const labels = await list<MerchantLabel>(path, { scenicId, labelType: 2 })
  return labels.map((label) => ({ ...label, relationIds: listOf(label.relationIds) }))
}

export const fetchCultures = (scenicId: string) =>
  list<ScenicCulture>(`${TQV_API}/scenic/culture/queryForPage`, { scenicId, pageSize: 6 })

export const fetchVideos = (scenicId: string) =>
  list<ScenicVideo>(`${TQV_API}/scenic/video/queryForPage`, { scenicId, pageSize: 6 })

export const fetchLives = (scenicId: string) =>
  list<LiveStream>('/app/video/queryForList', { scenicId, type: 1, status: 1 })

export async function fetchSpots(scenicId: string, position: Position): Promise<Spot[]> {
  const query = { scenicId, limit: 10, location: coordinates(position) }
  return listOf(await fetchNearby<Spot>(`${TQV_API}/scenic/spot/queryHomeSpotList`, query, true))
}

/* ---------- things to do ---------- */

export interface ScenicFood {
  storeId: string
  storeName: string
  /** Metres. */
  distance?: number | null
  areaName?: string
  address?: string
  coverPath?: string | null
  detailPath?: string[] | null
}

/** Goods of the platform's shop or of the vendor's. Only the vendor's have a `goodsId`. */
export type Souvenir = ListedGoods & { id: string }

/** An offer inside the area that isn't included in its tickets. */
export interface PlayProject {
  id: string
  name: string
  cover?: string | null
  openTime?: string | null
  /** In yuan, shown as it is. */
  averagePrice?: number | string | null
}

export const fetchStrategies = ({ id, cityCode }: ScenicRecord) =>
  list<Strategy>('/strategy/queryForScenicPage', {
    pageSize: 50,
    pageNo: 1,
    scenicId: id,
    status: 1,
    areaCode: cityCode,
  })

export function fetchFoods({ latitude, longitude }: ScenicRecord): Promise<ScenicFood[]> {
  const { inScenic, city } = useStore()
  const boundaryStatus = inScenic ? 1 : 0
  const query = { latitude, longitude, boundaryStatus, pageSize: 50, status: 1, areaCode: city.areaCode }
  return list<ScenicFood>('/foodmap/pageList', query)
}

/** `undefined` if the response has no list at all, which doesn't mean that there are no souvenirs. */
export async function fetchSouvenirs(scenicId: string): Promise<Souvenir[] | undefined> {
  const response = await $http.ask<Partial<Page<Souvenir>>>(`${TQV_API}/product/base/queryForPageByScenicLabel`, {
    pageNo: 1,
    pageSize: 50,
    scenicId,
    businessTypeId: productKinds.GOODS,
    productStatus: 1,
    ascs: ['a.current_price'],
    descs: ['a.purchased_number', 'a.id'],
  })
  return response?.records && listOf(response)
}

export async function fetchProjects(
  { id, latitude, longitude }: ScenicRecord,
  position: Position,
): Promise<PlayProject[] | undefined> {
  const here = coordinates(position)
  const response = await $http.ask<Partial<Page<PlayProject>>>(`${TQV_API}/scenic/secondSale/queryForPage`, {
    scenicId: id,
    latitude,
    longitude,
    currentLatitude: here.latitude,
    currentLongitude: here.longitude,
    pageSize: 50,
    status: 1,
  })
  return response?.records && listOf(response)
}

/* ---------- what is sold ---------- */

/** Loads today's products of the tickets that belong to a label, in the operator's order. */
export async function fetchLabelTickets(ids: RelationIds): Promise<TicketProduct[]> {
  const query = { ids, pageNo: 1, pageSize: ids.length }
  const goodsCodes = (await list<{ goodsCode: string }>(`${TQV_API}/marlix/ticket/queryForPage`, query)).map(
    ({ goodsCode }) => goodsCode,
  )
  if (!goodsCodes.length) return []
  const { cardLevel, cardType } = useStore().mxUserInfo
  const response = await mxPost<TicketResponse<TicketProduct[]> | null>('/api/hotel/listProductByGoodsCode.json', {
    cardLevel,
    cardType,
    clientChannel: 'WECHAT',
    goodsCodes,
    occDate: destinationDate(),
  })
  const place = ({ goodsCode }: TicketProduct) => goodsCodes.indexOf(goodsCode)
  return listOf(response?.resultInfo).sort((a, b) => place(a) - place(b))
}

/** Goods of the vendor's shop in the operator's list. */
export interface VendorGoods {
  goodsId: string
  name: string
  logo?: string | null
  sold?: number | null
  /** In fen. */
  price?: number | null
  /** 0 or less is sold out. */
  stock: number
}

export const fetchLabelGoods = (ids: RelationIds) => list<VendorGoods>(`${TQV_API}/marlix/goods/queryForList`, { ids })

/** A hotel stay that is sold with tickets. */
export interface PackSummary {
  productCode: string
  descript: string
  /** In yuan, shown as it is. */
  realPrice: number | string
  /** How many are left; 0 or less is sold out. */
  saleNum: number
  pictureList?: string[] | null
}

export async function fetchLabelPacks(ids: RelationIds): Promise<PackSummary[]> {
  const packs = await list<{ productCode: string }>(`${TQV_API}/marlix/combineGoods/queryForList`, { ids })
  if (!packs.length) return []
  const { hotelGroupCode, hotelCode } = config
  const { cardLevel = '', cardType = '' } = useStore().mxUserInfo
  const query = {
    hotelGroupCode,
    hotelCode,
    productCodes: packs.map(({ productCode }) => productCode).join(),
    cardLevel,
  }
  const path = '/api/hotel/queryPackDailyDetailForHomePage.json'
  return listOf(await mxGet<PackSummary[] | null>(path, { ...query, cardType }))
}
