import type { Strategy } from '@/components/cards/strategies'
import { settings } from '@/settings'
import { useStore } from '@/store'
import { addDays, destinationDate } from '@/utils/dates'
import { config, mxGet, mxPost } from '@/utils/marlix/client'
import { $http } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'
import type { HotelRecord } from '../records'

/** Requests for the page of a hotel. */

export interface HotelQuestion {
  code: string
  hotelGroupCode: string
  fromDate: string
  toDate: string
  /** The level and type of the member's card: prices depend on them. */
  cardLevel?: string
  cardType?: string
}

/** Returns the query for a stay at a hotel, with the card of the visitor who is signed in. */
export function hotelQuestion(
  { code, hotelGroupCode }: { code: string; hotelGroupCode: string },
  { startDate, endDate }: { startDate: string; endDate: string },
): HotelQuestion {
  const { cardLevel, cardType } = useStore().mxUserInfo
  return {
    code,
    hotelGroupCode: hotelGroupCode || config.hotelGroupCode,
    fromDate: startDate,
    toDate: endDate,
    ...(cardLevel && { cardLevel }),
    ...(cardType && { cardType }),
  }
}

/** Loads a hotel with what it offers for a stay. `null` if it offers nothing for these days. */
export async function fetchHotel({ code, ...query }: HotelQuestion): Promise<HotelRecord | null> {
  const hotels = await mxPost<HotelRecord[] | null>('/api/hotel/hotelListAllNew.json', {
    hotelCodes: code,
    otaChannel: 'wechat',
    ...query,
  })
  const [hotel] = listOf(hotels)
  // A hotel without its base record can still be booked.
  return hotel ? { ...hotel, mxHotel: hotel.mxHotel ?? { code, descript: '' } } : null
}

/**
 * Loads a hotel that offers nothing for a stay, so that its page has something to show. The vendor only returns a
 * hotel together with its rooms, and sells none a year in advance. So this is tonight's response, but without the
 * rooms: their prices are for tonight only.
 */
export async function fetchHouse(question: HotelQuestion): Promise<HotelRecord | null> {
  const today = destinationDate()
  const house = await fetchHotel({ ...question, fromDate: today, toDate: addDays(today, 1) })
  return house && { ...house, productRoomList: [], productComboList: [] }
}

/* ---------- the operator's settings ---------- */

/** The operator's own settings for a hotel. */
export interface HotelAddOn {
  /** The operator's id of the hotel. */
  hotelId?: string | null
  vrUrl?: string | null
  /** The link and the texts of the banner with coupons. */
  couponSourceType?: string | null
  couponSourceId?: string | null
  couponTitle?: string | null
  couponTitleSub?: string | null
  /** The link for ordering a car. */
  sourceType?: string | null
  sourceId?: string | null
}

export const fetchAddOn = async (hotelCode: string): Promise<HotelAddOn> =>
  (await $http.ask<HotelAddOn>(`${settings.TQV_API}/marlixHotel/queryForDetail`, { hotelCode })) ?? {}

/* ---------- goods and surroundings ---------- */

export interface HotelGoods {
  goodsId: string
  goodsName: string
  logo?: string | null
  sold?: number | null
  /** Yuan. */
  price?: number | string | null
}

export interface GoodsGroup {
  name: string
  goods?: HotelGoods[] | null
}

/** Loads what a hotel sells in addition to its rooms. */
export async function fetchGoodsGroups(code: string): Promise<GoodsGroup[]> {
  const response = await mxGet<GoodsGroup[] | null>('/shopapi/aggregateTypeGoods/listAllGoodsDetailByParentCode', {
    ...({ code, hotelCode: 0, type: 'hotel', __custom: true } as const),
  })
  return listOf(response.retVal)
}

export interface NearScenic {
  scenicId: string
  scenicName: string
  detailPath?: string[] | null
  coverUrl?: string | null
  scenicLevel?: string | null
  /** 1: currently closed to the public. */
  closed?: number | null
  openingTime?: string | null
  endingTime?: string | null
  address?: string | null
  latitude?: number | string | null
  longitude?: number | string | null
}

/** A restaurant. It has a hotel's code if it belongs to one. */
export interface NearFood {
  marlixCode?: string | null
  id?: string | null
  storeId?: string | null
  name?: string | null
  storeName?: string | null
  indexImg?: string | null
  coverPath?: string | null
  detailPath?: string[] | null
  briefing?: string | null
  address?: string | null
}

export interface NearHotel {
  scenicList?: NearScenic[] | null
  foodList?: NearFood[] | null
  strategyList?: Strategy[] | null
}

/** Loads scenic areas and restaurants near a hotel, and travel guides about it. */
export async function fetchNear(marlixCode: string): Promise<NearHotel> {
  const own = await $http.load<{ hotelId: string }>(
    '/hotel/queryForDetailByHotelCode',
    { marlixCode },
    { custom: { hideToast: true } },
  )
  const near = await $http.ask<NearHotel>(`${settings.TQV_API}/dataRelation/queryHotelRecommend`, {
    dataId: own.hotelId,
    relationType: [1, 8, 9],
  })
  return near ?? {}
}

/* ---------- albums and meeting rooms ---------- */

export interface HotelAlbum {
  typeDescript: string
  mxHotelAlbumList?: { url?: string | null }[] | null
}

export async function fetchAlbums(hotelCode: string, hotelGroupCode: string): Promise<HotelAlbum[]> {
  const response = await mxPost<{ resultInfo?: HotelAlbum[] | null } | null>('/api/hotel/hotelAlbum.json', {
    hotelCode,
    hotelGroupCode: hotelGroupCode || config.hotelGroupCode,
    clientChannel: 'WECHAT',
    type: '',
  })
  return listOf(response?.resultInfo)
}

export interface MeetingRoomRecord {
  picture?: string | null
  descript: string
  maximumCapacity?: number | string | null
  /** In square metres and metres. */
  area?: number | string | null
  height?: number | string | null
  floor?: string | null
  hasWindow?: string | null
  /** Whether there are pillars in the room. */
  hasClumn?: string | null
}

export async function fetchMeetingRooms(hotelCode: string, today: string): Promise<MeetingRoomRecord[]> {
  const response = await mxPost<unknown>('/api/meeting/getMeetingList', {
    fromDate: today,
    toDate: today,
    fromTime: 'AM',
    toTime: 'NIGHT',
    hasClumn: '',
    hasWindow: '',
    hotelCode,
    otaChannel: 'WECHAT',
    srcHotelGroupCode: config.hotelGroupCode,
    __custom: true,
  })
  const { resultCode, resultInfo } = response as { resultCode?: number | string; resultInfo?: MeetingRoomRecord[] }
  return Number(resultCode) === 0 ? listOf(resultInfo) : []
}
