import { beforeAll, expect, it, vi } from 'vitest'
import { app } from '../../../../sandbox/server'
import { answerFetch } from '../../../../sandbox/server/testing'
import { relaunch, top } from '@/kit/nav'
import { button, startPages } from '@/kit/testing'
import { writeTourDraft } from '../tours/drafts'
import type { RouteDay } from '../tours/records'
import RoutePage from './main.vue'

const ROUTE = '/pages/playToolsPKG/jpxlDetail/main'

beforeAll(() => startPages({ [ROUTE]: RoutePage }))

it('shows the operator’s route, even if the visitor has an unsaved tour with the same id', async () => {
  const dayWith = (name: string): RouteDay => ({ name: '第1天', scenicsInfo: [{ id: '1', name }] })
  answerFetch(
    app.post<object>('/route-strategy/queryForDetail', () => ({ id: '5', name: '古城一日游' })),
    app.post<RouteDay[]>('/route-strategy-schedule/queryForList', () => [dayWith('霁川古城')]),
  )
  const text = () => document.querySelector('.page:last-child')!.textContent
  await relaunch(ROUTE, { entrance: 1, dzyId: '5', strategyId: '12' })
  await vi.waitFor(() => expect(text()).toContain('霁川古城'))
  button('编辑行程').click()
  await vi.waitFor(() => expect(top.value!.page.options.draft).toBeTruthy())
  writeTourDraft(top.value!.page.options.draft!, { days: [dayWith('松泉古镇')], edited: true })

  await relaunch(ROUTE, { entrance: 1, dzyId: '5', strategyId: '12' })
  await vi.waitFor(() => expect(text()).toContain('松泉古镇'))
  await relaunch(ROUTE, { strategyId: '5' })
  await vi.waitFor(() => expect(text()).toContain('霁川古城'))
})
