import { settings } from '@/settings'
import { $http } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'
import type { ServiceGroup } from '../layout/services'

/** How much the visitor has collected of each kind. */
export interface CollectionTotals {
  routeStrategyTotal?: number | null
  strategyTotal?: number | null
  dynamicTotal?: number | null
}

export const fetchCollectionTotals = () => $http.load<CollectionTotals>('/collection/getColloctionTotal', {})

export interface CollectedItem {
  id: string
  title?: string | null
  profile?: string | null
  indexImg?: string | null
}

export const fetchCollected = (query: { type: number; pageNo: number; pageSize: number }) =>
  $http.load<{ records: CollectedItem[]; total: number }>('/collection/getColloctionPage', {
    ...query,
    ascs: ['create_time'],
    status: 1,
  })

/** Loads the visitor's results in the rafting competitions: 0 and 1 are medals, anything else is none. */
export const fetchMedals = () => $http.ask<unknown[]>('/raftCompetition/queryUserRaft')

export interface MedalRule {
  title?: string | null
  content?: string | null
}

export const fetchMedalRule = () => $http.ask<MedalRule>('/raft-competition-rule/queryForDetail')

/** Buttons that the operator has put together for the my tab. */
export const fetchMyServices = () =>
  $http.ask<ServiceGroup[]>('/service-application-group/queryForList', {}).then(listOf<ServiceGroup>)

/** Whether the visitor is one of the operator's tour guides. */
export const isBoundGuide = () => $http.ask<boolean>(`${settings.TQV_API}/tour-guide/isBindGuide`)
