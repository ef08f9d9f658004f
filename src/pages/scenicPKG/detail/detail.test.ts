import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import banners from '../../../../sandbox/banners'
import offers from '../../../../sandbox/scenic'
import { app, refuse } from '../../../../sandbox/server'
import type { Call } from '../../../../sandbox/server'
import { answerFetch } from '../../../../sandbox/server/testing'
import { back, getPages, open, relaunch } from '@/kit/nav'
import { removeStorage, setStorage } from '@/kit/storage'
import { button, shownUrl, startPages } from '@/kit/testing'
import { useStore } from '@/store'
import type { ScenicRecord } from '../records'
import Detail from './main.vue'

const PAGE = '/pages/scenicPKG/detail/main'
beforeAll(() => startPages({ [PAGE]: Detail }))
beforeEach(async () => {
  await relaunch('/pages/home/main')
  useStore().setToken('T')
  const createTime = Date.now()
  useStore().setLocation({ latitude: 27.9, longitude: 108.7, createTime })
})

const paths = (sent: Request[]) => sent.map(({ url }) => new URL(url).pathname.replace(/^\/api\/[^/]+/, ''))

const answerWith = (detail: Call) =>
  answerFetch(
    detail,
    app.post<{ scenic_id: number }>('/scenic/queryScenicBoundary', () => ({ scenic_id: 12 })),
    app.post('/appScenicPageIcon/queryForPage', () => null),
    ...banners,
    ...offers,
  )
const answer = (record: Partial<ScenicRecord> | null) =>
  answerWith(app.post<Partial<ScenicRecord> | null>('/scenic/queryForDetail', () => record))

it('asks a signed-out visitor to sign in, and loads the area only after that', async () => {
  const sent = answer({ id: '12', name: '云隐山', status: 1 })
  useStore().setToken('')
  await open(PAGE, { id: 12 }, undefined, { preview: { name: '云隐山' } })
  await vi.waitFor(() => expect(document.body.textContent).toContain('请点击确定跳转登录页面'))
  expect(paths(sent)).toEqual(['/appScenicPageIcon/queryForPage'])

  button('确定').click()
  await vi.waitFor(() => expect(shownUrl()).toBe('/pages/login/main'))
  useStore().setToken('T')
  await back()
  await vi.waitFor(() => expect(document.querySelector('.scenic-info')?.textContent).toContain('景区介绍'))
  expect(getPages()[1]!.title).toBe('云隐山')
  expect(useStore().inScenic).toBe(true)
})

it('says that an area is no longer operated, shows nothing of it and returns to the home tab', async () => {
  answer({ id: '12', name: '老矿山公园', status: 0 })
  await open(PAGE, { id: 12 })
  await vi.waitFor(() => expect(document.body.textContent).toContain('该景区已停运'))
  expect(document.querySelector('.scenic-info, .things-to-do')).toBeNull()
  button('我知道了').click()
  await vi.waitFor(() => expect(shownUrl()).toBe('/pages/home/main'))
})

it('closes if the back end doesn’t know the area, and offers a retry if the request fails', async () => {
  answer(null)
  void open(PAGE, { id: 12 })
  await vi.waitFor(() => expect(getPages()).toHaveLength(2))
  await vi.waitFor(() => expect(shownUrl()).toBe('/pages/home/main'))

  answerWith(app.post('/scenic/queryForDetail', () => refuse('系统繁忙')))
  await open(PAGE, { id: 12 })
  await vi.waitFor(() => button('重新加载'))
  answer({ id: '12', name: '云隐山', status: 1 })
  button('重新加载').click()
  await vi.waitFor(() => expect(document.querySelector('.scenic-info')?.textContent).toContain('云隐山'))
})

it('shows an area that has arrived, even if it is just being requested again with the visitor’s position', async () => {
  setStorage('getLocation_permission', 'authorized')
  useStore().setLocation({})
  const isLocated = vi.fn()
  answerWith(
    app.post<Partial<ScenicRecord>, { latitude?: number }>('/scenic/queryForDetail', async ({ params }) => {
      if (params.latitude) return new Promise(isLocated)
      await vi.waitFor(() => expect(isLocated).toHaveBeenCalled())
      return { id: '12', name: '云隐山', status: 1 }
    }),
  )
  await open(PAGE, { id: 12 })
  await vi.waitFor(() => expect(document.querySelector('.scenic-info')?.textContent).toContain('云隐山'))
})

it('reloads the distances to the sights when the visitor’s position has changed', async () => {
  const sent = answer({ id: '12', name: '云隐山', status: 1 })
  const asked = () => sent.filter(({ url }) => url.endsWith('/scenic/spot/queryHomeSpotList'))
  await open(PAGE, { id: 12 })
  await vi.waitFor(() => expect(asked()).toHaveLength(1))
  useStore().setLocation({ latitude: 27.7, longitude: 109.2, createTime: Date.now() })
  await vi.waitFor(() => expect(asked()).toHaveLength(2))
  expect(await asked()[1]!.json()).toMatchObject({ location: { latitude: 27.7, longitude: 109.2 } })
})

it('shows no distances to the sights until the visitor has been located', async () => {
  answer({ id: '1008', name: '霁川古城', status: 1 })
  useStore().setLocation({})
  removeStorage('getLocation_permission')
  setStorage('location_refuse_time', Date.now())
  await open(PAGE, { id: 1008 })
  await vi.waitFor(() => expect(document.body.textContent).toContain('望川楼'))
  expect(document.body.textContent).not.toContain('距您')
  useStore().setLocation({ latitude: 27.7, longitude: 109.2, createTime: Date.now() })
  await vi.waitFor(() => expect(document.body.textContent).toContain('望川楼距您2km'))
})
