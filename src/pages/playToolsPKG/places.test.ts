import { createPinia, setActivePinia } from 'pinia'
import { expect, it } from 'vitest'
import { app } from '../../../sandbox/server'
import { answerFetch } from '../../../sandbox/server/testing'
import type { PlaceRecord } from '@/utils/places/placeServices'
import { fetchPlaces, kinds, searchPlaces } from './places'

it('finds a place that was picked in the search, even if the vendor has another name for it', async () => {
  setActivePinia(createPinia())
  const info = { descript: '霁川古城景区' }
  const area: PlaceRecord = { id: '1', name: '霁川古城', marlixScenicCode: 'S1', marlixScenicInfo: info }
  answerFetch(
    app.post<{ records: PlaceRecord[] }, { name: string }>('/scenic/queryForPage', ({ params }) => ({
      records: area.name!.includes(params.name) ? [area] : [],
    })),
  )
  const [picked] = await searchPlaces({ kind: kinds.jq, word: '古城' })
  const places = await fetchPlaces({ kind: kinds.jq, word: picked!.name }, { latitude: 27.7, longitude: 109.2 }, 1)
  expect(places.map(({ title }) => title)).toEqual(['霁川古城景区'])
})
