import { settings } from '@/settings'
import { $http } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'
import { listOf, textOf } from '@/utils/requests/oddAnswers'

/** Loads the operator's notices for members, one line each. */
export const fetchMemberNotices = () =>
  $http
    .ask<Page<{ content?: string | null }>>(`${settings.TQV_API}/member/mb-notice/queryForPage`, {
      pageNo: 1,
      pageSize: 10,
      status: 1,
    })
    .then((notices) => listOf(notices).flatMap(({ content }) => textOf(content) || []))
