import { fetchBanners } from '@/components/media/banners'
import { $http } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'

/** The banner positions of the page's cards: two above, three below. */
export const positions = [36, 37, 38, 39, 40]

/** `undefined` if there is no card at this position. */
export const fetchCard = async (position: number) =>
  (await fetchBanners(position, { status: 1, effect: true, positionTypeList: positions }))[0]

export interface ScenicName {
  id: string
  name?: string | null
}

export const fetchScenicNames = async () => listOf(await $http.ask<ScenicName[]>('/scenic/queryForList', { status: 1 }))
