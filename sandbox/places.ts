import type { HotelEntry } from '@/pages/scenicPKG/detail/hotels'
import { isMarked } from './collection'
import { hotelBrands } from './hotelBrands'
import { app, features, page, refuse, sort, vendor, type PageQuery } from './server'
import {
  day,
  days,
  daysAhead,
  distance,
  findHotel,
  hotels,
  placeOf,
  priceOn,
  restaurants,
  roomsOn,
  scenicAreas,
  withDistance,
  type Hotel,
  type Place,
  type Restaurant,
  type ScenicArea,
} from './world'

/**
 * Scenic areas, hotels and restaurants, in the lists that many features use. Calls of a single page are in that
 * feature's own file.
 */

export interface PlaceQuery extends PageQuery {
  /** The code of an area, under the names that different queries have for it. Empty for the whole destination. */
  areaCode?: string
  areaId?: string
  cityCode?: string
  /** The centre of a map, and the visitor's position. */
  latitude?: number
  longitude?: number
  currentLatitude?: number
  currentLongitude?: number
}

export type Near<T> = T & { distance?: number }
export interface Page<T> {
  records: Near<T>[]
  total: number
}

/** The places of an area, with their distance from the visitor. */
export function look<T extends Place & { areaCode: string }>(places: readonly T[], query: PlaceQuery): Near<T>[] {
  const areaCode = query.areaCode || query.areaId || query.cityCode
  const from = placeOf({ latitude: query.currentLatitude, longitude: query.currentLongitude }) ?? placeOf(query)
  return withDistance(areaCode ? places.filter((one) => one.areaCode === areaCode) : places, from)
}

/** How far from its centre a map shows places, in metres. */
const REACH = 60_000

/**
 * For maps, returns the places around the centre, the nearest first: those within `REACH`, or all of the chosen area.
 * Other lists stay as they are.
 */
export function aroundCentre<T extends Place>(places: readonly T[], query: PlaceQuery): readonly T[] {
  const centre = 'currentLatitude' in query && placeOf(query)
  if (!centre) return places
  const reach = query.areaCode || query.cityCode ? Infinity : REACH
  return places
    .map((place) => ({ place, away: distance(place, centre) }))
    .filter(({ away }) => away < reach)
    .sort((a, b) => a.away - b.away)
    .map(({ place }) => place)
}

export const includes = (text: string, part: string | undefined) => text.includes(part?.trim() ?? '')
const chosen = (id: string, ids: (string | number)[] | undefined) => !ids || ids.some((one) => `${one}` === id)

interface ScenicQuery extends PlaceQuery {
  ids?: (string | number)[]
  name?: string
  /** The trip assistant sends this instead of `name`. */
  scenicName?: string
  /** Set for the list of popular areas, which has its own order and includes areas at any distance. */
  isMarlixCloud?: boolean
  typeId?: string
}

const findScenicAreas = (query: ScenicQuery) =>
  look(scenicAreas, query)
    .filter(({ status }) => status)
    .filter(({ id, name, typeId }) => {
      const part = query.name ?? query.scenicName
      return chosen(id, query.ids) && includes(name, part) && (!query.typeId || typeId === query.typeId)
    })
    .sort((a, b) => b.hotRate - a.hotRate)
    // Only the detail has the long texts.
    .map((area) => ({ ...area, detail: '', way: '', touristInformation: '' }))

export interface HotelRecord extends Place {
  hotelId: string
  hotelName: string
  areaCode: string
  areaName: string
  address: string
  telephone: string
  typeName: string
  hotelStarName: string
  coverPath: string
  indexImg: string
  detailPath: string[]
  /** Yuan. */
  perCapitaPrice: number
  /** The vendor's code and group. */
  marlixCode: string
  hotelGroupCode: string
}

