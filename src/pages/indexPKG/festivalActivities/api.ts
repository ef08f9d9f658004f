import type { RecommendedActivity } from '@/components/cards/records'
import { $http, SUCCESS } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'
import type { PageQuery } from '@/utils/requests/usePagedList'

/** The activities of the areas, and the visitors' sign-ups for them. */

export interface Activity extends RecommendedActivity {
  /** The picture of the card when the activity is shared in a chat. */
  discoverPic?: string | null
  /** The name of the place on maps. */
  activityPlace?: string | null
  latitude?: number | string | null
  longitude?: number | string | null
  imgList?: string[] | null
  intro?: string | null
  /** HTML. If `plexa` is set, the block of widgets with the id `plexaId` is shown instead. */
  descriptionPlus?: string | null
  plexa?: boolean | number | null
  plexaId?: string | null
  /** Visitors can sign up, until the end of the day of `registerEndTime`. */
  registerStatus?: boolean | number | null
  registerEndTime?: string | null
}

/** An area that has activities. */
export interface ActivityArea {
  areaName: string
  areaCode: string
}

export interface SignUpState {
  /** The visitor has signed up already. */
  id?: string | null
  /** How many places there are, and how many are taken. */
  registerNum?: number | null
  registeredNum?: number | null
}

/** A sign-up of the visitor. */
export interface SignUp {
  activityId: string
  activityName: string
  createTime: string
  /** The state of its review. Each state has its own picture. */
  auditStatus: number | string
}

/** The code of activities in collections. */
export const ACTIVITY = 12

export const fetchActivityAreas = async () =>
  listOf(
    await $http.load<ActivityArea[]>('/activity/queryAreaCodeList', {
      activityName: '',
      pageNo: 1,
      pageSize: 10,
      status: 1,
    }),
  )

interface ActivityQuery {
  /** 1: performances, 2: all other activities. */
  dataType: 1 | 2
  areaCode: string
  /** The first moment of a month; empty for all. */
  activityTime: string
  activityName?: string
}

export const fetchActivities = ({ pageNo, pageSize }: Pick<PageQuery, 'pageNo' | 'pageSize'>, query: ActivityQuery) =>
  $http.load<Page<RecommendedActivity>>('/activity/queryPage', { ...query, pageNo, pageSize, status: 1 })

/** `null` if there is no such activity. */
export const fetchActivity = (id: string) => $http.ask<Activity>('/activity/queryForDetail', { id })

export const fetchCollected = async (sourceId: string) => ({
  collected: (
    await $http.ask<{ currentUserCollection?: boolean }>('/collection/queryCollectionLikeBySourceId', { sourceId })
  )?.currentUserCollection,
})

export async function fetchSignUpState(id: string): Promise<SignUpState> {
  const response = await $http.get<SignUpState>(`/activityRegister/clickFloat/${encodeURIComponent(id)}`)
  // A refusal without a message doesn't reject.
  if (response.errorCode !== SUCCESS) throw response
  return response.data ?? {}
}

export const fetchSignUps = ({ pageNo, pageSize }: PageQuery) =>
  $http.ask<Page<SignUp>>('/activityRegister/getRegisterPage', { pageSize, pageNo })
