import { createPinia, setActivePinia } from 'pinia'
import { createApp, h, nextTick } from 'vue'
import { expect, it } from 'vitest'
import { useStore } from '@/store'
import LoadFailed from './LoadFailed.vue'

it.each([
  ['00002', 1],
  ['B0001', 0],
])('after a sign-in loads again what was refused with %s: %i', async (errorCode, times) => {
  const pinia = createPinia()
  setActivePinia(pinia)
  const store = useStore()
  store.setToken('')
  let tries = 0
  const error = { errorCode, message: '请先登录' }
  const app = createApp(() => h(LoadFailed, { error, onRetry: () => tries++ }))
  app.use(pinia).mount(document.createElement('div'))
  store.setToken('t1')
  await nextTick()
  expect(tries).toBe(times)
  // A refusal that stays is no reason to ask for ever.
  store.setToken('t2')
  await nextTick()
  expect(tries).toBe(times)
  app.unmount()
})
