import { bookingStates } from '@/utils/marlix/codes'
import { keptOrders } from '@/utils/orders/keptOrders'
import { listOf } from '@/utils/requests/oddAnswers'
import { vendorOrderUrl } from '@/utils/marlix/vendorOrder'
import { fetchPackOrder } from '../api'
import type { PackOrder } from '../types'
import { codeName } from './texts'

export const orderUrl = (orderNo: string): string => vendorOrderUrl({ type: 'pack', orderNo, hotelCode: '' })

/** Package orders on the phone, for gates and front desks without a network. */
const kept = keptOrders<PackOrder>(
  'keptPackages',
  ({ resrvBase }) => resrvBase.mxRsvNo,
  ({ resrvBase: { mxRsvNo: orderNo, productDesc: name, dep } }) => ({
    name,
    details: dep && `有效期至：${dep}`,
    url: orderUrl(orderNo),
  }),
)
export const keptPackage = kept.find

const VALID: string[] = [bookingStates.READY, bookingStates.UNCONFIRMED, bookingStates.IN_USE]

export function keepPackage(pack: PackOrder): void {
  const guestList = listOf(pack.guestList).map(({ name, idCode }) => ({ name, idCode }))
  kept.keep({ ...pack, guestList }, Boolean(codeName(pack)) && VALID.includes(pack.resrvBase.sta ?? ''))
}

/** Loads a package order, and saves it on the phone while its codes can be used. */
export async function fetchAndKeep(orderNo: string): Promise<PackOrder> {
  const pack = await fetchPackOrder(orderNo)
  keepPackage(pack)
  return pack
}
