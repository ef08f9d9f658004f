import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { useStore } from '@/store'
import { noteOnline } from '@/kit/network'
import { RequestFailure } from '@/utils/requests/http'
import gate from '../../../sandbox/gate'
import type { Fault } from '../../../sandbox/server/faults'
import { answerFetch } from '../../../sandbox/server/testing'
import { shopOrders } from '../../../sandbox/shop/orders'
import staffCalls from '../../../sandbox/staff'
import { day } from '../../../sandbox/world'
import { signInStaff } from './api'
import { endAttempt } from './openAttempts'
import { writeOff } from './writeOff'

const control = (call: string, body: object = {}) =>
  fetch(`http://localhost:3000/api/sandbox/${call}`, { method: 'POST', body: JSON.stringify(body) })
const fault = (path: string, kind: Fault['kind'], times = 1) => control('fault', { path, kind, times })

/** Loses `count` responses, from the next call of `path` on, each after `ms`. The requests still take effect. */
function loseAnswers(path: string, count: number, ms = 0) {
  const { fetch } = globalThis
  let hasBegun = false
  vi.stubGlobal('fetch', async (address: string, options?: RequestInit) => {
    const response = await fetch(address, options)
    hasBegun ||= address.endsWith(path)
    if (!hasBegun || count-- <= 0) return response
    vi.setSystemTime(Date.now() + ms)
    throw new TypeError('No network')
  })
}

async function signIn(account = 'zhouwx') {
  const answer = await signInStaff('accountLogin', { account, password: '123456', phone: '', smsCode: '' })
  useStore().setCheckUserInfo(answer!.userInfo!)
  useStore().setCheckToken(answer!.token!)
}

/** Redeems a code, and returns what the staff member sees. */
const tryCode = (code: string) =>
  writeOff(code).then(
    (outcome) => {
      if (!('result' in outcome)) return outcome.rejection.status
      const { writeOffTime, isEarlier } = outcome.result
      endAttempt(code, writeOffTime)
      return isEarlier ? `in, or since ${writeOffTime}` : 'in'
    },
    (error) => (error instanceof RequestFailure ? 'no answer' : error.message),
  )
/** The result if an earlier attempt has already redeemed the code. */
const earlier = expect.stringMatching(/^in, or since \d{4}-\d\d-\d\d \d\d:\d\d/)

beforeEach(async () => {
  setActivePinia(createPinia())
  localStorage.clear()
  answerFetch(...gate, ...staffCalls)
  await control('reset')
  await signIn()
})
afterEach(() => void vi.useRealTimers())

interface Kind {
  code: string
  /** The path of the request that redeems the code, and the result for a second visitor with the same code. */
  write: string
  again: number | string
}
const kinds: Record<string, () => Kind> = {
  'a reservation': () => ({ code: 'harlen-r6601', write: '/consumer', again: 2 }),
  'an order of the operator’s shop': () => ({
    code: `${shopOrders.value.find(({ productId }) => productId === '3008')!.ticketCode[0]!.code}`,
    write: '/smallProgramWriteOff',
    again: 2,
  }),
  'an order of a travel platform': () => ({
    code: 'OTA8800260011',
    write: '/platformWriteOff',
    again: '该订单已全部核销',
  }),
}

describe.each(Object.entries(kinds))('%s', (_, describeKind) => {
  it('admits a visitor if the response is lost, but nobody else with a copy of the code', async () => {
    const { code, write, again } = describeKind()
    await fault(write, 'lost')
    expect(await tryCode(code)).toBe('in')
    expect(await tryCode(code)).toBe(again)
    await fault(write, 'lost')
    expect(await tryCode(code)).toBe(again)
  })

  it.each([
    ['at once', 2, 0],
    // Then the staff aren't kept waiting for another timeout.
    ['after a minute', 1, 60_000],
  ])('recognises a code that it redeemed in an earlier attempt, whose request failed %s', async (_, count, ms) => {
    const { code, write, again } = describeKind()
    loseAnswers(write, count, ms)
    expect(await tryCode(code)).toBe('no answer')
    expect(await tryCode(code)).toEqual(earlier)
    expect(await tryCode(code)).toBe(again)
  })

  it('admits visitors again until the staff have seen the result, and says when the code was redeemed', async () => {
    const { code, again } = describeKind()
    expect(await writeOff(code)).toMatchObject({ result: { isEarlier: false } })
    // The same visitor: the staff haven't looked at the screen in between.
    expect(await writeOff(code, false)).toMatchObject({ result: { isEarlier: false } })
    expect(await tryCode(code)).toEqual(earlier)
    expect(await tryCode(code)).toBe(again)
  })

  it('does not mistake a failed attempt, or a colleague’s, for its own success', async () => {
    const { code, write, again } = describeKind()
    await fault(write, 'failed', code.startsWith('harlen') ? 2 : 1)
    expect(await tryCode(code)).toBe('no answer')
    await signIn('longhc')
    const isPermitted = (await tryCode(code)) === 'in'
    await signIn()
    expect(await tryCode(code)).toBe(isPermitted ? again : 'in')
  })
})

