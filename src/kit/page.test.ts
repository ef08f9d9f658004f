import { defineComponent, h, ref } from 'vue'
import { beforeAll, expect, it, vi } from 'vitest'
import { back, open } from './nav'
import { onEnter, useCovered } from './page'
import { setVisibility, startPages } from './testing'

const arrived = ref(false)
const Popup = defineComponent(() => {
  const covered = useCovered()
  return () => h('p', { class: 'popup' }, covered.value ? 'hidden' : 'shown')
})
const Ticket = defineComponent(() => () => h('div', arrived.value ? [h(Popup)] : []))

const entered = vi.fn()
const Shop = defineComponent(() => {
  onEnter(entered)
  return () => h('p')
})

beforeAll(() => startPages({ '/pages/article/main': Ticket, '/pages/foods/main': Shop }))

const popup = () => document.querySelector('.popup')?.textContent

it('hides a page’s popups while another page covers it, including those that open in the meantime', async () => {
  await open('/pages/article/main')
  await open('/pages/login/main')
  arrived.value = true
  await vi.waitFor(() => expect(popup()).toBe('hidden'))
  await back()
  await vi.waitFor(() => expect(popup()).toBe('shown'))
  await open('/pages/login/main')
  await vi.waitFor(() => expect(popup()).toBe('hidden'))
})

it('runs `onEnter` when the visitor comes to a page, but not when they return from another app', async () => {
  await open('/pages/foods/main')
  expect(entered).toHaveBeenCalledTimes(1)
  setVisibility('hidden')
  setVisibility('visible')
  expect(entered).toHaveBeenCalledTimes(1)
  await open('/pages/login/main')
  await back()
  await vi.waitFor(() => expect(entered).toHaveBeenCalledTimes(2))
})

it('rejects with `undefined` if a page is closed before it has opened', async () => {
  const opening = open('/pages/login/main')
  void back()
  await expect(opening).rejects.toBeUndefined()
})
