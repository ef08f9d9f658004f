import { createPinia } from 'pinia'
import { createApp, h } from 'vue'
import { expect, it } from 'vitest'
import { RequestFailure } from '@/utils/requests/http'
import StaleNotice from './StaleNotice.vue'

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
