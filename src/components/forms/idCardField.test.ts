import { h, nextTick, ref } from 'vue'
import { beforeAll, expect, it, vi } from 'vitest'
import { relaunch } from '@/kit/nav'
import { startPages } from '@/kit/testing'
import IdCardField from './IdCardField.vue'

const numbers = [ref(''), ref('')]
const Form = () => numbers.map((number) => h(IdCardField, { modelValue: number.value }))
beforeAll(() => startPages({ '/pages/search/main': Form as never }))

const hasRoom = () =>
  Boolean(document.querySelector('input')!.closest<HTMLElement>('.page-scroller')!.style.paddingBottom)
function turn(width: number): void {
  window.innerWidth = width
  dispatchEvent(new Event('resize'))
}

it('keeps room for the keyboard until it has closed, also if the visitor goes on to another field', async () => {
  turn(390)
  await relaunch('/pages/search/main')
  vi.useFakeTimers()
  const [first, second] = document.querySelectorAll('input')
  /** Returns whether there is room for the keyboard as soon as it begins to move, and once it has stopped. */
  async function findRoom(): Promise<boolean[]> {
    await vi.advanceTimersByTimeAsync(50)
    const before = hasRoom()
    await vi.advanceTimersByTimeAsync(1000)
    return [before, hasRoom()]
  }
  first!.focus()
  expect(await findRoom()).toEqual([true, true])
  second!.focus()
  expect(await findRoom()).toEqual([true, true])
  second!.blur()
  expect(await findRoom()).toEqual([true, false])
  vi.useRealTimers()
})

it('leaves typing to the phone’s own keyboard once the phone is held sideways', async () => {
  turn(390)
  await relaunch('/pages/search/main')
  const field = document.querySelector('input')!
  field.focus()
  await vi.waitFor(() => expect([field.inputMode, hasRoom()]).toEqual(['none', true]))
  turn(1024)
  await vi.waitFor(() => expect([field.inputMode, hasRoom()]).toEqual(['text', false]))
  field.focus()
  await nextTick()
  expect(hasRoom()).toBe(false)
})
