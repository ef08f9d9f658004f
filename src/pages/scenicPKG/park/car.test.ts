import { beforeAll, expect, it, vi } from 'vitest'
import parking from '../../../../sandbox/parking'
import { answerFetch, signInAnew } from '../../../../sandbox/server/testing'
import { emit } from '@/kit/events'
import { open } from '@/kit/nav'
import { button, startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import { fetchChosenPlate, savePlate } from './api'
import car from './car.vue'

beforeAll(() => startPages({ '/pages/scenicPKG/park/car': car }))

it('chooses another plate after the chosen one was deleted, even if the list has reloaded since the tap', async () => {
  answerFetch(...parking)
  await signInAnew()
  await open('/pages/scenicPKG/park/car')
  await vi.waitFor(() => button('删除贵D58K26').click())
  await savePlate({ id: '1', plate: '贵D58K27' })
  emit('getCarList')
  await vi.waitFor(() => button('删除贵D58K27'))
  layer.dialogs[0]!.answer(true)
  await vi.waitFor(async () => expect(await fetchChosenPlate()).toMatchObject({ plate: '贵DF06688' }))
})
