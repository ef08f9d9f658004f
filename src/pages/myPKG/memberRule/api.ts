import { settings } from '@/settings'
import { $http } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'

export interface MemberLevel {
  icon?: string | null
  name: string
  /** The experience that it requires. */
  upgradeCondition?: number | null
  /** Describes the benefits. */
  details?: string | null
}

export const fetchLevels = () =>
  $http.ask<MemberLevel[]>(`${settings.TQV_API}/member/mb-level/queryForList`, { status: 1 }).then(listOf<MemberLevel>)
