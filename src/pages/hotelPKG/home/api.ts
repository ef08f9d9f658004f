import { $http } from '@/utils/http'
import type { Page } from '@/utils/http'
import { listOf } from '@/utils/oddAnswers'
import type { ContentLink } from '@/utils/routeDrop'

/** A picture that leads to content. */
export interface HotelBanner extends ContentLink {
  filePath: string
  /** On the picture's corner. */
  label?: string | null
  name?: string | null
}

/** The banners of a place on the page, by the number that the operator gives it. */
export const fetchBanners = async (positionType: string, pageSize?: number): Promise<HotelBanner[]> =>
  listOf(await $http.ask<Page<HotelBanner>>('/banner/queryForPage', { pageSize, positionType }))
