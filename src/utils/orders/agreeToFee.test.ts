import { afterEach, expect, it, vi } from 'vitest'
import { agreeToFee } from './agreeToFee'

afterEach(() => vi.useRealTimers())

it.each([
  ['once if the visitor answers at once', 0, ['扣款10元']],
  ['once if the fee is still the same', 60_000, ['扣款10元']],
  ['again if the fee has risen since', 600_000, ['扣款10元', '扣款20元']],
])('asks %s', async (_, readingMs, questions) => {
  const begin = Date.parse('2025-05-01T23:55:00+08:00')
  vi.useFakeTimers({ now: begin })
  const load = vi.fn(async () => (Date.now() < begin + 300_000 ? '扣款10元' : '扣款20元'))
  const asked: string[] = []
  const agrees = await agreeToFee(load, async (question) => {
    if (!asked.length) vi.setSystemTime(begin + readingMs)
    return Boolean(asked.push(question))
  })
  expect([agrees, asked]).toEqual([true, questions])
})
