import { defineComponent, h, ref } from 'vue'
import { beforeAll, expect, it, vi } from 'vitest'
import { open } from '@/kit/nav'
import { button, startPages } from '@/kit/testing'
import ContactDialog from './ContactDialog.vue'

const PAGE = '/pages/hotelPKG/order/confirm'
const retry = vi.fn()
const dialog = ref<InstanceType<typeof ContactDialog>>()
const Host = defineComponent(
  () => () =>
    h(ContactDialog, {
      ref: dialog,
      error: { errorCode: '00002', message: '请先登录' },
      chosen: [],
      limit: 1,
      onRetry: retry,
    }),
)
beforeAll(() => startPages({ [PAGE]: Host }))

it('closes when the visitor taps “去登录”, as it would cover the prompt for the sign-in', async () => {
  await open(PAGE)
  dialog.value!.open()
  await vi.waitFor(() => button('去登录').click())
  expect(retry).toHaveBeenCalled()
  const popup = document.querySelector<HTMLElement>('.contact-dialog')!
  await vi.waitFor(() => expect(popup.style.display).toBe('none'))
})
