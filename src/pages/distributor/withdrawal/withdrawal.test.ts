import { afterEach, beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { createPinia, setActivePinia } from 'pinia'
import { refuse, vendor } from '../../../../sandbox/server'
import { answerFetch } from '../../../../sandbox/server/testing'
import { setUpPage } from '@/kit/testing'
import { layer } from '@/kit/ui'
import { useStore } from '@/store'
import { useOrderPlacing } from '@/utils/orders/useOrderPlacing'
import { RequestFailure } from '@/utils/requests/http'
import { config } from '@/utils/marlix/client'
import { setStorage } from '@/utils/marlix/storage'
import { Refusal } from '@/utils/requests/tellFailure'
import { payerIdentity, withdraw } from './api'
import { withdrawals } from './placing'
import { findFault, limitAmount } from './rules'
import { usePayoutAccounts } from './usePayoutAccounts'

beforeEach(() => {
  localStorage.clear()
  setActivePinia(createPinia())
})
afterEach(() => vi.unstubAllGlobals())

it.each([
  ['200', '150.5', '150.5'],
  ['150.5', '150.5', '150.5'],
  ['12.345', '12.345', '12.345'],
  ['13', '12.345', '12.34'],
  ['-5', '0', '-5'],
])('limits an amount of %s to a balance of %s, which gives %s', (typed, balance, expected) =>
  expect(limitAmount(typed, balance)).toBe(expected),
)

const BAD = '请输入正确的金额，最多两位小数'
it.each([
  ['0', '', '', BAD],
  ['0.00', '', '', BAD],
  ['-5', '', '', BAD],
  ['1.234', '', '', BAD],
  ['1e2', '', '', BAD],
  ['012', '', '', BAD],
  ['0.5', '1', '', '最少提现1元'],
  ['9.99', '10.8', '', '最少提现10元'],
  ['0.5', '面议', '', undefined],
  ['250', '', '100', '请输入100倍数进行提款'],
  ['100.5', '', '100', '请输入100倍数进行提款'],
  ['300', '', '100', undefined],
  ['250.55', '', '0.5', undefined],
  ['500.01', '', '', '可提现余额不足'],
])('checks %s of 500 yuan with a minimum of "%s" in steps of "%s": %s', (amount, withdrawalRule, limit, fault) =>
  expect(findFault(amount, '500', { withdrawalRule, withdrawalRuleLimit: limit })).toBe(fault),
)

it.each([
  ['a refusal', { resultCode: -1, resultMessage: '余额不足' }, Refusal],
  ['an empty response', null, RequestFailure],
])('doesn’t treat %s as a filed withdrawal', async (_, answer, failure) => {
  answerFetch(vendor.post<unknown>('/api/distribution/withdrawalNew', () => answer))
  await expect(withdraw({ openid: 'o' }, '50')).rejects.toBeInstanceOf(failure)
})

it('doesn’t take an earlier withdrawal for one that was lost', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  answerFetch(
    vendor.get<unknown>('/api/distribution/cashRecords.json', () => ({ resultCode: 0, totalRows: 3 })),
    vendor.post<unknown>('/api/distribution/withdrawalNew', () => null),
  )
  useStore().setToken('1')
  const { place } = setUpPage(() =>
    useOrderPlacing(
      'withdrawal',
      withdrawals(() => ({ id: '9', openid: 'o' })),
    ),
  )
  const placed = place('50', null)
  await vi.advanceTimersByTimeAsync(3000)
  expect(await placed).toBeUndefined()
  expect(layer.dialogs[0]?.options.content).toContain('暂未查到您的提现申请')
})

it('requests money from the merchant that the distributor works for', () => {
  expect(payerIdentity()).toMatchObject({ appid: config.wechatAccount })
  setStorage('isMerchant', 'T')
  expect(payerIdentity()).toMatchObject({ appid: config.appid, hotelGroupCode: config.hotelGroupCode })
  setStorage('accountInfo', { appid: 'wxMerchant', hotelGroupCode: '' })
  expect(payerIdentity()).toMatchObject({ appid: 'wxMerchant', hotelGroupCode: config.hotelGroupCode })
})

it.each([
  ['and it isn’t known which accounts count', true, { profitSharingMode4YB: 'F' }, false],
  ['although it is known which accounts count', false, {}, true],
])('allows no withdrawal while the rules can’t be read, %s', async (_, areBothOut, cached, isReady) => {
  let isBusy = true
  answerFetch(
    vendor.get<unknown>('/api/cache/sysOptions/getMultiSysOptionCommonForHigh.json', () =>
      isBusy ? refuse('系统繁忙') : [{ code: 'withdrawalRule', value: '10' }],
    ),
    vendor.get<unknown>('/api/cache/sysOptions/getConfigSysOptionFromCache.json', () =>
      isBusy && areBothOut ? refuse('系统繁忙') : cached,
    ),
    vendor.post('/api/distribution/findMxDistributorAccount.json', () => refuse('没有账户')),
  )
  const accounts = usePayoutAccounts(() => ({ id: '9', openid: 'o' }))
  await accounts.load()
  await expect(accounts.check()).rejects.toBeDefined()
  isBusy = false
  expect(await accounts.check()).toBe(isReady)
  expect([accounts.isAsked.value, accounts.switches.withdrawalRule]).toEqual([!isReady, '10'])
})

it('allows withdrawals if there are no rules', async () => {
  answerFetch(
    vendor.get<unknown>('/api/cache/sysOptions/getMultiSysOptionCommonForHigh.json', () => []),
    vendor.get<unknown>('/api/cache/sysOptions/getConfigSysOptionFromCache.json', () => ({})),
  )
  expect(await usePayoutAccounts(() => ({ id: '9' })).check()).toBe(true)
})
