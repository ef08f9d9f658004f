import { productKinds } from '@/components/shop/orderDictionary'
import type { OrderType } from './records'

/** The tabs of the list of redeemed codes. Links to single records contain the index of the tab. */
export const recordKinds = [
  { name: '票务商品', color: '#22b938', businessTypeId: productKinds.TICKET },
  { name: '券类商品', color: '#2283fd', businessTypeId: productKinds.VOUCHER },
  { name: '研学商品', color: '#00e6fd', businessTypeId: productKinds.TOUR },
  { name: '景区预约', color: '#ff9f06', businessTypeId: '' },
] as const

export const TICKETS = 0
export const RESERVATIONS = 3

export const filterData: readonly { name: string; value: OrderType }[] = [
  { name: '自营订单', value: 'autotrophy' },
  { name: '分销订单', value: 'OTA' },
]

/** Travel platforms sell no reservations. */
export const kindsOf = (orderType: OrderType) =>
  orderType === 'OTA' ? recordKinds.slice(0, RESERVATIONS) : recordKinds
