import { createPinia, setActivePinia } from 'pinia'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { admin, app, encrypted, features, refuse } from '../../../sandbox/server'
import { answerFetch } from '../../../sandbox/server/testing'
import { endSession } from '@/appLife'
import { relaunch } from '@/kit/nav'
import { setStorage } from '@/kit/storage'
import { startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import { settings } from '@/settings'
import { useStore } from '@/store'
import { $decrypt, $encrypt } from '../globalMethods/crypto'
import { $http, onSessionExpired, RequestFailure } from './http'

beforeAll(() => startPages())
beforeEach(async () => {
  localStorage.clear()
  setActivePinia(createPinia())
  onSessionExpired(endSession)
  layer.toast.value = undefined
  await relaunch('/pages/home/main')
})

const { ROOT, ADMIN_API, TQV_API, HOST } = settings

it.each([
  ['/scenic/queryForPage', 'visitor', '2'],
  [`${TQV_API}/product`, 'visitor', '2'],
  [`${ADMIN_API}/user`, 'staff', '2'],
  [`${TQV_API}/otaPlatformCheck/list`, 'staff', '2'],
  // Only the path decides whose token is sent.
  [`${TQV_API}/find?word=qel-admin-api`, 'visitor', '2'],
  // Not URLs of the back end, however much they look like it.
  ['https://example.com/qel-admin-api/user', undefined, undefined],
  [`${ROOT}-else/orvanto-app`, undefined, undefined],
  [`${HOST}/other?next=${ROOT}/`, undefined, undefined],
  [`${ROOT}/../other`, undefined, undefined],
])('requests %s with the token of the session: %s', async (address, token, source) => {
  setStorage('token', 'visitor')
  setStorage('checkToken', 'staff')
  const fetch = vi.fn(async () => new Response('{}'))
  vi.stubGlobal('fetch', fetch)
  await $http.post(address)
  const [[, { headers }]] = fetch.mock.calls as unknown as [[string, { headers: Record<string, string> }]]
  expect([headers.Authorization, headers.source]).toEqual([token, source])
})

it('shows the visitor why the back end refuses, unless the caller does', async () => {
  answerFetch(app.post('/ticket/buy', () => refuse('余票不足')))
  const refusal = { errorCode: 'A0400', message: '余票不足' }
  await expect($http.post('/ticket/buy', {}, { custom: { hideToast: true } })).rejects.toMatchObject(refusal)
  expect(layer.toast.value).toBeUndefined()
  await expect($http.post('/ticket/buy')).rejects.toMatchObject(refusal)
  expect(layer.toast.value?.message).toBe('余票不足')
})

it('resolves `post` with a refusal that has no message, but rejects `load`', async () => {
  answerFetch(app.post('/silent', () => refuse('', '00002')))
  useStore().setToken('visitor')
  await expect($http.post('/silent')).resolves.toMatchObject({ errorCode: '00002' })
  await expect($http.load('/silent')).rejects.toMatchObject({ errorCode: '00002' })
  expect(useStore().token).toBe('visitor')
})

it.each([
  ['no network', () => Promise.reject(new TypeError('Failed to fetch'))],
  ['an error of the server', async () => new Response('Bad Gateway', { status: 502 })],
  ['the sign-in page of a hotspot', async () => new Response('<html>')],
  ['a response of `null`', async () => new Response('null')],
  ['a list instead of an envelope', async () => new Response('[]')],
])('rejects silently on %s', async (_, answer) => {
  vi.stubGlobal('fetch', answer)
  await expect($http.post('/scenic/queryForPage')).rejects.toBeInstanceOf(RequestFailure)
  expect(layer.toast.value).toBeUndefined()
})

it('times out after a minute', async () => {
  vi.useFakeTimers()
  vi.stubGlobal(
    'fetch',
    (_: string, { signal }: RequestInit) =>
      new Promise((_, reject) => signal!.addEventListener('abort', () => reject(signal!.reason))),
  )
  const late = expect($http.post('/slow')).rejects.toThrow('too long')
  await vi.advanceTimersByTimeAsync(60_000)
  await late
  vi.useRealTimers()
})

const expiring = [
  features.post<string>('/order/mine', ({ visitor }) => visitor.id),
  admin.post<string>('/check/mine', ({ staff }) => staff.id),
]
const askOrders = () => $http.post(`${TQV_API}/order/mine`).catch(() => {})

it('prompts for a new sign-in only once if several responses report an expired session', async () => {
  answerFetch(...expiring)
  useStore().setToken('old')
  useStore().setCheckToken('staff')
  await Promise.all([askOrders(), askOrders(), askOrders()])
  expect(layer.dialogs.map(({ options }) => options.title)).toEqual(['请先登录'])
  expect([useStore().token, useStore().checkToken]).toEqual(['', ''])
  expect(layer.toast.value).toBeUndefined()

  layer.dialogs[0]!.answer(false)
  await vi.waitFor(async () => {
    await askOrders()
    expect(layer.dialogs).toHaveLength(1)
  })
})

it('ends only the staff’s session if that is the one that has expired', async () => {
  answerFetch(...expiring)
  useStore().setToken('visitor')
  useStore().setCheckToken('old')
  await $http.post(`${ADMIN_API}/check/mine`).catch(() => {})
  expect([useStore().token, useStore().checkToken]).toEqual(['visitor', ''])
  expect(layer.dialogs.map(({ options }) => options.title)).toEqual(['登录提示'])
})

it('keeps the new session if a late response says that the previous one has expired', async () => {
  answerFetch(...expiring)
  useStore().setToken('old')
  const late = askOrders()
  useStore().setToken('new')
  await late
  expect(useStore().token).toBe('new')
  expect(layer.dialogs).toHaveLength(0)
})

it('sends a given token, and keeps the phone’s own session if the given one has expired', async () => {
  const sent = answerFetch(...expiring)
  useStore().setToken('own')
  const asked = $http.post(`${TQV_API}/order/mine`, {}, { custom: { token: 'given' } })
  await expect(asked).rejects.toMatchObject({ errorCode: '00002' })
  expect(sent[0]!.headers.get('Authorization')).toBe('given')
  expect(useStore().token).toBe('own')
  expect(layer.dialogs).toHaveLength(0)
})

it('exchanges encrypted bodies with the back end', async () => {
  const sent = answerFetch(
    app.post<string, { phone: string; code: string }>('/register', ({ params }) =>
      encrypted<object>({ greeting: `${params.phone}，${params.code}，欢迎` }),
    ),
  )
  const { data } = await $http.post<string>('/register', await $encrypt({ phone: '13800000001', code: '雾' }))
  expect(await sent[0]!.text()).toMatch(/^[0-9a-f]+$/)
  expect(await $decrypt(data)).toEqual({ greeting: '13800000001，雾，欢迎' })
})

it('drops the response to a visitor’s request if somebody else has signed in since', async () => {
  const answers: (() => void)[] = []
  vi.stubGlobal('fetch', async () => {
    await new Promise<void>((resolve) => answers.push(resolve))
    return new Response('{"errorCode":"00000","data":"orders"}')
  })
  const store = useStore()
  const seen: string[] = []
  const ask = (who: string) => void $http.load('/orders').then(() => seen.push(who))
  ask('guest')
  store.setUserInfo({ id: '1' })
  ask('first')
  store.setUserInfo({ id: '2' })
  ask('second')
  answers.forEach((answer) => answer())
  await vi.waitFor(() => expect(seen).toContain('second'))
  expect(seen).toEqual(['guest', 'second'])
})
