import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it } from 'vitest'
import { answerFetch, askSandbox, signInAnew } from '../../../../sandbox/server/testing'
import trips from '../../../../sandbox/trips'
import { addDays, destinationDate } from '@/utils/dates'
import type { RouteDay } from '../tours/records'
import { fetchComingDays } from './api'
import { copyTour } from './copyTour'

const start = addDays(destinationDate(), 20)
const day = (...sights: string[]): RouteDay => ({
  name: '',
  scenicsInfo: sights.map((id) => ({ id, name: `景区${id}` })),
  foodsInfo: [{ storeId: '7001', storeName: '酸汤鱼' }],
  hotelManagementEntityList: [{ hotelId: '2001', hotelName: '大酒店', marlixCode: 'VH' }],
})
const stored = async () =>
  (await fetchComingDays()).map(({ cardList }) => cardList.map((card) => `${card.cardDataType}/${card.cardDataId}`))

beforeEach(async () => {
  setActivePinia(createPinia())
  answerFetch(...trips)
  await signInAnew('13800001002')
})

it('adds only the new places of a tour that was copied before', async () => {
  await copyTour([day('1001'), day('1002')], start)
  expect(await stored()).toEqual([
    ['1/1001', '8/7001', '7/2001'],
    ['1/1002', '8/7001', '7/2001'],
  ])

  const sent = answerFetch(...trips)
  await copyTour([day('1001', '1007'), day('1002'), day('1003')], start)
  expect(await stored()).toEqual([
    ['1/1007', '1/1001', '8/7001', '7/2001'],
    ['1/1002', '8/7001', '7/2001'],
    ['1/1003', '8/7001', '7/2001'],
  ])
  const extended = sent.find(({ url }) => url.endsWith('/travelAssistant/create'))!
  expect(await extended.json()).toMatchObject([
    { id: expect.stringMatching(/./), travelDate: start, cardList: [{ name: '景区1007' }, {}, {}, {}] },
  ])
})

it.each(['/create', '/createByCustomTour'])('adds nothing twice if the response of %s was lost', async (path) => {
  await copyTour([day('1001')], start)
  await askSandbox('fault', { path, kind: 'lost' })
  await copyTour([day('1002'), day('1003')], start)
  expect((await stored()).map(({ length }) => length)).toEqual([4, 3])
})

it('adds nothing twice if the visitor saves the tour again while it is being copied', async () => {
  await Promise.all([copyTour([day('1001')], start), copyTour([day('1001')], start)])
  expect(await stored()).toEqual([['1/1001', '8/7001', '7/2001']])
})
