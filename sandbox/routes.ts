import { kindKeys, tourKinds, type KindKey } from '@/pages/playToolsPKG/tours/kinds'
import type { Checklist, RouteDay, RouteStrategy, TourPlace, TourPlan } from '@/pages/playToolsPKG/tours/records'
import { isMarked } from './collection'
import { hotelRecord } from './places'
import { app, page, picture, refuse, state, type PageQuery, type Visitor } from './server'
import {
  areas,
  countryTours,
  distance,
  entertainments,
  findArea,
  hotels,
  placeOf,
  restaurants,
  scenicAreas,
  shoppingPlaces,
  withDistance,
  type Area,
  type Place,
  type Venue,
} from './world'

/**
 * The operator's routes of one or more days, and its proposals for tours that visitors put together. 霁城 has several
 * routes of one day, one of two days and none that is longer. 篁坪 has none at all.
 */
const names: Record<Area['name'], [name: string, days: number][]> = {
  霁城: [
    ['古城一日慢行', 1],
    ['江岸灯火夜游线', 1],
    ['博物馆与老街半日', 1],
    ['从府城到云海两日', 2],
  ],
  云隐: [
    ['云海日出两日', 2],
    ['雪见坪亲子滑雪', 1],
    ['云隐山环线徒步', 3],
  ],
  鹿溪: [
    ['峡谷漂流一日', 1],
    ['溪谷木屋两日', 2],
  ],
  松泉: [
    ['古镇温泉两日', 2],
    ['盐道上的七口井', 4],
  ],
  青崖: [['溶洞与天坑一日', 1]],
  禾岭: [
    ['梯田摄影两日', 2],
    ['苗年长桌饭', 5],
  ],
  篁坪: [],
  月汀: [
    ['环湖骑行一日', 1],
    ['湖湾亲子两日', 2],
  ],
}

/**
 * The number of a route's pictures, if it isn't three. 9010 has only its cover, and 9020 has more pictures than the
 * carousel has dots.
 */
const pictureCounts: Record<string, number> = { '9010': 0, '9020': 12 }

type Route = RouteStrategy & { id: string; name: string; indexImg: string; originCode: string; purchasedNumber: number }

export const routesIn = ({ id: areaId, name: areaName, areaCode }: Area): Route[] =>
  names[areaName]!.map(([name, days], index) => {
    const id = `${9000 + Number(areaId) * 10 + index}`
    const indexImg = picture(`route/${areaId}-${index + 3}.jpg`)
    return {
      id,
      name,
      days,
      indexImg,
      originCode: areaCode,
      originCityName: areaName,
      imgUrl: Array.from({ length: pictureCounts[id] ?? 3 }, (_, number) => picture(`route/${id}-${number + 1}.jpg`)),
      tag: index % 3 === 2 ? null : [`${days}日`, ['慢行', '亲子', '摄影'][(Number(areaId) + index) % 3]!],
      richText: `<p>从${areaName}出发，${days > 1 ? `${days}天走走停停` : '一天刚好'}，吃住行都替您想好了。</p>`,
      purchasedNumber: 400 - Number(areaId) * 31 - index * 57,
    }
  })

const routes = areas.flatMap(routesIn)
export const findRoute = (id: unknown) => routes.find((route) => route.id === `${id}`)

/* ---------- the places of a day ---------- */

const venue = ({ id, name, areaName, address, latitude, longitude, opens, closes, pictures, intro }: Venue) => ({
  id,
  name,
  areaName,
  address,
  latitude,
  longitude,
  businessTime: `${opens}-${closes}`,
  description: intro,
  coverPath: pictures[0],
  detailPath: pictures,
})

/** One of the hotels can't be booked at the vendor. */
const hotel = (record: ReturnType<typeof hotelRecord>) => ({
  ...record,
  marlixCode: record.hotelId === hotels[3]!.id ? '' : record.marlixCode,
})

const places: Record<KindKey, (Place & TourPlace)[]> = {
  scenic: scenicAreas.filter(({ status }) => status).map((area) => ({ ...area, detail: '', way: '' })),
  food: restaurants.map((one) => ({ ...one, storeTypeDesc: one.typeName })),
  hotel: hotels.map(hotelRecord).map(hotel),
  country: countryTours,
  shopping: shoppingPlaces.map(venue),
  entertainment: entertainments.map(venue),
}

const nearest = (key: KindKey, from: Place) =>
  [...places[key]].sort((one, other) => distance(one, from) - distance(other, from))

/** The number of places of each kind on one day. */
const perDay: Record<KindKey, number> = { scenic: 2, food: 2, hotel: 1, country: 1, shopping: 1, entertainment: 1 }

interface Position {
  currentLatitude?: number | ''
  currentLongitude?: number | ''
}
const positionOf = ({ currentLatitude, currentLongitude }: Position) =>
  placeOf({ latitude: currentLatitude, longitude: currentLongitude })

