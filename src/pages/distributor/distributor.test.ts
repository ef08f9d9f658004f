import { afterEach, beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { createPinia, setActivePinia } from 'pinia'
import { refuse, vendor, VendorResponse } from '../../../sandbox/server'
import { faults } from '../../../sandbox/server/faults'
import { answerFetch } from '../../../sandbox/server/testing'
import { useStore } from '@/store'
import { getStorage, setStorage } from '@/utils/marlix/storage'
import { findPageConfigInfo } from './api'
import { findMxDistributorAccount } from './payout'
import { readCachedOptions, readOptions, readPageOptions, useSwitches } from './switches'
import { useDistributor } from './useDistributor'

beforeEach(() => {
  localStorage.clear()
  setActivePinia(createPinia())
})
afterEach(() => vi.unstubAllGlobals())

it('updates only the switches that the vendor has set, also if a response is malformed or missing', async () => {
  setStorage('isOpenDisNew', 'F')
  const { switches, applyOptions, useOptions } = useSwitches(
    { isOpenDisNew: 'T', showExtension: 'T', isOpenAli: 'F' },
    ['isOpenDisNew'],
  )
  expect(switches.isOpenDisNew).toBe('F')

  answerFetch(
    vendor.get<unknown>('/api/cache/sysOptions/getMultiSysOptionCommonForHigh', () => [
      null,
      { code: 'isOpenDisNew', value: 'T' },
      { code: 'showExtension', value: '' },
      { code: 'unasked', value: 'T' },
    ]),
    vendor.get<unknown>('/api/cache/sysOptions/getConfigSysOptionFromCache', () => ({ isOpenAli: null })),
    vendor.get<unknown>('/api/distribution/pageSysOption', () => ({
      resultCode: 1,
      resultInfos: [{ item: 'isOpenAli', setValue: 'T' }],
    })),
  )
  applyOptions(await readOptions(['isOpenDisNew', 'showExtension']))
  applyOptions(await readCachedOptions(['isOpenAli']))
  applyOptions(await readPageOptions(['isOpenAli']))
  await useOptions(() => Promise.reject(new Error('lost')))()
  expect(switches).toEqual({ isOpenDisNew: 'T', showExtension: 'T', isOpenAli: 'F' })
  expect(getStorage('isOpenDisNew')).toBe('T')
  expect(getStorage('showExtension')).toBe('')
})

it('applies options that the network has lost once a retry succeeds', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const path = '/api/cache/sysOptions/getMultiSysOptionCommonForHigh'
  answerFetch(vendor.get<unknown>(path, () => [{ code: 'isOpenAli', value: 'T' }]))
  faults.value = [{ path, kind: 'failed' }]
  const { switches, useOptions } = useSwitches({ isOpenAli: 'F' })
  expect(await useOptions(() => readOptions(['isOpenAli']))()).toEqual({})
  expect(switches.isOpenAli).toBe('F')
  await vi.advanceTimersByTimeAsync(3000)
  expect(switches.isOpenAli).toBe('T')
})

it('keeps the switch for merchants on unless the vendor turns it off', async () => {
  let value = ''
  answerFetch(
    vendor.get<unknown>('/api/cache/sysOptions/getConfigSysOptionFromCache', () => ({
      isOpenDistributorMerchant: value,
    })),
  )
  const read = () => readCachedOptions(['isOpenDistributorMerchant'])
  expect(await read()).toEqual({ isOpenDistributorMerchant: 'T' })
  value = 'F'
  expect(await read()).toEqual({ isOpenDistributorMerchant: 'F' })
})

it.each([
  ['settings', { result: 0, retVal: { resultInfo: { componentsInfo: '{"settings":{}}' } } }, { settings: {} }],
  ['`undefined` if there are none', { result: 0, retVal: { resultInfo: null } }, undefined],
  ['`undefined` if this service refuses', { result: 1, retVal: { resultInfo: { componentsInfo: '{}' } } }, undefined],
])('loads a section of the settings for the centre: %s', async (_, answer, expected) => {
  answerFetch(
    vendor.post(
      '/hotelapi/distributionCenterConfig/findDistributorCenterPageConfigInfo',
      () => new VendorResponse(answer),
    ),
  )
  expect(await findPageConfigInfo('bottomBar')).toEqual(expected)
})

it('returns undefined for a missing payout account, but rejects if the response is lost', async () => {
  const path = '/api/distribution/findMxDistributorAccount'
  const look = () => findMxDistributorAccount({ id: '9', openid: 'o' }, 'YB')
  answerFetch(vendor.post<unknown>(path, () => ({ name: '林疏桐' })))
  expect(await look()).toEqual({ name: '林疏桐' })
  answerFetch(vendor.post(path, () => refuse('没有账户')))
  expect(await look()).toBeUndefined()
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('offline')))
  await expect(look()).rejects.toBeTruthy()
})

it('stores the distributor’s record, but not if another member has signed in since', async () => {
  let id: string | undefined
  const path = '/api/distribution/myDistributionCenter'
  setStorage('distributionUser', { distributorBase: { id: 'old', roleType: 1 } })
  const { distributorId, load } = useDistributor()
  expect(distributorId.value).toBe('old')

  answerFetch(vendor.get<unknown>(path, () => ({ distributorBase: { id, commissionsMode: 'Point' } })))
  expect(await load()).toBe(false)
  expect(distributorId.value).toBe('old')
  id = 'new'
  expect(await load()).toBe(true)
  expect(distributorId.value).toBe('new')

  id = 'late'
  const loading = load()
  useStore().setMxUserInfo({ memberId: '8' })
  await expect(loading).rejects.toBeUndefined()
  expect(getStorage('distributionUser')).toMatchObject({ distributorBase: { id: 'new' } })
})
