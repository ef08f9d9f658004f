import { settings } from '@/settings'
import { useStore } from '@/store'
import { $http } from '@/utils/http'
import type { Page } from '@/utils/http'
import { listOf } from '@/utils/oddAnswers'
import { fetchShippingAddresses } from './shippingAddresses'
import type { ShippingAddress } from './shippingAddresses'

/** An address as the orders of the operator's shop take it. */
export interface DeliveryAddress {
  id: string | number
  name: string
  phone: string
  /** Province, city and district in one text. */
  areaName: string
  /** Empty where only the names are known. */
  areaCode: string
  address: string
  defaultSelection?: 0 | 1 | null
}

/** What stands between a city with the rank of a province and its districts. */
const NO_CITY = /^(市辖区|县|省直辖县级行政区划)$/

/** An address of the visitor's address book, as it comes with `selectAddr`, for an order of the operator's shop. */
export function toDeliveryAddress(shipping: ShippingAddress): DeliveryAddress {
  const { id, receiver, mobile, province, city, area, address, isDefault } = shipping
  const names = [province, city, area].filter((name) => name && !NO_CITY.test(name))
  return {
    id,
    name: receiver,
    phone: mobile,
    areaName: [...new Set(names)].join(''),
    areaCode: '',
    address,
    defaultSelection: isDefault === 'T' ? 1 : 0,
  }
}

/**
 * Where the visitor can have goods of the operator's shop sent to; the first is the one to begin with. The operator
 * doesn't know the addresses that were added in the app: the vendor's address book has them.
 */
export async function fetchDeliveryAddresses(): Promise<DeliveryAddress[]> {
  const { mchUserId } = useStore().userInfo
  const path = `${settings.MEMBERS}/merchant/user-address/queryForPage`
  const known = listOf(await $http.ask<Page<DeliveryAddress>>(path, { userId: mchUserId }))
  if (known.length) return known
  const own = (await fetchShippingAddresses()).map(toDeliveryAddress)
  return own.sort((a, b) => (b.defaultSelection ?? 0) - (a.defaultSelection ?? 0))
}