/** The days of a route. The last one has no hotel, because visitors travel home in the evening. */
function daysOf(route: Route, from: Place | undefined): RouteDay[] {
  const area = findArea(route.originCode)!
  return Array.from({ length: route.days }, (_, index) => {
    const day: RouteDay = {
      id: `${route.id}${index + 1}`,
      name: `第${index + 1}天`,
      strategyId: route.id,
      dayTrip: `<p>早上八点半从${area.town}出发，先去最远的一处，下午慢慢往回走。</p>`,
      attention: index ? '' : '<p>山里早晚凉，带一件外套；景区里信号不好，票先存到手机上。</p>',
    }
    for (const key of kindKeys) {
      const { list, ids, id } = tourKinds[key]
      const count = key === 'hotel' && index === route.days - 1 ? 0 : perDay[key]
      const found = withDistance(nearest(key, area).slice(index * count, (index + 1) * count), from)
      Object.assign(day, { [list]: found.length ? found : null, [ids]: found.map((place) => place[id]) })
    }
    return day
  })
}

/* ---------- checklists ---------- */

const ticks = state<string[]>('routeTicks', () => [])
const tickOf = (visitor: Visitor | undefined, ...names: unknown[]) => [visitor?.id, ...names].join('/')

/** One-day routes outside 霁城 have no checklists. */
function checklistsOf({ id, days }: Route, visitor: Visitor | undefined): Checklist[] | null {
  if (days === 1 && Number(id) > 9020) return null
  const lists = [
    ['1', '必吃清单', ['社饭', '酸汤鱼', '刺梨冰']],
    ['2', '必拍清单', ['风雨桥日落', '染坊巷的蓝布']],
  ] as const
  return lists.slice(0, days > 1 ? 2 : 1).map(([listId, listName, items]) => ({
    id: listId,
    listName,
    clockInVos: items.map((name) => ({ name, isClockIn: ticks.value.includes(tickOf(visitor, id, listId, name)) })),
  }))
}

interface Tick {
  routeId: string
  listId: string
  clockInName: string
  isClockIn: 0 | 1
}

/* ---------- proposals for a tour ---------- */

/** The third scenic area has no picture, and only the first two days have restaurants. */
function planFor(area: Area, days: number, from: Place | undefined): TourPlan {
  const near = (key: KindKey, count: number) => withDistance(nearest(key, area).slice(0, count), from)
  const unseen = { marlixScenicCode: '', coverUrl: '', scenicCoverPath: '', homeImage: '' }
  return {
    scenicVos: near('scenic', days).map((one, index) => (index === 2 ? { ...one, ...unseen } : one)),
    shoppingVos: near('shopping', 10),
    entertainmentVos: near('entertainment', 10),
    countryVos: near('country', 10),
    foodMapVOSList: [near('food', 3), near('food', 5).slice(3)].slice(0, days),
    hotelVosList: near('hotel', days).map((one) => [one]),
  }
}

interface RouteQuery extends PageQuery {
  areaCode?: string
  name?: string
}

export default [
  app.post<{ records: RouteStrategy[]; total: number }, RouteQuery>('/route-strategy/queryForPage', ({ params }) =>
    page(
      routes
        .filter(({ originCode }) => !params.areaCode || originCode === params.areaCode)
        .filter(({ name }) => name.includes(params.name?.trim() ?? '')),
      params,
    ),
  ),
  app.post<RouteStrategy, { id: string }>('/route-strategy/queryForDetail', ({ params, guest }) => {
    const route = findRoute(params.id) ?? refuse('路线已下线')
    return {
      ...route,
      clockInList: checklistsOf(route, guest),
      liked: isMarked('like', guest, 7, route.id) ? 1 : 0,
      collected: isMarked('collect', guest, 7, route.id) ? 1 : 0,
    }
  }),
  app.post<RouteDay[], Position & { strategyId: string }>('/route-strategy-schedule/queryForList', ({ params }) => {
    const route = findRoute(params.strategyId)
    return route ? daysOf(route, positionOf(params)) : []
  }),
  app.post<null, Tick>('/route-strategy/clockIn', ({ params, visitor }) => {
    const tick = tickOf(visitor, params.routeId, params.listId, params.clockInName)
    ticks.value = ticks.value.filter((one) => one !== tick)
    if (Number(params.isClockIn)) ticks.value.push(tick)
    return null
  }),

  app.post<{ match: boolean; routeStrategyIds: string[] }, { areaCode: string; days: number }>(
    '/custom-travel/v2/queryForMatchRouteStrategyId',
    ({ params }) => {
      const found = routes
        .filter(({ originCode }) => originCode === params.areaCode)
        // 3 means three days or more.
        .filter(({ days }) => Math.min(days, 3) === Number(params.days))
      return { match: found.length > 0, routeStrategyIds: found.map(({ id }) => id) }
    },
  ),
  app.post<{ records: RouteStrategy[]; total: number }, PageQuery & { routeStrategyIds: string[] }>(
    '/custom-travel/v2/queryForRouteStrategyList',
    ({ params }) =>
      page(
        routes.filter(({ id }) => params.routeStrategyIds.includes(id)),
        params,
      ),
  ),
  app.post<TourPlan, Position & { areaCode?: string; days: number | string }>(
    '/custom-travel/v2/queryForScenicPage',
    ({ params }) => planFor(findArea(params.areaCode ?? '') ?? areas[0]!, Number(params.days), positionOf(params)),
  ),
]
