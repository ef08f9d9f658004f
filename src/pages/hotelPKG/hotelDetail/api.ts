import type { Strategy } from '@/components/strategies'
import { settings } from '@/settings'
import { useStore } from '@/store'
import { addDays, destinationDate } from '@/utils/dates'
import { $http } from '@/utils/http'
import { config, mxGet, mxPost } from '@/utils/marlix/client'
import { listOf } from '@/utils/oddAnswers'
import type { HotelRecord } from '../records'

/** What the page of a hotel asks for. */

export interface HotelQuestion {
  code: string
  hotelGroupCode: string
  fromDate: string
  toDate: string
  /** Of the member's card, which has prices of its own. */
  cardLevel?: string
  cardType?: string
}

/** What is asked for a stay at a hotel, as the visitor who is signed in. */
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

/** A hotel with what it offers for a stay; null where it offers nothing for these days. */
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
 * A hotel to look at, where it offers nothing for a stay: the vendor tells of a house together with its rooms only, and
 * sells none a year ahead. So it is tonight's answer, without the rooms, whose prices hold for tonight alone.
 */
export async function fetchHouse(question: HotelQuestion): Promise<HotelRecord | null> {
  const today = destinationDate()
  const house = await fetchHotel({ ...question, fromDate: today, toDate: addDays(today, 1) })
  return house && { ...house, productRoomList: [], productComboList: [] }
}

/* ---------- what the operator adds ---------- */

/** The operator's own settings for a hotel. */
export interface HotelAddOn {
  /** The operator's id of the hotel. */
  hotelId?: string | null
  vrUrl?: string | null
  /** Where the banner with coupons leads, and what it says. */
  couponSourceType?: string | null
  couponSourceId?: string | null
  couponTitle?: string | null
  couponTitleSub?: string | null
  /** Where a car is ordered. */
  sourceType?: string | null
  sourceId?: string | null
}

export const fetchAddOn = async (hotelCode: string): Promise<HotelAddOn> =>
  (await $http.ask<HotelAddOn>(`${settings.TQV_API}/marlixHotel/queryForDetail`, { hotelCode })) ?? {}

/* ---------- what else there is ---------- */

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

/** What the hotel sells beside its rooms. */
export async function fetchGoodsGroups(code: string): Promise<GoodsGroup[]> {
  const answer = await mxGet<GoodsGroup[] | null>('/shopapi/aggregateTypeGoods/listAllGoodsDetailByParentCode', {
    ...({ code, hotelCode: 0, type: 'hotel', __custom: true } as const),
  })
  return listOf(answer.retVal)
}

export interface NearScenic {
  scenicId: string
  scenicName: string
  detailPath?: string[] | null
  coverUrl?: string | null
  scenicLevel?: string | null
  /** 1: not open to the public at present. */
  closed?: number | null
  openingTime?: string | null
  endingTime?: string | null
  address?: string | null
  latitude?: number | string | null
  longitude?: number | string | null
}

/** A place to eat. Those of a hotel have its code. */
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

/** What lies around a hotel, and who writes about it. */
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

/* ---------- pages and tabs of their own ---------- */

export interface HotelAlbum {
  typeDescript: string
  mxHotelAlbumList?: { url?: string | null }[] | null
}

export async function fetchAlbums(hotelCode: string, hotelGroupCode: string): Promise<HotelAlbum[]> {
  const answer = await mxPost<{ resultInfo?: HotelAlbum[] | null } | null>('/api/hotel/hotelAlbum.json', {
    hotelCode,
    hotelGroupCode: hotelGroupCode || config.hotelGroupCode,
    clientChannel: 'WECHAT',
    type: '',
  })
  return listOf(answer?.resultInfo)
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
  /** Pillars. */
  hasClumn?: string | null
}

export async function fetchMeetingRooms(hotelCode: string, today: string): Promise<MeetingRoomRecord[]> {
  const answer = await mxPost<unknown>('/api/meeting/getMeetingList', {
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
  const { resultCode, resultInfo } = answer as { resultCode?: number | string; resultInfo?: MeetingRoomRecord[] }
  return Number(resultCode) === 0 ? listOf(resultInfo) : []
}
