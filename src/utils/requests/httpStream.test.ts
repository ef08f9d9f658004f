import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { app, refuse } from '../../../sandbox/server'
import { answerFetch } from '../../../sandbox/server/testing'
import { layer } from '@/kit/ui'
import { streamText } from './httpStream'

setActivePinia(createPinia())

it('shows why the back end refuses a streamed request', async () => {
  answerFetch(app.post('/pour', () => refuse('茶还没泡好')))
  const answer = streamText('/pour', {})
  await expect(answer.next()).rejects.toMatchObject({ message: '茶还没泡好' })
  expect(layer.toast.value?.message).toBe('茶还没泡好')
})

it('restarts the timeout with each piece of a streamed response, and fails once it has expired', async () => {
  vi.useFakeTimers()
  let pour!: ReadableStreamDefaultController
  const body = new ReadableStream({ start: (controller) => void (pour = controller) })
  vi.stubGlobal('fetch', async (_: string, { signal }: RequestInit) => {
    signal!.addEventListener('abort', () => pour.error(new Error('ended')))
    return new Response(body)
  })
  const answer = streamText('/pour', {})
  for (const text of ['绿', '茶']) {
    const piece = answer.next()
    await vi.advanceTimersByTimeAsync(50_000)
    pour.enqueue(new TextEncoder().encode(text))
    expect(await piece).toEqual({ done: false, value: text })
  }
  const late = expect(answer.next()).rejects.toThrow('broke off')
  await vi.advanceTimersByTimeAsync(61_000)
  await late
  vi.useRealTimers()
})
