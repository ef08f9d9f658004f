import { h, reactive } from 'vue'
import type { Component } from 'vue'
import { afterEach, beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { createPinia, setActivePinia } from 'pinia'
import { vendor } from '../../../../sandbox/server'
import { answerFetch } from '../../../../sandbox/server/testing'
import { open } from '@/kit/nav'
import { startPages } from '@/kit/testing'
import { cutAmount, shortPoints } from '../amounts'
import { fetchEarnings, lastMonths } from './api'
import type { EarningResponse } from './api'
import EarningsList from './EarningsList.vue'
import { tabSwitches, tabsOf } from './kinds'
import * as records from './records'

beforeEach(() => setActivePinia(createPinia()))
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

it.each([
  [1.15, 1.15],
  [19.99, 19.99],
  ['12.345', 12.34],
  [0.289999, 0.28],
  [null, 0],
  ['无', 0],
])('cuts %s to %s', (amount, cut) => expect(cutAmount(amount)).toBe(cut))

it.each([
  [10_000, '10000'],
  [10_001, '1万'],
  [123_456, '12.34万'],
  [undefined, '0'],
])('formats %s points as %s', (points, text) => expect(shortPoints(points)).toBe(text))

const { readRoom, readShop, readTicket, readStoredValue, readMemberCard, readCombination } = records
it.each([
  ['a room whose guest didn’t arrive', readRoom({ sta: 'N', realCmsSum: 9 }, false), { earned: '¥0', state: '已结算' }],
  ['a cancelled room', readRoom({ sta: 'X', realCmsSum: 9 }, false), { earned: '¥0', state: '已失效' }],
  ['a room with earnings in points', readRoom({ realCmsSum: 9, afterRefundOrderPrice: 8 }, true), { earned: '9' }],
  ['partly refunded goods', readShop({ commissions: 10, afterRefundOrderPrice: 8 }, false), { refunded: '¥8' }],
  [
    'a cancelled ticket with earnings in yuan',
    readTicket({ commissions: 3, sta: 'X', subAccountSta: '0' }, true),
    { earned: '¥3', state: '已取消' },
  ],
  ['a top-up', readStoredValue({ subAccountSta: '3' }, false), { state: '线下结算' }],
  ['a cancelled card', readMemberCard({ status: 4, subAccountSta: '1' }, false), { state: '已取消' }],
  [
    'an unsettled combination',
    readCombination({ subAccountSta: 0, name: '杨晚亭' }, false),
    { state: '待结算', buyer: '杨*' },
  ],
  ['a malformed record', readRoom({ sta: '?', rsvMan: null }, false), { earned: '¥0', state: '', buyer: '*' }],
])('converts %s for the list', (_, row, expected) => expect(row).toMatchObject(expected))

it('shows the tabs that the operator has chosen, or else those of the businesses that are switched on', () => {
  const names = (switches: Partial<typeof tabSwitches>) =>
    tabsOf({ ...tabSwitches, ...switches }).map(({ name }) => name)
  expect(names({})).toEqual(['客房', '商城'])
  expect(names({ isOpenCmsDistributor: 'F', isTicketDistrubution: 'T' })).toEqual(['商城', '门票'])
  expect(names({ customizeTabDisMenu: 'fans,unknown,room' })).toEqual(['粉丝', '客房'])
})

it('counts months in the destination’s time zone', () => {
  // The new year has already begun at the destination.
  vi.useFakeTimers({ now: Date.parse('2025-12-31T17:00:00Z') })
  const months = lastMonths()
  expect(months.map(({ name }) => name)).toEqual([
    ...['2026年01月', '2025年12月', '2025年11月', '2025年10月', '2025年09月', '2025年08月'],
  ])
  expect(months[2]).toMatchObject({ beginDate: '2025-11-01 00:00:00', endDate: '2025-11-30 23:59:59' })
})

it('loads the earnings of a month, and doesn’t treat a refusal as a month without earnings', async () => {
  let answer: EarningResponse = {
    resultCode: 0,
    totalRows: 7,
    resultInfos: [{ allCommissions: '1.159', count: 3, detailDto: [null, {}] }],
  }
  answerFetch(
    vendor.get<EarningResponse>('/api/distribution/findMemberDistributorDetail', () => answer),
    vendor.get<EarningResponse>('/api/distribution/findMxDistributorFansAwardRecordExcelList', () => answer),
  )
  const ask = (kind: 4 | 6) => fetchEarnings(kind, { id: '9' }, lastMonths()[0]!, { firstResult: 0, pageSize: 10 })
  expect(await ask(6)).toMatchObject({ datas: [{}], ofMonth: { count: 7, sum: 1.15 }, ofAll: { count: 0, sum: 0 } })

  answer = { resultCode: -1, resultMessage: '系统繁忙' }
  await expect(ask(6)).rejects.toThrow('系统繁忙')
  await expect(ask(4)).rejects.toThrow('系统繁忙')
  answer = { resultCode: '', resultInfo: [{ fansCms: 5, number: 2, commissionsMode: 'Point' }] }
  expect(await ask(4)).toMatchObject({ ofAll: { count: 2, sum: 5 }, fansMode: 'Point' })
})

it('keeps the total of all trips if the response for another month lacks it', async () => {
  const [thisMonth, lastMonth] = lastMonths()
  answerFetch(
    vendor.post<EarningResponse, { beginDate: string }>(
      '/hotelapi/distributionNew/pageTravelTripCommissionDetail',
      ({ params }) =>
        params.beginDate === thisMonth!.beginDate
          ? { resultCode: 0, resultInfo: [{ allCommissions: 8.5, count: 2 }], resultInfos: [{ count: 1 }] }
          : { resultCode: 0, resultInfos: [{ count: 3 }] },
    ),
  )
  const props = reactive({ number: 8, month: thisMonth, distributor: { id: '9' }, isShown: true, isPrivate: false })
  const page = { render: () => h(EarningsList as Component, props) }
  onTestFinished(startPages({ '/pages/distributor/achievement': page }))
  await open('/pages/distributor/achievement')
  await vi.waitFor(() => expect(document.body.textContent).toContain('1笔订单'))
  props.month = lastMonth
  await vi.waitFor(() => expect(document.body.textContent).toContain('3笔订单'))
  expect(document.body.textContent).toContain('全部收益 (2笔 ¥8.5)')
})
