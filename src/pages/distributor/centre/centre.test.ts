import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createPinia, setActivePinia } from 'pinia'
import { refuse, vendor, VendorResponse } from '../../../../sandbox/server'
import { answerFetch } from '../../../../sandbox/server/testing'
import { aliEntries, aliLink, aliSwitches } from './aliEntries'
import { goodsPage } from './goodsPage'
import { useEntrance } from './useEntrance'

beforeEach(() => setActivePinia(createPinia()))
afterEach(() => vi.unstubAllGlobals())

const APPLICATION = '/pages/distributor/distributorApply'
const status = (msg: string) =>
  vendor.get('/api/distribution/fillInformation', () => new VendorResponse({ result: 1, retVal: null, msg }))

it.each([
  ['W', true, '/pages/distributor/applyTips?isSuccess=T'],
  ['H', true, '/pages/distributor/applyTips?isSuccess=X'],
  ['X', false, '/pages/distributor/applyTips?isSuccess=F'],
  ['', true, undefined],
  ['', false, APPLICATION],
])('redirects a member whose application is "%s" (distributor: %s) to %s', async (msg, isDistributor, page) => {
  answerFetch(status(msg))
  expect(await useEntrance(async () => isDistributor).findRedirect()).toBe(page)
})

it('offers no application form if it is unknown whether the member has already applied', async () => {
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('offline')))
  await expect(useEntrance(async () => false).findRedirect()).rejects.toBeTruthy()
  expect(await useEntrance(async () => true).findRedirect()).toBeUndefined()
})

it('repeats what a link asks for until there is a response, and unbinds no user before that', async () => {
  const asked: string[] = []
  const entrance = useEntrance(async () => true)
  entrance.setLink({ userId: '7' })
  const unbind = vendor.get<null>('/api/distribution/disBindUserId', () => (asked.push('unbind'), null))

  answerFetch(status(''), unbind)
  const answer = globalThis.fetch
  const lose = (address: string, options?: RequestInit) =>
    `${options?.body}`.includes('findDisInfoByUserId')
      ? Promise.reject(new TypeError('offline'))
      : answer(address, options)
  vi.stubGlobal('fetch', lose)
  await expect(entrance.findRedirect()).rejects.toBeTruthy()
  expect(asked).toEqual([])

  const find = vendor.get('/api/distribution/findDisInfoByUserId', () => (asked.push('find'), refuse('没有')))
  answerFetch(status(''), unbind, find)
  await entrance.findRedirect()
  await entrance.findRedirect()
  expect(asked).toEqual(['find', 'unbind'])
})

it('adds the distributor to the query of the page that the operator has set for goods', () => {
  const open = (jumpNewShopMini: string, isOpenDistributorShop = 'T') =>
    goodsPage({ jumpNewShopMini, isOpenDistributorShop }, { id: '9', openid: 'o' })
  expect(open('/pages/shop/main')).toBe('/pages/shop/main?distributorId=9&distributorOpenId=o&shareOpenId=o')
  expect(open('/pages/a?b=1')).toBe('/pages/a?b=1&distributorId=9&distributorOpenId=o&shareOpenId=o')
  expect(open('https://example.com')).toBeUndefined()
  expect(open('')).toBe('/pages/distributor/distributorGoods?distributorId=9')
  expect(open('', 'F')).toBeUndefined()
})

it('adds the distributor to links to the payment platform, and returns none without their id', () => {
  const [room, shop] = aliEntries({
    ...aliSwitches,
    aliRoomApp: '2021,云隐订房',
    aliPayDisRoomLink: 'https://a.example/?app=2021',
    aliShopApp: '2022',
  })
  expect([room!.appName, shop!.appName]).toEqual(['云隐订房', '酒店商城'])
  expect(aliLink(room!, { id: '9', openid: 'o' })).toBe(
    'https://a.example/?app=2021&distributorId=9&distributorOpenId=o',
  )
  expect(aliLink(room!, { id: '9' })).toBe('https://a.example/?app=2021&distributorId=9')
  expect(aliLink(room!, {})).toBeUndefined()
})
