import type { PhoneLocation } from '@/store'
import { $fmtMxScenic } from '@/utils/globalMethods/scenic'
import type { MxScenic } from '@/utils/globalMethods/scenic'
import { $http } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'
import type { PageQuery } from '@/utils/requests/usePagedList'
import type { CustomTour, RouteDay, RouteStrategy, TourPlan } from './records'

/** The requests about routes and tours. */

declare module '@/kit/events' {
  interface AppEvents {
    /** The visitor has saved a tour: their list of tours reloads. */
    dzyGetList: []
  }
}

type Id = string | number
type Position = Partial<PhoneLocation> | undefined

const published = { status: 1, dataSource: 1 }
const placeFrom = (position: Position) => ({
  currentLatitude: position?.latitude ?? '',
  currentLongitude: position?.longitude ?? '',
})

/* ---------- routes ---------- */

/** Loads the routes with this text in their names, the most purchased first. */
export const fetchRoutes = ({ pageNo, pageSize }: PageQuery, name: string) =>
  $http.load<Page<RouteStrategy>>('/route-strategy/queryForPage', {
    name,
    pageSize,
    pageNo,
    ...published,
    orderByItems: [
      { column: 'purchased_number', asc: false },
      { column: 'id', asc: false },
    ],
  })

export const fetchAreaRoutes = (areaCode: string | undefined) =>
  $http
    .load<Page<RouteStrategy>>('/route-strategy/queryForPage', { pageSize: 99, areaCode, ...published })
    .then(listOf<RouteStrategy>)

export const fetchRoute = (id: Id) => $http.load<RouteStrategy>('/route-strategy/queryForDetail', { id })

/** Loads the days of a route with their places, and with the distances to these if there is a position. */
export async function fetchRouteDays(strategyId: Id, position: Position): Promise<RouteDay[]> {
  const days = await $http.ask<RouteDay[]>('/route-strategy-schedule/queryForList', {
    pageSize: 99,
    strategyId,
    ...placeFrom(position),
  })
  for (const { scenicsInfo } of listOf(days)) listOf(scenicsInfo).forEach((scenic) => $fmtMxScenic(scenic as MxScenic))
  return listOf(days)
}

/** Ticks an entry of a route's checklist, or removes the tick. */
export const tickOff = (routeId: Id, listId: Id, clockInName: string, isClockIn: 0 | 1) =>
  $http.ask('/route-strategy/clockIn', { routeId, listId, clockInName, isClockIn })

/* ---------- tours ---------- */

/** The most tours that a visitor may have. */
export const MAX_TOURS = 30

export const fetchTours = () =>
  $http.load<Page<CustomTour>>('/custom-travel/v2/queryForPage', { pageSize: MAX_TOURS }).then(listOf<CustomTour>)

export const deleteTour = (id: Id) => $http.ask('/custom-travel/v2/deteleCustomTravel', { id })

/** A tour to be saved. Without an `id` it is new. */
export interface SavedTour {
  id?: Id
  name: string
  type: 1
  /** Empty if the tour was made without a route. */
  strategyId: Id
  dtos: Partial<RouteDay>[]
  /** Only for new tours: the area, the number of days and the cover. */
  dst?: string
  days?: number
  indexImg?: string
}

export const saveTour = (tour: SavedTour) => $http.ask('/customTravelMy/saveOrUpdateCustomTravel', tour)

/** Finds the routes for an area and a number of days. 3 means three or more. */
export const matchRoutes = (areaCode: string, days: number) =>
  $http.load<{ match?: boolean | number; routeStrategyIds?: Id[] | null }>(
    '/custom-travel/v2/queryForMatchRouteStrategyId',
    { areaCode, days },
  )

export const fetchMatchedRoutes = ({ pageNo, pageSize }: PageQuery, routeStrategyIds: Id[]) =>
  $http.load<Page<RouteStrategy>>('/custom-travel/v2/queryForRouteStrategyList', { routeStrategyIds, pageNo, pageSize })

export const fetchPlan = (areaCode: string | undefined, days: string | undefined, position: Position) =>
  $http.load<TourPlan>('/custom-travel/v2/queryForScenicPage', {
    days,
    areaCode,
    descs: ['create_time'],
    ...placeFrom(position),
  })
