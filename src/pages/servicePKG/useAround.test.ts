import { effectScope, nextTick, shallowRef } from 'vue'
import { expect, it } from 'vitest'
import type { Point } from '@/kit/location'
import { useAround } from './useAround'

const settle = () => new Promise((resolve) => setTimeout(resolve))

it('keeps the address after a few steps if a new one can’t be loaded, but not further away', async () => {
  const position = shallowRef<Point>()
  let hasNetwork = true
  const ask = ({ latitude }: Point) =>
    hasNetwork ? Promise.resolve(`府前街${latitude}号`) : Promise.reject(new Error('No data during a call'))
  const { data, error, load } = effectScope().run(() => useAround(position, ask))!

  async function goTo(latitude?: number) {
    position.value = latitude ? { latitude, longitude: 109 } : undefined
    await nextTick()
    await settle()
    return data.value
  }
  expect(await goTo(27)).toBe('府前街27号')
  hasNetwork = false
  expect(await goTo(27.0002)).toBe('府前街27号')
  expect(error.value).toBeTruthy()
  // If the phone can't find the position, no address is shown as the visitor's.
  expect(await goTo()).toBeUndefined()
  expect(await goTo(27.01)).toBeUndefined()

  hasNetwork = true
  await load()
  expect(data.value).toBe('府前街27.01号')
})