export const hotelRecord = (hotel: Hotel): HotelRecord => ({
  hotelId: hotel.id,
  hotelName: hotel.name,
  areaCode: hotel.areaCode,
  areaName: hotel.areaName,
  address: hotel.address,
  telephone: hotel.phone,
  typeName: hotel.starName,
  hotelStarName: hotel.starName,
  latitude: hotel.latitude,
  longitude: hotel.longitude,
  coverPath: hotel.coverUrl,
  indexImg: hotel.coverUrl,
  detailPath: hotel.pictures,
  perCapitaPrice: hotel.price,
  marlixCode: hotel.code,
  hotelGroupCode: hotel.hotelGroupCode,
})

const hotelEntry = ({ id, code, hotelGroupCode, name, coverUrl, pictures }: Hotel): HotelEntry => ({
  id,
  hotelCode: code,
  hotelGroupCode,
  descript: name,
  photo: coverUrl,
  picturesList: pictures,
})

/** A hotel in the vendor's lists. Money in yuan. */
interface VendorHotel {
  id: string
  code: string
  hotelGroupCode: string
  descript: string
  extraLogo: string
  score: number
  starLevel: string
  suspendBooking: 'T' | 'F'
  liveReason: string
  address: string
  mxHotelThemes: { descript: string }[]
  /** The price of the most expensive night of the stay; -1 if a night is full. */
  priceMin: number
}

interface VendorHotelQuery {
  /** Tonight if there are no dates. */
  fromDate?: string
  toDate?: string
  hotelCodes?: string
  /** The first six digits of an area code. */
  city?: string
  keyWord?: string
  starLevel?: string
  /** The code of a brand. */
  brand?: string
  clientLatitude?: number
  clientLongitude?: number
  radius?: number | ''
  priceStart?: number | null
  priceEnd?: number | null
  orderEvaluate?: string
  orderPrice?: string
  orderDistance?: string
  firstResult?: number
  pageSize?: number
}

function stayPrice(hotel: Hotel, from: string, to: string): number {
  const nights = days(from, to).filter((date) => daysAhead(date) < daysAhead(to))
  if (nights.some((date) => !roomsOn(hotel, date))) return -1
  return Math.max(...nights.map((date) => priceOn(date, hotel.price)))
}

/** Finds the hotel's brand by its name. */
const brandOf = ({ name }: Hotel) => hotelBrands.find(({ descript }) => name.includes(descript))?.code ?? 'OTHER'

function findHotels(query: VendorHotelQuery) {
  const from = placeOf({ latitude: query.clientLatitude, longitude: query.clientLongitude })
  const { hotelCodes, starLevel, radius, priceStart, priceEnd } = query
  const found = hotels
    .filter((hotel) => !hotelCodes || hotelCodes.split(',').includes(hotel.code))
    .filter((hotel) => hotel.areaCode.startsWith(query.city ?? ''))
    .filter((hotel) => includes(`${hotel.name}${hotel.address}${hotel.themes}`, query.keyWord))
    .filter((hotel) => !starLevel || starLevel.split(',').includes(`${hotel.star}`))
    .filter((hotel) => !query.brand || query.brand === brandOf(hotel))
    .filter((hotel) => !radius || !from || distance(hotel, from) <= Number(radius))
    .map((hotel) => ({
      hotel,
      price: stayPrice(hotel, query.fromDate || day(), query.toDate || day(1)),
      score: hotel.score,
      distance: from ? distance(hotel, from) : 0,
    }))
    .filter(({ price }) => price === -1 || (price >= (priceStart ?? 0) && price <= (priceEnd ?? Infinity)))
  const orderByItems = [
    { column: 'score', asc: query.orderEvaluate !== 'desc', on: query.orderEvaluate },
    { column: 'price', asc: query.orderPrice !== 'desc', on: query.orderPrice },
    { column: 'distance', asc: query.orderDistance !== 'desc', on: query.orderDistance },
  ].filter(({ on }) => on)
  const first = Number(query.firstResult ?? 0)
  return {
    resultCode: 0,
    resultInfos: sort(found, { orderByItems })
      .slice(first, first + Number(query.pageSize ?? 10))
      .map(({ hotel, price }): VendorHotel => ({
        id: hotel.id,
        code: hotel.code,
        hotelGroupCode: hotel.hotelGroupCode,
        descript: hotel.name,
        extraLogo: hotel.coverUrl,
        score: hotel.score,
        starLevel: hotel.starName,
        suspendBooking: 'F',
        liveReason: hotel.intro,
        address: hotel.address,
        mxHotelThemes: hotel.themes.map((descript) => ({ descript })),
        priceMin: price,
      })),
    totalRows: found.length,
  }
}

