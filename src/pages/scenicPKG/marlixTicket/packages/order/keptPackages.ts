import { bookingStates } from '@/utils/marlix/codes'
import { keptOrders } from '@/utils/orders/keptOrders'
import { listOf } from '@/utils/requests/oddAnswers'
import { vendorOrderUrl } from '@/utils/marlix/vendorOrder'
import { fetchPackOrder } from '../api'
import type { PackOrder } from '../types'
import { codeName } from './texts'

export const orderUrl = (orderNo: string): string => vendorOrderUrl({ type: 'pack', orderNo, hotelCode: '' })

const VALID: string[] = [bookingStates.READY, bookingStates.UNCONFIRMED, bookingStates.IN_USE]

/** Package orders on the phone, for gates and front desks without a network. */
const kept = keptOrders<PackOrder>('keptPackages', {
  numberOf: ({ resrvBase }) => resrvBase.mxRsvNo,
  linkOf: ({ resrvBase: { mxRsvNo: orderNo, productDesc: name, dep } }) => ({
    name,
    details: dep && `有效期至：${dep}`,
    url: orderUrl(orderNo),
  }),
  isUsable: (pack) => Boolean(codeName(pack)) && VALID.includes(pack.resrvBase.sta ?? ''),
  withoutContacts: (pack) => ({
    ...pack,
    guestList: listOf(pack.guestList).map(({ name, idCode }) => ({ name, idCode })),
  }),
})
export const keptPackage = kept.find
export const keepPackage = kept.keep

/** Loads a package order, and saves it on the phone while its codes can be used. */
export const fetchAndKeep = (orderNo: string): Promise<PackOrder> => kept.keepResponse(fetchPackOrder(orderNo))
