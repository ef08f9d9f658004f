import { afterEach, expect, it, vi } from 'vitest'
import { createPinia, setActivePinia } from 'pinia'
import { vendor } from '../../../../sandbox/server'
import { answerFetch } from '../../../../sandbox/server/testing'
import { fetchTicketOnSale } from './booking/api'
import { productLines } from './booking/choice'
import { firstBookableDay } from './booking/days'
import { bookingRules } from './bookingRules'

afterEach(() => vi.unstubAllGlobals())

it('reads the rules of a ticket if the vendor sends its numbers as strings, or no rules at all', async () => {
  setActivePinia(createPinia())
  const record = { productCode: 'P', goodsCode: 'P', name: '成人票', realPrice: '80.50', saleNum: '9' }
  const limits = { purchaseLimit: '1', resrvNumMin: '2', resrvNumMax: '999', preTimeMin: '1' }
  const cancelRules = [{ preTime: '48', preTimeEnd: '-1', refundRate: '0', refundMoney: '0' }]
  let common: object | null = { ...limits, preTimeMin: '0', cancelCondition: 'CC_RULE', cancelRules }
  answerFetch(
    vendor.get<object>('/api/hotel/queryTicketDetail', () => ({
      ticket: { ...record, ...limits, queryTickets: { beginDate: '2024-01-01', todayBuyEndTime: '17:00:00' } },
    })),
    vendor.post<object>('/api/hotel/listProducts', () => ({ resultCode: 0, resultInfos: [{ ...record, ...limits }] })),
    vendor.get<object>('/api/hotel/queryTicketDetailCommon', () => ({ resultCode: 0, resultInfo: common })),
  )
  const product = await fetchTicketOnSale({ productCode: 'P' })
  expect(firstBookableDay(product, Date.parse('2024-05-01T16:00:00+08:00'))).toBe('2024-05-02')
  expect(productLines([product.detail], { specs: {}, counts: {}, holders: {} })[0]!.number).toBe(2)
  expect(bookingRules(product.common).flatMap(({ lines }) => lines)).toEqual([
    ...['可订当日', '同一订单最少购买2张', '48小时以上不扣款'],
  ])

  common = null
  expect(bookingRules((await fetchTicketOnSale({ productCode: 'P' })).common)).toEqual([])
})
