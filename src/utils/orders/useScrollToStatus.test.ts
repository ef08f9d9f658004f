import { defineComponent, nextTick, ref } from 'vue'
import { beforeAll, expect, it, vi } from 'vitest'
import { back, open } from '@/kit/nav'
import { startPages } from '@/kit/testing'
import { useScrollToStatus } from './useScrollToStatus'

const ORDER = '/pages/hotelPKG/order/detail'
const status = ref<string>()
const Host = defineComponent(() => {
  useScrollToStatus(() => status.value)
  return () => ''
})
beforeAll(() => startPages({ [ORDER]: Host }))

it('scrolls up when the status has changed, but not when it loads or while another page covers the order', async () => {
  await open(ORDER)
  const scrollTo = vi.spyOn([...document.querySelectorAll('.page-scroller')].pop()!, 'scrollTo')
  const scrolls = async () => {
    for (let turn = 0; turn < 3; turn++) await nextTick()
    return scrollTo.mock.calls.length
  }
  status.value = '待支付'
  expect(await scrolls()).toBe(0)
  status.value = '待使用'
  expect(await scrolls()).toBe(1)
  await open('/pages/search/main')
  status.value = '退款中'
  expect(await scrolls()).toBe(1)
  await back()
  expect(await scrolls()).toBe(2)
})