export default [
  app.post<Near<ScenicArea>[], ScenicQuery>('/scenic/queryForList', ({ params }) => findScenicAreas(params)),
  app.post<Page<ScenicArea>, ScenicQuery>('/scenic/queryForPage', ({ params }) => {
    const found = findScenicAreas(params)
    return page(params.isMarlixCloud ? found : aroundCentre(found, params), params)
  }),
  app.post<Page<ScenicArea>, ScenicQuery>('/scenic/queryForDistancePage', ({ params }) =>
    page(findScenicAreas(params), { ascs: ['distance'], ...params }),
  ),
  app.post<Near<ScenicArea> & { collected: boolean }, PlaceQuery & { id: string }>(
    '/scenic/queryForDetail',
    ({ params, guest }) => {
      const area = look(scenicAreas, params).find(({ id }) => id === `${params.id}`) ?? refuse('景区不存在')
      return { ...area, collected: isMarked('collect', guest, 4, area.id) }
    },
  ),
  // No area has a mall besides its shop page.
  app.post<null>('/scenic/queryH5MallByScenicId', () => null),
  // Returns the scenic area that the visitor is in, if any.
  app.post<{ scenic_id: string; name: string } | null, PlaceQuery>('/scenic/queryScenicBoundary', ({ params }) => {
    const [nearest] = sort(look(scenicAreas, params), { ascs: ['distance'] })
    return nearest && (nearest.distance ?? Infinity) < 2000 ? { scenic_id: nearest.id, name: nearest.name } : null
  }),

  app.post<Page<HotelRecord>, PlaceQuery & { hotelIds?: string[]; hotelName?: string; hotelType?: string }>(
    '/hotel/pageList',
    ({ params }) => {
      const { hotelIds, hotelName, hotelType } = params
      const found = hotels.filter(({ id, name, star }) => {
        return chosen(id, hotelIds) && includes(name, hotelName) && (!hotelType || hotelType === `${star}`)
      })
      return page(aroundCentre(look(found.map(hotelRecord), params), params), params)
    },
  ),
  features.post<HotelEntry[], { hotelIds: string[] }>('/marlixHotel/queryForList', ({ params }) =>
    params.hotelIds.flatMap((id) => {
      const hotel = findHotel(id)
      return hotel ? hotelEntry(hotel) : []
    }),
  ),
  vendor.post<ReturnType<typeof findHotels>, VendorHotelQuery>('/api/hotel/findHotelByCondition', ({ params }) =>
    findHotels(params),
  ),

  app.post<Near<Restaurant>[], PlaceQuery & { ids?: string[] }>('/foodmap/queryForList', ({ params }) =>
    look(restaurants, params).filter(({ storeId }) => chosen(storeId, params.ids)),
  ),
  app.post<
    Page<Restaurant>,
    PlaceQuery & { storeName?: string; storeType?: string; storeIds?: string[]; recommendFlag?: 1 }
  >('/foodmap/pageList', ({ params }) => {
    const { storeName, storeType, storeIds, recommendFlag } = params
    const found = look(restaurants, params).filter((one) => {
      if (!chosen(one.storeId, storeIds) || !includes(one.storeName, storeName)) return false
      return (!storeType || one.storeType === storeType) && (!recommendFlag || one.recommendFlag)
    })
    return page(aroundCentre(found, params), { ascs: ['distance'], ...params })
  }),
]
