import type { FavoriteArea } from '@/pages/hotelPKG/favorites/api'
import type { AreaHere, CityPart, KeywordGroup } from '@/pages/hotelPKG/search/api'
import type { HotelCity, HotelKeyword } from '@/store/types'
import { hotels as hotelService, refuse, state, vendor } from './server'
import { areaOf, areas, findHotel, hotels, placeOf, scenicAreas, withDistance } from './world'

/** The filters and keywords of the hotel search. The search itself is in `places.ts`. */

/** The vendor identifies cities by the first six digits of an area code. */
const cityCode = (areaCode: string) => areaCode.slice(0, 6)

const letters: Record<string, string> = {
  霁城: 'J',
  云隐: 'Y',
  鹿溪: 'L',
  松泉: 'S',
  青崖: 'Q',
  禾岭: 'H',
  篁坪: 'H',
  月汀: 'Y',
}

function citiesByLetter(): Record<string, HotelCity[]> {
  const cities: Record<string, HotelCity[]> = {}
  for (const letter of [...new Set(Object.values(letters))].sort()) {
    cities[letter] = areas
      .filter(({ name }) => letters[name] === letter)
      .map(({ fullName, areaCode }) => ({ descript: fullName, code: cityCode(areaCode) }))
  }
  return cities
}

/* ---------- the parts of a city ---------- */

const townOf = (address: string) => /[区县](.+?(?:街道|镇))/.exec(address)?.[1]

/** The city's towns, the features of its hotels, and a heading without entries. */
function partsOf(city: string, parentCode: string): CityPart[] {
  const there = hotels.filter(({ areaCode }) => city && cityCode(areaCode) === city)
  if (!there.length) return []
  const names = {
    '': ['乡镇街道', '特色', '商圈'],
    P1: there.flatMap(({ address }) => townOf(address) ?? []),
    P2: there.flatMap(({ themes }) => themes),
  }[parentCode]
  return [...new Set(names)].map((descript, index) => ({ code: `${parentCode || 'P'}${index + 1}`, descript }))
}

/* ---------- keywords ---------- */

const keywords = (dataType: string, titles: readonly string[]): HotelKeyword[] =>
  titles.map((title, index) => ({ id: `${dataType}-${index + 1}`, title, keywords: title, dataType }))

function keywordGroups(areaCode = ''): KeywordGroup[] {
  const here = (one: { areaCode: string }) => one.areaCode === areaCode
  const group = (dataType: string, text: string, titles: readonly string[]): KeywordGroup => ({
    dataType,
    text,
    groupName: `全部${text}`,
    items: keywords(dataType, [...new Set(titles)]),
  })
  return [
    group('hotkey', '热门搜索', ['温泉', '亲子', '江景', '含早']),
    group(
      'theme',
      '主题',
      hotels.flatMap(({ themes }) => themes),
    ),
    group('brand', '品牌', ['揽云', '望川', '松间堂', '鹿鸣', '听竹轩']),
    group(
      'scenic',
      '景点',
      scenicAreas.filter(here).map(({ name }) => name),
    ),
    { ...group('transportation', '交通枢纽', []), items: null },
  ]
}

/* ---------- favourites ---------- */

const favorites = state<{ visitorId: string; hotelId: string }[]>('hotelFavorites', () =>
  ['2004', '2001', '2002', '2003'].map((hotelId) => ({ visitorId: '1001', hotelId })),
)

function favoritesOf(visitorId: string, from: ReturnType<typeof placeOf>): FavoriteArea[] {
  const mine = favorites.value.filter((one) => one.visitorId === visitorId)
  const found = withDistance(
    mine.flatMap(({ hotelId }) => findHotel(hotelId) ?? []),
    from,
  )
  return [...new Set(found.map(({ areaCode }) => areaCode))].map((areaCode) => {
    const there = found.filter((hotel) => hotel.areaCode === areaCode)
    return {
      areaCode,
      areaName: there[0]!.areaName,
      items: there.map((hotel) => ({
        id: hotel.id,
        code: hotel.code,
        hotelGroupCode: hotel.hotelGroupCode,
        hotelPicUrl: hotel.coverUrl,
        hotelName: hotel.name,
        hotelStar: hotel.star,
        hotelScore: hotel.score,
        themeTagName: hotel.themes.join(),
        distance: hotel.distance,
        address: hotel.address,
      })),
    }
  })
}

export default [
  vendor.get<Record<string, HotelCity[]>>('/api/area/info.json', citiesByLetter),
  vendor.get<CityPart[], { city?: string; parentCode?: string }>(
    '/api/hotel/selectCodeAndDescript.json',
    ({ params: { city = '', parentCode = '' } }) => partsOf(city, parentCode),
  ),
  hotelService.post<AreaHere | null, { latitude?: number; longitude?: number }>(
    '/amap/currentLocation',
    ({ params }) => {
      const place = placeOf(params)
      const area = place && areaOf(place)
      return area ? { areaName: area.fullName, areaCode: area.areaCode } : null
    },
  ),
  hotelService.post<KeywordGroup[], { areaCode?: string }>('/hotel-search/kwDataList', ({ params }) =>
    keywordGroups(params.areaCode),
  ),

  hotelService.post<FavoriteArea[], { currentLatitude?: number; currentLongitude?: number }>(
    '/qvdoHotelFavorite/userHotelFavoriteData',
    ({ params: { currentLatitude: latitude, currentLongitude: longitude }, visitor }) =>
      favoritesOf(visitor.id, placeOf({ latitude, longitude })),
  ),
  hotelService.post<null, { hotelId: string; status: 0 | 1 }>(
    '/qvdoHotelFavorite/userFavoriteHotel',
    ({ params, visitor }) => {
      const { id: hotelId } = findHotel(`${params.hotelId}`) ?? refuse('酒店不存在')
      favorites.value = favorites.value.filter((one) => one.visitorId !== visitor.id || one.hotelId !== hotelId)
      if (params.status) favorites.value.unshift({ visitorId: visitor.id, hotelId })
      return null
    },
  ),
]
