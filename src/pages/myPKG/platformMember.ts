import { settings } from '@/settings'
import { $http } from '@/utils/requests/http'

/** The visitor's membership of the platform itself, which is independent of the vendor's member cards. */
export interface PlatformMember {
  mbUserId: string
  /** The membership number, as members see it. */
  mbNo?: string | null
  /** The level's id. */
  mbLevel?: string | null
  mbLevelName?: string | null
  /** 1: active, otherwise frozen. */
  status?: number | null
  exp?: number | null
  /** The experience that the next level needs. `null` at the top level. */
  upgradeCondition?: number | null
  /** The points. */
  integral?: number | null
  /** The ids of the level's benefits, and of the tasks on offer. */
  benefit?: string[] | null
  task?: string[] | null
  /** In fen. It can be spent on the platform only. */
  balance?: number | null
  /** The balance can't be recharged. */
  freeze?: boolean | null
}

export const fetchPlatformMember = () =>
  $http.load<PlatformMember>(`${settings.TQV_API}/member/mb-user/queryForMbInfo`, {})
