import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { getStorage, setStorage } from '@/kit/storage'
import { settings } from '@/settings'
import { adoptServerTime } from '@/utils/dates'
import { useStore } from '.'
import type { HotelCity, MxMemberCard, UserInfo } from '.'

/** Restarts the app: only what the phone has stored is left. */
function restart() {
  setActivePinia(createPinia())
  return useStore()
}

beforeEach(() => {
  localStorage.clear()
  vi.useRealTimers()
})

it('restores the session after a restart, and updates only the given fields', () => {
  setStorage('token', 'abc')
  setStorage('userInfo', { id: '1', nick: '山野', phone: '13800000001' })
  const store = restart()
  expect([store.token, store.userInfo.nick]).toEqual(['abc', '山野'])
  store.updateUserInfo({ nick: '雾里' })
  expect(getStorage('userInfo')).toEqual({ id: '1', nick: '雾里', phone: '13800000001' })
  expect(restart().userInfo.nick).toBe('雾里')
})

it('copies the chosen card to the member, but keeps no balances of the previous card', () => {
  // The new card's record has no balances: it mustn't take over those of the old one.
  setStorage('mxUserInfo', { memberId: 'm', memberToken: 't', cardNo: 'old', accountBalance: 80, pointBalance: 5 })
  const store = restart()
  store.setMxMemberCardInfo({ cardNo: 'new', cardLevel: 'GOLD' } as MxMemberCard)
  expect(getStorage('mxUserInfo')).toEqual({ memberId: 'm', memberToken: 't', cardNo: 'new', cardLevel: 'GOLD' })
  expect(store.mxMemberCardInfo.cardLevel).toBe('GOLD')
})

it('removes all data of the last visitor', () => {
  const store = restart()
  store.setToken('a')
  store.setCheckToken('b')
  store.setUserInfo({ id: '1' } as UserInfo)
  const leftovers = [
    'openid',
    'contacts',
    'keptTickets',
    'keptPackages',
    'keptReservations',
    'makeUserInfo',
    'keptShopOrders',
    'keptVendorOrders',
    'keptGuideOrders',
    'distributionUser',
    'distributorBase',
    'isMerchant',
    'isBindingCard',
    'noAlert',
    'marlixToken',
    'levelCode',
  ]
  for (const key of leftovers) setStorage(key, true)
  store.logout()
  expect([store.token, store.checkToken, store.userInfo, store.checkUserInfo]).toEqual(['', '', {}, {}])
  expect([getStorage('token'), ...leftovers.map((key) => getStorage(key))].filter(Boolean)).toEqual([])
})

it.each([
  ['starts today', '2024-05-02', '2024-05-02'],
  ['is over', '2024-05-01', '2024-05-02'],
  ['is still to come', '2024-06-01', '2024-06-01'],
])('keeps a stay unless it is over: one that %s', (_, kept, shown) => {
  // Half past midnight at the destination; in London it is still the day before.
  vi.useFakeTimers({ now: new Date('2024-05-01T16:30:00Z') })
  const stay = { startDate: kept, startWeek: '', endDate: '2024-06-03', endWeek: '', checkInDays: 2 }
  setStorage('calendar', stay)
  expect(restart().calendar.startDate).toBe(shown)

  const store = restart()
  store.setCalendar(stay)
  expect(store.calendar.startDate).toBe(shown)
  expect(getStorage('calendar')).toEqual(store.calendar)
})

it('proposes the new night if the app has stayed open past midnight', () => {
  vi.useFakeTimers({ now: new Date('2024-05-04T10:00:00Z') })
  const store = restart()
  expect(store.calendar).toEqual({
    startDate: '2024-05-04',
    startWeek: '周六',
    endDate: '2024-05-05',
    endWeek: '周日',
    checkInDays: 1,
  })
  vi.setSystemTime(new Date('2024-05-04T16:00:00Z'))
  expect(store.calendar.startDate).toBe('2024-05-05')
})

it('proposes tonight once the server has corrected a clock that was a day ahead', () => {
  vi.useFakeTimers({ now: new Date('2024-05-05T10:00:00Z') })
  const store = restart()
  expect(store.calendar.startDate).toBe('2024-05-05')
  adoptServerTime(Date.now() - 86_400_000, Date.now())
  expect(store.calendar.startDate).toBe('2024-05-04')
  // A stay that the visitor has chosen is kept.
  store.setCalendar({ ...store.calendar, startDate: '2024-05-05' })
  expect(store.calendar.startDate).toBe('2024-05-05')
  adoptServerTime(Date.now(), Date.now())
})

it('remembers the last four cities of the hotel search', () => {
  const store = restart()
  const city = (descript: string): HotelCity => ({ code: descript, descript })
  for (const name of ['a', 'b', 'c', 'a', 'd', 'e']) store.setCityHistory(city(name))
  expect(store.cityHistory.map(({ code }) => code)).toEqual(['e', 'd', 'c', 'b'])
})

it('ignores icons with an unknown key or without a URL', () => {
  const store = restart()
  store.setIconConfig(['logo', 'logo.png'])
  store.setIconConfig(['banner', 'x.png'] as never)
  store.setIconConfig(['shareImg'] as never)
  expect([store.logo, store.shareImg, Object.keys(store.iconConfig)]).toEqual(['logo.png', '', expect.any(Array)])
  expect(store.iconConfig).not.toHaveProperty('banner')
})

it('reports the use of known keywords only', () => {
  const fetch = vi.fn(async () => new Response('{}'))
  vi.stubGlobal('fetch', fetch)
  const store = restart()
  store.setSearchData({ keywords: '温泉' })
  store.setSearchData({ id: '2' })
  expect(store.searchData.keywords).toBe('温泉')
  expect(fetch).not.toHaveBeenCalled()
  store.setSearchData({ keywords: '', id: '3' })
  expect(fetch).toHaveBeenCalledWith(`${settings.HOTEL_API}/hotel-search/kwHit`, expect.anything())
})
