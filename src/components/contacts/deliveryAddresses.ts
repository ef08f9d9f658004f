import { getStorage } from '@/kit/storage'
import { settings } from '@/settings'
import { useStore } from '@/store'
import { $http } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'
import { ownedKey, setVisitorStorage } from '@/utils/visitor/visitorStorage'
import { fetchShippingAddresses } from './shippingAddresses'
import type { ShippingAddress } from './shippingAddresses'

/** An address in the format for orders of the operator's shop. */
export interface DeliveryAddress {
  id: string | number
  name: string
  phone: string
  /** Province, city and district in one string. */
  areaName: string
  /** Empty if only the names are known. */
  areaCode: string
  address: string
  defaultSelection?: 0 | 1 | null
}

/** Placeholders in `city` for places that have no city between the province and the district. */
const NO_CITY = /^(市辖区|县|省直辖县级行政区划)$/

/** Converts an address of the address book, such as the one from `selectAddr`, for an order of the operator's shop. */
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

/** Compares the contents: the operator and the vendor have different ids for the same address. */
export const isSameAddress = (one: DeliveryAddress, other?: DeliveryAddress): boolean =>
  one.name === other?.name && one.phone === other.phone && one.address === other.address
const isSamePlace = (one: DeliveryAddress, other?: DeliveryAddress): boolean =>
  isSameAddress(one, other) && one.areaName === other?.areaName

/* ---------- changes in the address book ---------- */

const keyOf = (kind: 'goneAddresses' | 'addressBook') => ownedKey(kind, useStore().userInfo.id, '')
/** Addresses that aren't in the address book any more. */
const readGone = () => listOf(getStorage<DeliveryAddress[]>(keyOf('goneAddresses')))
/**
 * Whether the visitor has ever changed the address book, also before a sign-out. Earlier releases saved only
 * `goneAddresses`.
 */
const isChanged = () => Boolean(getStorage(keyOf('addressBook')) ?? getStorage(keyOf('goneAddresses')))

/** Call when the visitor has added, changed or deleted an address in the address book, or may have done so. */
export function noteAddressChange(before?: ShippingAddress, after?: ShippingAddress): void {
  const gone = readGone()
  if (before) gone.push(toDeliveryAddress(before))
  const now = after && toDeliveryAddress(after)
  const stillGone = gone.filter((one) => !isSamePlace(one, now))
  setVisitorStorage(keyOf('goneAddresses'), stillGone)
  setVisitorStorage(keyOf('addressBook'), 'changed')
}

/** Whether the visitor has changed or deleted this address since. For use when the address book can't be loaded. */
export const isNotedGone = (address: DeliveryAddress): boolean => readGone().some((one) => isSamePlace(one, address))

/* ---------- addresses for an order ---------- */

/**
 * Loads the addresses to which the visitor can have goods of the operator's shop sent, the preselected one first. The
 * operator has its own list, which doesn't include changes made in the app. After the first such change the address
 * book is used instead. `gone` are deleted addresses that the operator's list may still have.
 */
export async function fetchDeliveryAddresses(gone: readonly DeliveryAddress[] = []): Promise<DeliveryAddress[]> {
  const { mchUserId } = useStore().userInfo
  const path = `${settings.MEMBERS}/merchant/user-address/queryForPage`
  const known = listOf(await $http.ask<Page<DeliveryAddress>>(path, { userId: mchUserId }))
  const offered = isChanged() ? [] : known.filter((one) => !gone.some((other) => isSameAddress(one, other)))
  if (offered.length) return offered
  const own = (await fetchShippingAddresses()).map(toDeliveryAddress)
  for (const one of own) one.areaCode = known.find((other) => isSamePlace(one, other))?.areaCode ?? ''
  return own.sort((a, b) => (b.defaultSelection ?? 0) - (a.defaultSelection ?? 0))
}
