import type { SeatArea } from '../types'
import { readPack } from './product'
import type { PackLink } from './product'
import type { PackInfo, PackTicket } from './types'

/** Small records for tests: two nights with a ticket for a time slot, without any rule but those that are given. */

export const link: PackLink = {
  productCode: 'P1',
  couponNo: '',
  distributorId: '',
  distributorOpenId: '',
  channel: 'WECHAT',
  unit: 1,
  reserved: false,
  shopOrderNo: '',
}

export const ticket = (facts: Partial<PackTicket> = {}): PackTicket => ({
  goodsCode: 'G1',
  goodsNum: 1,
  ticketType: 'SESSION',
  realNameFlag: 'F',
  businessCode: 'S1',
  ...facts,
})

export const packOnSale = (info: PackInfo = {}, given: Partial<PackLink> = {}) =>
  readPack(
    { ...link, ...given },
    { descript: '三日慢游：山景房两晚 + 索道联票', realPrice: 1288 },
    {
      ratePlan: { stayMin: 2, ticket: 'ALL', tickets: 'TK20' },
      hotelInfo: { hotelCode: 'H1', hotelGroupCode: 'HG' },
      ticketInfoList: [ticket()],
      ...info,
    },
  )

export const area = (subAreaCode: string, saleNum: number): SeatArea => ({
  subAreaCode,
  subAreaName: `${subAreaCode}区`,
  saleNum,
})
