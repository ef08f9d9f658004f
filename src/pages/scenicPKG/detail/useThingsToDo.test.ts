import { createPinia, setActivePinia } from 'pinia'
import { effectScope, shallowRef } from 'vue'
import { afterEach, expect, it, vi } from 'vitest'
import { app, features } from '../../../../sandbox/server'
import { answerFetch } from '../../../../sandbox/server/testing'
import type { ScenicRecord } from '../records'
import { useThingsToDo } from './useThingsToDo'

const area: ScenicRecord = { id: '1', name: '云隐山', status: 1, cityCode: '52' }
const scope = effectScope()
afterEach(() => scope.stop())

it('shows each list under its own tab, and no tab for what the area doesn’t sell', async () => {
  setActivePinia(createPinia())
  let release = () => {}
  const late = new Promise<void>((resolve) => (release = resolve))
  let souvenirs: object = { total: 0 }
  const sent = answerFetch(
    app.post<object>('/strategy/queryForScenicPage', async () => {
      await late
      return { records: [{ id: 'guide' }] }
    }),
    app.post<object>('/foodmap/pageList', () => ({ records: [{ storeId: 'food' }] })),
    features.post<object>('/product/base/queryForPageByScenicLabel', () => souvenirs),
    features.post<object>('/scenic/secondSale/queryForPage', () => ({ records: [{ id: 'project' }] })),
  )
  const scenic = shallowRef(area)
  const { tabs, activeTab, changeTab, current } = scope.run(() => useThingsToDo(() => scenic.value, 0))!
  const names = () => tabs.value.map(({ name }) => name)

  changeTab(1)
  await vi.waitFor(() => expect(current.value.data.value).toEqual([{ storeId: 'food' }]))
  release()
  await vi.waitFor(() => expect(sent).toHaveLength(4))
  await new Promise((resolve) => setTimeout(resolve, 20))
  expect(current.value.data.value).toEqual([{ storeId: 'food' }])
  // A response without a list doesn't mean that there are no souvenirs.
  expect(names()).toEqual(['攻略游记', '美食', '伴手礼', '游玩项目'])

  changeTab(2)
  souvenirs = { records: [], total: 0 }
  scenic.value = { ...area }
  await vi.waitFor(() => expect(names()).toEqual(['攻略游记', '美食', '游玩项目']))
  expect(activeTab.value).toBe(0)
  await vi.waitFor(() => expect(current.value.data.value).toEqual([{ id: 'guide' }]))
})
