import { $http } from '@/utils/http'
import type { Page } from '@/utils/http'
import { listOf } from '@/utils/oddAnswers'
import type { ContentLink } from '@/utils/routeDrop'

/** A picture with a link to other content, which the operator has placed in the app. */
export interface Banner extends ContentLink {
  name?: string | null
  /** A few words on its corner. */
  label?: string | null
  filePath?: string | null
  /** When the flash sale begins that it advertises, "YYYY-MM-DD HH:mm:ss". */
  dateProp1?: string | null
}

interface BannerQuery {
  areaCode?: string
  scenicId?: string
  merchantId?: string
  pageSize?: number
  /** Only those that are switched on. */
  status?: 1
  /** Only those whose time it is. */
  effect?: true
  /** All places that the page asks for one by one. */
  positionTypeList?: readonly number[]
}

/** The banners of a place in the app, such as "04" or 31, perhaps those of an area, a scenic area or a store only. */
export const fetchBanners = async (positionType: string | number, query: BannerQuery = {}): Promise<Banner[]> =>
  listOf(await $http.ask<Page<Banner>>('/banner/queryForPage', { positionType, pageSize: 9, ...query }))
