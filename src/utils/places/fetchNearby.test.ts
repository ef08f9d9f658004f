import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it } from 'vitest'
import { app } from '../../../sandbox/server'
import { answerFetch } from '../../../sandbox/server/testing'
import { useStore } from '@/store'
import { fetchNearby } from './fetchNearby'

beforeEach(() => setActivePinia(createPinia()))

it('leaves out the distances, also the vendor’s, if the visitor wasn’t located at the time of the request', async () => {
  const record = { distance: 443, marlixScenicInfo: { distance: 443 } }
  answerFetch(app.post<object>('/places', () => ({ records: [record], total: 1 })))
  const early = fetchNearby('/places', {})
  useStore().setLocation({ latitude: 27.7, longitude: 109.2 })
  expect(await early).toEqual({ records: [{ marlixScenicInfo: {} }], total: 1 })
  expect(await fetchNearby('/places', {})).toEqual({ records: [record], total: 1 })
})
