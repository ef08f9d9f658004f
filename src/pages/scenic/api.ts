import { settings } from '@/settings'
import { $http } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'
import type { Spot } from '../scenicPKG/api'

/** Loads the sights of a scenic area that have a voice guide. */
export async function fetchSpeakingSpots(scenicId: string): Promise<Spot[]> {
  const query = { limit: 10, scenicId, sortField: 'createTime' }
  const spots = listOf(await $http.ask<Spot[]>(`${settings.TQV_API}/scenic/spot/list`, query))
  return spots.filter(({ voiceList }) => voiceList?.length)
}