it('recognises a late request of its own, but not that of another phone with the same account', async () => {
  const [first, second] = shopOrders.value.find(({ productId }) => productId === '3008')!.ticketCode
  await fault('/smallProgramWriteOff', 'failed')
  expect(await tryCode(`${first!.code}`)).toBe('no answer')
  // From now on, another request redeems each code between the query and the attempt.
  const { fetch } = globalThis
  vi.stubGlobal('fetch', async (address: string, options?: RequestInit) => {
    if (address.endsWith('/smallProgramWriteOff')) await fetch(address, options)
    return fetch(address, options)
  })
  expect(await writeOff(`${second!.code}`)).toMatchObject({ rejection: { status: 2, mayBeOwn: true } })
  expect(await tryCode(`${second!.code}`)).toBe(2)
  expect(await tryCode(`${first!.code}`)).toEqual(earlier)
})

it('says if this account may just have redeemed a rejected reservation itself', async () => {
  const { fetch } = globalThis
  // Browsers send a request again if the connection breaks before the response.
  vi.stubGlobal('fetch', async (address: string, options?: RequestInit) => {
    await fetch(address, options)
    return fetch(address, options)
  })
  expect(await writeOff('harlen-r6601')).toMatchObject({ rejection: { status: 2, mayBeOwn: true } })
  expect(await writeOff('harlen-r6601')).toMatchObject({ rejection: { status: 2, mayBeOwn: false } })
})

it('says the same of a code that a travel platform refuses, unless a colleague has just redeemed it', async () => {
  await signIn('longhc')
  const colleague = useStore().checkToken
  await signIn()
  const { fetch } = globalThis
  /** Sends each request to redeem a code twice. The first one is by `token`. */
  const sendTwice = (token: string) =>
    vi.stubGlobal('fetch', async (address: string, options: RequestInit) => {
      const headers = { ...options.headers, Authorization: token }
      if (address.endsWith('/platformWriteOff')) await fetch(address, { ...options, headers })
      return fetch(address, options)
    })
  sendTwice(useStore().checkToken)
  expect(await writeOff('OTA8800260013')).toMatchObject({ rejection: { status: 2, writer: '周闻溪', mayBeOwn: true } })
  expect(await tryCode('OTA8800260013')).toBe('该订单已全部核销')
  sendTwice(colleague)
  expect(await tryCode('OTA8800260011')).toBe('该订单已全部核销')
})

it('says on which day a reservation for another day can be used', async () => {
  const span = `${day(3)} 09:30~${day(3)} 12:00`
  expect(await writeOff('harlen-r6604')).toMatchObject({ rejection: { status: 3, span } })
})

it('does not confuse the codes of two pieces of the same order', async () => {
  const [first, second] = shopOrders.value.find(({ productId }) => productId === '3008')!.ticketCode
  await fault('/smallProgramWriteOff', 'failed')
  expect(await tryCode(`${first!.code}`)).toBe('no answer')
  expect(await tryCode(`${second!.code}`)).toBe('in')
  expect(await tryCode(`${first!.code}`)).toBe('in')
  expect(first!.status).toBe(1)
})

it('admits visitors even if their details fail to load, and adds these once the network works again', async () => {
  await fault('/reservation-consumer/queryForDetail', 'refused')
  expect(await writeOff('harlen-r6601')).toMatchObject({ result: { title: '霁川古城', reservationNum: '加载失败' } })

  await fault('/orderCheckDetail', 'failed')
  const outcome = await writeOff('OTA8800260013')
  expect(outcome).toMatchObject({ result: { title: '鹿溪峡谷漂流体验券', name: '罗一鸣', quantity: '加载失败' } })
  noteOnline()
  await vi.waitFor(() => expect(outcome).toMatchObject({ result: { quantity: 1 } }))
})

it.each([
  ['harlen-r6601', '/queryForDetail', 'reservationNum'],
  ['OTA8800260013', '/orderCheckDetail', 'quantity'],
])('admits visitors before their details have loaded, and adds these later: %s', async (code, path, count) => {
  const { fetch } = globalThis
  let release = () => {}
  const released = new Promise<void>((resolve) => (release = resolve))
  vi.stubGlobal('fetch', async (address: string, options?: RequestInit) => {
    if (address.endsWith(path)) {
      void vi.advanceTimersByTimeAsync(5000)
      await released
    }
    return fetch(address, options)
  })
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const outcome = await writeOff(code)
  expect(outcome).toMatchObject({ result: { [count]: '加载中…' } })
  release()
  vi.useRealTimers()
  await vi.waitFor(() => expect(outcome).toMatchObject({ result: { [count]: 1 } }))
})

it.each([
  ['harlen-r6601', '/consumer'],
  ['555001', '/smallProgramQueryOrder'],
  ['OTA8800260011', '/queryOrderByCode'],
])('admits nobody with %s if the response has no state', async (code, path) => {
  const answer = (data: unknown) =>
    vi.stubGlobal('fetch', async (address: string) => {
      expect(address).toContain(path)
      return Response.json({ errorCode: '00000', message: '操作成功', data })
    })
  answer({ status: null, scenicName: '霁川古城', productName: '霁川古城' })
  expect(await writeOff(code)).toMatchObject({ rejection: { status: NaN, title: '霁川古城' } })
  answer(null)
  expect(await tryCode(code)).toBe('no answer')
})

it('reports a platform’s refusal, although the query before it found the code valid', async () => {
  const { code, write } = kinds['an order of a travel platform']!()
  await fault(write, 'refused')
  expect(await tryCode(code)).toBe('系统繁忙，请稍后再试')
  expect(await tryCode(code)).toBe('in')
})
