import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it } from 'vitest'
import customTours from '../../../../sandbox/customTours'
import type { Fault } from '../../../../sandbox/server/faults'
import { answerFetch, askSandbox, duringNextCall, signInAnew } from '../../../../sandbox/server/testing'
import { sleep } from '@/kit/turns'
import { deleteTour } from './api'
import { keptTour, loadTours } from './keptTours'
import type { RouteDay } from './records'
import { addTour, updateTour } from './save'

const fault = (path: string, kind: Fault['kind']) => askSandbox('fault', { path, kind })
const SAVE = '/saveOrUpdateCustomTravel'
const LIST = '/v2/queryForPage'

const day = (...ids: string[]): RouteDay => ({
  name: '第1天',
  scenicIds: ids,
  scenicsInfo: ids.map((id) => ({ id, name: `景区${id}` })),
})
const tour = (name: string, ...ids: string[]) => ({ name, days: [day(...ids)], strategyId: '', indexImg: 'a.jpg' })
const names = async () => (await loadTours()).map(({ name }) => name)

beforeEach(async () => {
  setActivePinia(createPinia())
  localStorage.clear()
  answerFetch(...customTours)
  await signInAnew('13800001002')
})

it('saves a tour only once if the response was lost and the tour has changed before the retry', async () => {
  await addTour('other', tour('周末', '1002'))
  await fault(SAVE, 'lost')
  const first = addTour('lake', tour('周末', '1007'))
  // The list of tours fails to load, too.
  await fault(LIST, 'failed')
  await expect(first).rejects.toBeDefined()
  await addTour('lake', tour('湖边周末', '1007', '1001'))

  expect(await names()).toEqual(['湖边周末', '周末'])
  const [lake, other] = await loadTours()
  expect(keptTour(lake!.id)?.days).toMatchObject([day('1007', '1001')])
  expect(keptTour(other!.id)?.days).toMatchObject([day('1002')])
})

it('saves a tour only once if the visitor leaves during the save and saves it again', async () => {
  await Promise.all([addTour('lake', tour('湖边', '1007')), addTour('lake', tour('湖边', '1007'))])
  expect(await names()).toEqual(['湖边'])
  await addTour('lake', tour('湖边', '1007', '1001'))
  expect(await names()).toEqual(['湖边', '湖边'])
  for (const { id } of await loadTours()) await deleteTour(id)
  await addTour('lake', tour('湖边', '1007'))
  expect(await names()).toEqual(['湖边'])
})

it('saves a second tour of the same route beside the first', async () => {
  await addTour('route', tour('春天', '1007'))
  await addTour('route', tour('秋天', '1002'))

  expect(await names()).toEqual(['秋天', '春天'])
  const [autumn, spring] = await loadTours()
  expect(keptTour(autumn!.id)?.days).toMatchObject([day('1002')])
  expect(keptTour(spring!.id)?.days).toMatchObject([day('1007')])
})

it('finds the days of a tour whose response was lost, once the list has loaded', async () => {
  await fault(SAVE, 'lost')
  await addTour('lake', tour('湖边', '1007'))
  const [lake] = await loadTours()
  expect(keptTour(lake!.id)).toMatchObject({ name: '湖边', days: [day('1007')] })
})

it('keeps all places after a refused save, and sends the dates of the days', async () => {
  await addTour('lake', tour('湖边', '1007'))
  const [lake] = await loadTours()
  const changed = { ...tour('湖边', '1007', '1001'), days: [day('1007', '1001'), day('1002')] }
  await fault(SAVE, 'refused')
  await expect(updateTour(`${lake!.id}`, changed, '2024-12-31')).rejects.toBeDefined()
  expect(changed.days[0]!.scenicsInfo).toHaveLength(2)

  const sent = answerFetch(...customTours)
  await updateTour(`${lake!.id}`, changed, '2024-12-31')
  const { dtos } = (await sent[0]!.json()) as { dtos: RouteDay[] }
  expect(dtos.map(({ travelDate }) => travelDate)).toEqual(['2024-12-31', '2025-01-01'])
  expect(dtos[0]).toMatchObject({ scenicIds: ['1007', '1001'], cardList: [{ cardDataType: 1 }, { cardDataType: 1 }] })
  expect(dtos[0]).not.toHaveProperty('scenicsInfo')
})

it('keeps the later changes if the visitor leaves during the save, changes the tour again and saves it', async () => {
  await addTour('lake', tour('湖边', '1007'))
  const [lake] = await loadTours()
  const save = (sight: string) => updateTour(`${lake!.id}`, tour('湖边', sight))
  let later: Promise<void> | undefined
  duringNextCall(() => {
    later = save('1002')
    return sleep(50)
  })
  await save('1001')
  await later
  expect(keptTour(lake!.id)?.days).toMatchObject([day('1002')])
})
