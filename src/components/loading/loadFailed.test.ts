import { createPinia, setActivePinia } from 'pinia'
import { createApp, h, nextTick, ref } from 'vue'
import type { Component } from 'vue'
import { expect, it, vi } from 'vitest'
import { useStore } from '@/store'
import { RequestFailure } from '@/utils/requests/http'
import LoadFailed from './LoadFailed.vue'
import StaleNotice from './StaleNotice.vue'

it.each([
  ['LoadFailed', '00002', 1, LoadFailed],
  ['LoadFailed', 'B0001', 0, LoadFailed],
  ['StaleNotice', '00002', 1, StaleNotice],
])('after a sign-in, %s with the error %s retries %i times', async (_, errorCode, times, notice) => {
  const pinia = createPinia()
  setActivePinia(pinia)
  const store = useStore()
  store.setToken('')
  let tries = 0
  const error = { errorCode, message: '请先登录' }
  const app = createApp(() => h(notice as Component, { error, onRetry: () => tries++ }))
  app.use(pinia).mount(document.createElement('div'))
  store.setToken('t1')
  await nextTick()
  expect(tries).toBe(times)
  // Don't retry forever if the refusal stays.
  store.setToken('t2')
  await nextTick()
  expect(tries).toBe(times)
  app.unmount()
})

it.each([
  ['what the network has lost', new RequestFailure('No response'), 1],
  ['the error of a server', new RequestFailure('Bad gateway', 502), 0],
])('after a pause, retries %s', async (_, error, times) => {
  vi.useFakeTimers()
  let tries = 0
  const app = createApp(() => h(LoadFailed, { error, onRetry: () => tries++ })).use(createPinia())
  app.mount(document.createElement('div'))
  await vi.advanceTimersByTimeAsync(10_000)
  expect(tries).toBe(times)
  app.unmount()
  vi.useRealTimers()
})

it('retries several parts of a page as often as a single one', async () => {
  vi.useFakeTimers({ now: Date.now() + 3_600_000 })
  const tries = ref([0, 0, 0])
  const error = new RequestFailure('No response')
  const part = (count: number, index: number) =>
    h(LoadFailed, { key: `${index}/${count}`, error, onRetry: () => tries.value[index]!++ })
  const app = createApp(() => tries.value.map(part)).use(createPinia())
  app.mount(document.createElement('div'))
  await vi.advanceTimersByTimeAsync(600_000)
  // The pauses grow: a request that never succeeds isn't sent again and again.
  const [first = 0] = tries.value
  expect(tries.value).toEqual([first, first, first])
  expect(first).toBeGreaterThan(5)
  expect(first).toBeLessThan(15)
  app.unmount()
  vi.useRealTimers()
})

it.each([
  [new RequestFailure('No response'), '网络不给力，以下是上次查看时的订单'],
  [{ errorCode: '00002', message: '登录已过期。' }, '登录已过期，以下是上次查看时的订单'],
])('says why the orders below it are out of date: %o', (error, text) => {
  const room = document.createElement('div')
  createApp(() => h(StaleNotice, { error }))
    .use(createPinia())
    .mount(room)
  expect(room.textContent).toContain(text)
})
