import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { setStorage } from '@/kit/storage'
import { layer } from '@/kit/ui'
import { refuse, vendor, VendorResponse } from '../../../sandbox/server'
import { answerFetch } from '../../../sandbox/server/testing'
import { config, mxDelete, mxGet, mxPost } from './client'
import { currentCancelRows, getCancelDesc } from './cancelRules'
import { getStorage, removeStorage } from './storage'
import type { CancelRule } from './cancelRules'

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2024-05-01T04:00:00Z') })
  layer.toast.value = undefined
})
afterEach(() => vi.useRealTimers())

const echo = ({ params }: { params: object }) => params

it("wraps a call for the proxy and resolves with the vendor's `retVal`", async () => {
  const sent = answerFetch(vendor.get<object>('/api/member/getToken.json', echo))
  const answer = await mxGet('api/member/getToken.json', { memberToken: 't', hotelGroupCode: 'own' })
  const parameters = { hotelGroupCode: 'own', hotelGroupCodes: config.hotelGroupCode, memberToken: 't' }
  expect(answer).toEqual(parameters)
  expect(await sent[0]!.json()).toEqual({
    path: '/guardian/api/member/getToken.json',
    queryParams: JSON.stringify(parameters),
  })
})

it('sends the parameters under the keys that the caller chooses', async () => {
  const sent = answerFetch(vendor.post<object>('/api/a', echo), vendor.delete<object>('/api/a', echo))
  const given = { __paramsKey: 'queryParams', id: 1 } as const
  await mxPost('/api/a', given)
  await mxPost('/api/a', { __allParm: true })
  await mxDelete('/api/a')
  const keys = await Promise.all(sent.map(async (request) => Object.keys(await request.json())))
  expect(keys).toEqual([
    ['path', 'queryParams'],
    ['path', 'bodyParams', 'queryParams'],
    ['path', 'queryParams'],
  ])
  expect(await sent[0]!.clone().text()).not.toContain('__paramsKey')
  expect(given).toHaveProperty('__paramsKey')
})

it('shows why the vendor refuses a call, unless the caller wants the whole response or no message', async () => {
  const full = () => refuse('房间已满')
  answerFetch(vendor.post('/api/book', full), vendor.get('/api/book', full))
  expect(await mxPost('/api/book', { __custom: true })).toMatchObject({ result: 0, msg: '房间已满' })
  await expect(mxGet('/api/book', {}, true)).rejects.toMatchObject({ errorCode: '00000' })
  vi.advanceTimersByTime(100)
  expect(layer.toast.value).toBeUndefined()
  await expect(mxPost('/api/book')).rejects.toMatchObject({ data: { msg: '房间已满' } })
  vi.advanceTimersByTime(50)
  expect(layer.toast.value?.message).toBe('房间已满')
})

it('accepts only the number 1 as a success', async () => {
  answerFetch(vendor.post('/api/a', () => new VendorResponse({ result: '1', retVal: 5 })))
  await expect(mxPost('/api/a')).rejects.toBeTruthy()
})

const rules = (...cancelRules: CancelRule['cancelRules'] & object): CancelRule => ({
  cancelCondition: 'CC_RULE',
  cancelRules,
})

it.each<[CancelRule, string[][]]>([
  [{ cancelCondition: 'UL' }, [['', '随意取消', '随意取消']]],
  [{ cancelCondition: 'NC' }, [['', '不可取消', '不可取消']]],
  [{ cancelCondition: 'DT', cancelPrehour: -18 }, [['05月01日 18:00前', '可免费取消', '可免费取消']]],
  [{ cancelCondition: 'XX' }, []],
  [{ cancelCondition: 'CC_RULE' }, []],
  [
    rules({ preTime: -1, preTimeEnd: 24, refundMoney: 0, refundRate: 0 }),
    [['05月03日12:00前', '取消免费', '取消免费']],
  ],
  [
    rules({ preTime: 0, preTimeEnd: 24, refundRate: 50 }, { preTime: 24, preTimeEnd: -1, refundMoney: 80 }),
    [
      ['05月02日12:00 ~ 05月03日12:00', '扣除房费50%', '取消扣除房费50%'],
      ['05月03日12:00内', '扣除房费80元', '取消扣除房费80元'],
    ],
  ],
  [
    { ...rules({ preTime: 0, preTimeEnd: -1, refundMoney: 80 }), payMethod: 'SCORE' },
    [['05月02日12:00内', '扣除房费80积分', '取消扣除房费80积分']],
  ],
  [rules({ preTime: -1, preTimeEnd: -1, refundMoney: 80 }), []],
  [rules({ preTime: null, preTimeEnd: null } as never), []],
  [
    rules({ preTime: '-1', preTimeEnd: '24', refundMoney: '0', refundRate: '0' } as never),
    [['05月03日12:00前', '取消免费', '取消免费']],
  ],
])('explains the cancellation rule %j', (rule, rows) => {
  const found = getCancelDesc(rule, '2024-05-02 12:00:00')
  expect(found.map(({ time, discount, discountDesc }) => [time, discount, discountDesc])).toEqual(rows)
})

it.each([
  ['a deadline to come', { cancelCondition: 'DT', cancelPrehour: 7 }, '05月02日 19:00前可免费取消'],
  ['a deadline that has passed', { cancelCondition: 'DT', cancelPrehour: 6 }, '已过免费取消时间'],
  [
    'the steps after one that has passed',
    rules(
      { preTime: -1, preTimeEnd: 0 },
      { preTime: 0, preTimeEnd: 24, refundRate: 50 },
      { preTime: 24, preTimeEnd: -1 },
    ),
    '05月02日12:00 ~ 05月03日12:00取消扣除房费50%，05月03日12:00内取消免费',
  ],
  [
    'the last step, which has begun and has no end,',
    rules({ preTime: -1, preTimeEnd: 0 }, { preTime: 0, preTimeEnd: -1, refundRate: 100 }),
    '取消扣除房费100%',
  ],
  ['steps that have all passed', rules({ preTime: -1, preTimeEnd: 6 }), '已过免费取消时间'],
])('shows %s of a cancellation rule', (_, rule, text) => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2024-05-02T18:00:00+08:00') })
  const rows = currentCancelRows(rule, '2024-05-02 12:00:00')
  expect(rows.map(({ time, discountDesc }) => time + discountDesc).join('，')).toBe(text)
})

it('returns an empty string if nothing is stored', async () => {
  setStorage('flag', false)
  setStorage('posterInfo', { id: 1 })
  expect([getStorage('flag'), getStorage('missing'), getStorage('posterInfo')]).toEqual(['', '', { id: 1 }])
  await removeStorage('posterInfo')
  expect(getStorage('posterInfo')).toBe('')
})
