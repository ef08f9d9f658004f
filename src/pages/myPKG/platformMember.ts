import { settings } from '@/settings'
import { $http } from '@/utils/http'

/** The visitor as a member of the platform itself, which has nothing to do with the vendor's member cards. */
export interface PlatformMember {
  mbUserId: string
  /** The number that members know themselves by. */
  mbNo?: string | null
  /** The level's id. */
  mbLevel?: string | null
  mbLevelName?: string | null
  /** 1: active; else frozen. */
  status?: number | null
  exp?: number | null
  /** The experience that the next level needs. Null at the top. */
  upgradeCondition?: number | null
  /** The points. */
  integral?: number | null
  /** The ids of the level's benefits, and of the tasks on offer. */
  benefit?: string[] | null
  task?: string[] | null
  /** In fen. It can be spent on the platform only. */
  balance?: number | null
  /** Nothing can be paid in. */
  freeze?: boolean | null
}

export const fetchPlatformMember = () =>
  $http.load<PlatformMember>(`${settings.TQV_API}/member/mb-user/queryForMbInfo`, {})
