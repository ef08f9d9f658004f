import { defineComponent, h, ref } from 'vue'
import { beforeAll, expect, it, vi } from 'vitest'
import { back, open } from './nav'
import { useCovered } from './page'
import { startPages } from './testing'

const arrived = ref(false)
const Popup = defineComponent(() => {
  const covered = useCovered()
  return () => h('p', { class: 'popup' }, covered.value ? 'hidden' : 'shown')
})
const Ticket = defineComponent(() => () => h('div', arrived.value ? [h(Popup)] : []))

beforeAll(() => startPages({ '/pages/article/main': Ticket }))

const popup = () => document.querySelector('.popup')?.textContent

it('lets popups hide while another page lies over theirs, also those that come only then', async () => {
  await open('/pages/article/main')
  await open('/pages/login/main')
  arrived.value = true
  await vi.waitFor(() => expect(popup()).toBe('hidden'))
  await back()
  await vi.waitFor(() => expect(popup()).toBe('shown'))
  await open('/pages/login/main')
  await vi.waitFor(() => expect(popup()).toBe('hidden'))
})
