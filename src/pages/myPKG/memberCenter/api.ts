import { settings } from '@/settings'
import { $http } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'
import type { PlatformMember } from '../platformMember'

export interface MemberBenefit {
  /** 1: points, 2: experience, 3: goods for points, 4: something on the spot. */
  benefitType: number
  benefitTypeName?: string | null
  benefitNumber?: number | null
  /** Describes what members get on the spot. */
  offlineDesc?: string | null
  icon?: string | null
  name: string
}

export interface MemberTask {
  id: string
  /** 1: complete the profile, 2: check in for the day, 3: buy something, 4: share the app. */
  taskType: number
  icon?: string | null
  title: string
  taskDesc?: string | null
  buttonDesc?: string | null
  /** The task can't be repeated for now. */
  alreadyAllComplete?: boolean | null
}

const path = (name: string) => `${settings.TQV_API}/member/${name}`

export const fetchBenefits = ({ benefit }: PlatformMember) =>
  $http.ask<MemberBenefit[]>(path('mb-benefit/queryForList'), { status: 1, ids: benefit }).then(listOf<MemberBenefit>)

export const fetchTasks = ({ task, mbLevel }: PlatformMember) =>
  $http
    .ask<MemberTask[]>(path('mb-task/queryForList'), { status: 1, ids: task, levelId: mbLevel })
    .then(listOf<MemberTask>)

/** Loads the rules for earning points and experience, as HTML. */
export const fetchTaskRules = () =>
  $http
    .ask<{ propValue?: string | null }>(path('mb-task/queryTaskSettingConfig'))
    .then((rules) => rules?.propValue ?? '')

/** Resolves once the back end has counted the task. */
export const completeTask = ({ mbUserId }: PlatformMember, { id, taskType }: MemberTask) =>
  $http.ask(path('mb-task/completeTask'), { userId: mbUserId, taskId: id, taskType })
