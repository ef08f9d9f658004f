import type { ContentLink } from '@/utils/links/routeDrop'
import { $http } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'

/** A picture with a link to other content, which the operator has placed in the app. */
export interface Banner extends ContentLink {
  name?: string | null
  /** A few words on the picture's corner. */
  label?: string | null
  filePath?: string | null
  /** The start of the advertised flash sale, "YYYY-MM-DD HH:mm:ss". */
  dateProp1?: string | null
}

interface BannerQuery {
  areaCode?: string
  scenicId?: string
  merchantId?: string
  pageSize?: number
  /** Loads only banners that are switched on. */
  status?: 1
  /** Loads only banners that are to be shown now. */
  effect?: true
  /** All places whose banners the page loads, each with a request of its own. */
  positionTypeList?: readonly number[]
}

/**
 * Loads the banners of a place in the app, such as "04" or 31. `query` can limit them to an area, a scenic area or a
 * store.
 */
export const fetchBanners = async (positionType: string | number, query: BannerQuery = {}): Promise<Banner[]> =>
  listOf(await $http.ask<Page<Banner>>('/banner/queryForPage', { positionType, pageSize: 9, ...query }))
