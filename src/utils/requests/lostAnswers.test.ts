import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { setStorage } from '@/kit/storage'
import { useStore } from '@/store'
import type { UserInfo } from '@/store'
import { RequestFailure } from './http'
import { addOnce, assertCorrectionsSaved, codeSender, matches, recoverIfLost, saveCorrection } from './lostAnswers'

beforeEach(() => void setActivePinia(createPinia()))

const lost = new RequestFailure('504')
const refusal = { errorCode: '10001', message: '名额已满' }

it.each([
  // Whether the list has the record at first, how the request fails, whether it saves the record; the result, and the
  // number of requests.
  ['is new', false, undefined, true, 'added', 1],
  ['an earlier attempt has saved', true, undefined, true, 'found', 0],
  ['is saved although the response is lost', false, lost, true, 'found', 1],
  ['is lost on the way', false, lost, false, lost, 1],
  ['is refused', false, refusal, false, refusal, 1],
] as const)('never adds a record twice: one that %s', async (_, isThere, error, saves, outcome, sent) => {
  const list = isThere ? ['found'] : []
  let times = 0
  const add = async () => {
    times++
    if (saves) list.push('found')
    if (error) throw error
    return 'added'
  }
  const result = await addOnce('record', add, async () => list[0]).catch((cause: unknown) => cause)
  expect([result, times]).toEqual([outcome, sent])
})

it.each([
  ['adds a record even if the list is refused', refusal, 1],
  ['adds a record even if the list returns an error', new RequestFailure('500', 500), 1],
  ['adds nothing without a network, as an earlier attempt may have succeeded', new RequestFailure('No response'), 0],
  ['adds nothing for a visitor whose session has ended', { errorCode: '00002', message: '请先登录' }, 0],
])('%s', async (_, error, sent) => {
  let times = 0
  await addOnce(
    'record',
    async () => times++,
    () => Promise.reject(error),
  ).catch(() => {})
  expect(times).toBe(sent)
})

it('adds only one record for several attempts at the same time, even if the first one fails', async () => {
  const list: string[] = []
  const adding = [refusal, undefined, undefined].map((error) =>
    addOnce(
      'record',
      async () => {
        await new Promise((resolve) => setTimeout(resolve))
        if (error) throw error
        list.push('found')
        return 'added'
      },
      async () => list[0],
    ).catch((cause: unknown) => cause),
  )
  expect(await Promise.all(adding)).toEqual([refusal, 'added', 'found'])
})

it('waits neither for work of another kind, nor for an earlier session whose responses never come', async () => {
  const nothing = async () => undefined
  const add = async () => 'added'
  void addOnce('stuck', () => new Promise(() => {}), nothing)
  expect(await addOnce('record', add, nothing)).toBe('added')
  setStorage('token', 'next')
  expect(await addOnce('stuck', add, nothing)).toBe('added')
})

it.each([
  ['waits for an earlier one of the same record', {}, { id: '1' }, true],
  ['waits for no other record', {}, { id: 2 }, false],
  ['waits for no other record, even if that is the default', { isDefault: true }, { id: 2 }, false],
  ['that makes a record the default waits for an earlier one', { isDefault: true }, { id: 2, isDefault: true }, true],
])('a correction %s, and orders are refused until both are saved', async (_, earlier, later, waits) => {
  const nothing = async () => undefined
  let answer = () => {}
  const hanging = () => new Promise<void>((resolve) => (answer = resolve))
  const first = saveCorrection({ kind: 'traveller', id: 1, ...earlier }, hanging, nothing)
  const change = vi.fn(nothing)
  const second = saveCorrection({ kind: 'traveller', ...later }, change, nothing)
  await new Promise((resolve) => setTimeout(resolve))
  expect(change).toHaveBeenCalledTimes(waits ? 0 : 1)
  expect(assertCorrectionsSaved).toThrow('您的修改正在保存，请稍候')
  answer()
  await Promise.all([first, second])
  expect(change).toHaveBeenCalledOnce()
  expect(assertCorrectionsSaved).not.toThrow()
})

it('drops a correction that had to wait if somebody else has signed in', async () => {
  const { setUserInfo } = useStore()
  setUserInfo({ id: '1001' } as UserInfo)
  let answer = () => {}
  const nothing = async () => undefined
  const waiting = vi.fn(() => new Promise<void>((resolve) => (answer = resolve)))
  const first = saveCorrection({ kind: 'traveller', id: 1 }, waiting, nothing)
  const change = vi.fn(nothing)
  const second = saveCorrection({ kind: 'traveller', id: 1 }, change, nothing)
  await vi.waitFor(() => expect(waiting).toHaveBeenCalled())
  setUserInfo({ id: '1002' } as UserInfo)
  answer()
  await first
  await expect(second).rejects.toBeUndefined()
  expect(change).not.toHaveBeenCalled()
})

it('adds nothing if somebody else signs in while an earlier attempt is looked for', async () => {
  const { setUserInfo } = useStore()
  setUserInfo({ id: '1001' } as UserInfo)
  const add = vi.fn(async () => 'added')
  const look = async () => void setUserInfo({ id: '1002' } as UserInfo)
  await expect(addOnce('record', add, look)).rejects.toBeUndefined()
  expect(add).not.toHaveBeenCalled()
})

it('rejects with the error of the change if the list can’t be loaded either', async () => {
  const look = () => Promise.reject(new Error('no list'))
  await expect(recoverIfLost(() => Promise.reject(lost), look)).rejects.toBe(lost)
})

it.each([
  [{ name: '林疏桐', cardId: null, cardType: 0 }, { name: '林疏桐', cardId: '', cardType: 0 }, true],
  [{ name: '林疏桐' }, { name: '林疏桐', cardType: 0 }, true],
  [{ name: '林疏桐', cardId: '1' }, { name: '林疏桐', cardId: '' }, false],
  [{ name: '林疏桐', cardType: 1 }, { name: '林疏桐', cardType: 0 }, false],
])('%j matches %j: %s', (record, facts, same) => {
  expect(matches(record, facts)).toBe(same)
})

it('suggests another code only if a text message’s code is refused after a lost response', async () => {
  const wrong = { errorCode: 'A0400', message: '短信验证码错误' }
  const withCode = codeSender()
  const send = (code: string, error: unknown) => withCode(code, () => Promise.reject(error)).catch((cause) => cause)
  expect(await send('111111', wrong)).toBe(wrong)
  expect(await send('222222', lost)).toBe(lost)
  expect(await send('222222', refusal)).toBe(refusal)
  expect(await send('222222', wrong)).toMatchObject({ message: '验证码有误或已使用，请核对或重新获取' })
  expect(await send('333333', wrong)).toBe(wrong)
})
