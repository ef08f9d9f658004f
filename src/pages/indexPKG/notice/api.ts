import { settings } from '@/settings'
import { $http } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'
import type { PageQuery } from '@/utils/requests/usePagedList'

/** A notice of a scenic area, which has a `noticeId`, or news of an area, with an `id`. */
export interface ListedNotice {
  noticeId?: string | null
  id?: string | null
  title?: string | null
  name?: string | null
  createTime?: string | null
  publisher?: string | null
  publishUserName?: string | null
}

export const fetchNotices = (
  { pageNo, pageSize }: PageQuery,
  { scenicId, areaCode }: { scenicId?: string; areaCode?: string },
) =>
  scenicId
    ? $http.ask<Page<ListedNotice>>(`${settings.TQV_API}/scenic/notice/list`, { scenicId, pageSize, pageNo })
    : $http.ask<Page<ListedNotice>>('/news-info/queryForPage', { status: 1, pageSize, pageNo, areaCode, effect: true })

/** The query with which the article page loads a notice. */
export const readerQuery = ({ noticeId, id }: ListedNotice) =>
  noticeId
    ? {
        url: `${settings.TQV_API}/scenic/notice/${noticeId}`,
        nameKey: 'title',
        contentKey: 'content',
        method: 'get',
      }
    : { detailId: id, url: '/news-info/queryForDetail', nameKey: 'name', contentKey: 'text' }
