import { createPinia, setActivePinia } from 'pinia'
import { afterEach, expect, it, vi } from 'vitest'
import { answerFetch, duringNextCall, signInAnew } from '../../../../sandbox/server/testing'
import trips from '../../../../sandbox/trips'
import { setUpPage } from '@/kit/testing'
import { destinationDate, followDay } from '@/utils/dates'
import { addPlaces } from './addPlaces'
import { useTrip } from './useTrip'

afterEach(() => vi.useRealTimers())

it('keeps a place that is being added when the visitor saves other changes and leaves', async () => {
  setActivePinia(createPinia())
  answerFetch(...trips)
  await signInAnew()
  const openTrip = async () => {
    const page = setUpPage(useTrip)
    await page.load()
    return { ...page, today: () => page.coming.value[0]!.cardList.map(({ cardDataId }) => cardDataId) }
  }
  const page = await openTrip()
  expect(page.today()).toEqual(['1008', '7001', '2002'])
  page.move(0, 0, 1)

  let saving: Promise<unknown> | undefined
  duringNextCall(() => {
    saving = page.save().catch(() => {})
    page.close()
  })
  await addPlaces({ [destinationDate()]: [{ cardDataType: 1, cardDataId: '1001' }] })
  await saving

  const again = await openTrip()
  expect([again.today(), again.changed.value]).toEqual([['7001', '1008', '2002', '1001'], true])
})

it('shows a day only once if it has ended while the page was open', async () => {
  setActivePinia(createPinia())
  answerFetch(...trips)
  await signInAnew()
  const page = setUpPage(useTrip)
  await page.load()
  const today = destinationDate()

  vi.useFakeTimers({ now: Date.now() + 24 * 3600_000, toFake: ['Date'] })
  followDay()
  await vi.waitFor(() => expect(page.coming.value[0]!.travelDate > today).toBe(true))
  await page.loadPast()
  expect([...page.past.value, ...page.coming.value].filter(({ travelDate }) => travelDate === today)).toHaveLength(1)
})
