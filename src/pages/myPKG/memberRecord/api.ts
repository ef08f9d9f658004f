import { settings } from '@/settings'
import { $http } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'

/** A change of points or experience. Negative for a loss. */
export interface MemberChange {
  reason?: string | null
  createTime?: string | null
  integral?: number | null
  exp?: number | null
}

const queries = { integral: 'queryIntegralChangeRecordForPage', exp: 'queryExpChangeRecordForPage' }

export const fetchChanges = (kind: keyof typeof queries, page: { pageNo: number; pageSize: number }) =>
  $http.load<Page<MemberChange>>(`${settings.TQV_API}/member/mb-user/${queries[kind]}`, page)
