import { settings } from '@/settings'
import { $http } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'

/** A member's own details. The back end's record has more fields, which are sent back unchanged. */
export interface MemberProfile {
  nick?: string | null
  phone?: string | null
  idcard?: string | null
  name?: string | null
  sex?: string | number | null
  /** "YYYY-MM-DD" */
  birthday?: string | null
  education?: string | number | null
  interest?: string | null
  occupation?: string | null
  income?: string | number | null
  areaCode?: string | number | null
}

const path = (name: string) => `${settings.TQV_API}${name}`

export const fetchMemberProfile = () => $http.load<MemberProfile>(path('/member/mb-user/queryForDetail'))

export const saveMemberProfile = (profile: MemberProfile) => $http.ask(path('/member/mb-user/update'), profile)

export interface Province {
  code: string
  name: string
}

export const fetchProvinces = () =>
  $http
    .ask<Province[]>(path('/sys/position/getDictAreaTreeNew'), { level: 1, code: '000000000000' })
    .then(listOf<Province>)
