import { createPinia, setActivePinia } from 'pinia'
import { effectScope, nextTick, ref } from 'vue'
import { expect, it, vi } from 'vitest'
import { useStore } from '@/store'
import { RequestFailure } from './http'
import { useAnswer } from './useAnswer'

const settle = () => new Promise((resolve) => setTimeout(resolve))

it('never shows the response to another choice, in whatever order the responses arrive', async () => {
  const date = ref<string>()
  const asked: { date: string; answer: (text: string) => void; refuse: () => void }[] = []
  const slots = effectScope().run(() =>
    useAnswer(
      () => date.value,
      (day) => new Promise<string>((answer, refuse) => asked.push({ date: day, answer, refuse })),
    ),
  )!
  await slots.load()
  expect(asked).toHaveLength(0)

  date.value = 'Monday'
  await nextTick()
  date.value = 'Tuesday'
  await nextTick()
  asked[1]!.answer('the slots of Tuesday')
  await settle()
  asked[0]!.answer('the slots of Monday')
  await settle()
  expect(slots.data.value).toBe('the slots of Tuesday')

  // Cleared at once, not when the next response arrives.
  date.value = 'Wednesday'
  expect(slots.data.value).toBeUndefined()
  await nextTick()
  asked[2]!.refuse()
  await settle()
  expect([slots.data.value, Boolean(slots.error.value)]).toEqual([undefined, true])
  void slots.load()
  asked[3]!.answer('the slots of Wednesday')
  await settle()
  expect([slots.data.value, slots.error.value]).toEqual(['the slots of Wednesday', undefined])

  date.value = undefined
  await nextTick()
  expect(slots.data.value).toBeUndefined()
  expect(asked.map((one) => one.date)).toEqual(['Monday', 'Tuesday', 'Wednesday', 'Wednesday'])
})

it('retries by itself if the network has lost a response and the visitor wouldn’t be told', async () => {
  vi.useFakeTimers()
  const fetchOffers = vi.fn().mockRejectedValueOnce(new RequestFailure('No response')).mockResolvedValue('the offers')
  const { data } = effectScope().run(() => useAnswer(() => 'shop', fetchOffers))!
  await vi.advanceTimersByTimeAsync(5000)
  expect(data.value).toBe('the offers')
  vi.useRealTimers()
})

it('reloads after a sign-in also what it must not retry by itself, such as the coupons of an order', async () => {
  setActivePinia(createPinia())
  const fetchCoupons = vi.fn().mockRejectedValueOnce({ errorCode: '00002' }).mockResolvedValue('the coupons')
  const { data } = effectScope().run(() => useAnswer(() => 'shop', fetchCoupons, { mayRetry: () => false }))!
  await settle()
  useStore().setToken('t2')
  await settle()
  expect(data.value).toBe('the coupons')
})
