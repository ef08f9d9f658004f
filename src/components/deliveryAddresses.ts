import { getStorage } from '@/kit/storage'
import { settings } from '@/settings'
import { useStore } from '@/store'
import { $http } from '@/utils/http'
import type { Page } from '@/utils/http'
import { listOf } from '@/utils/oddAnswers'
import { ownedKey, setVisitorStorage } from '@/utils/visitorStorage'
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

/** The operator and the vendor know the same address by different ids. */
export const isSameAddress = (one: DeliveryAddress, other?: DeliveryAddress): boolean =>
  one.name === other?.name && one.phone === other.phone && one.address === other.address
const isSamePlace = (one: DeliveryAddress, other?: DeliveryAddress): boolean =>
  isSameAddress(one, other) && one.areaName === other?.areaName

/* ---------- what the visitor has changed in the address book ---------- */

const keyOf = (kind: 'goneAddresses' | 'addressBook') => ownedKey(kind, useStore().userInfo.id, '')
/** What isn't there any more. */
const readGone = () => listOf(getStorage<DeliveryAddress[]>(keyOf('goneAddresses')))
/** Whether there was any change, also before a sign-out. Earlier releases noted only what has gone. */
const isChanged = () => Boolean(getStorage(keyOf('addressBook')) ?? getStorage(keyOf('goneAddresses')))

/** Call when the visitor has added, changed or deleted an address in the address book. */
export function noteAddressChange(before?: ShippingAddress, after?: ShippingAddress): void {
  const gone = readGone()
  if (before) gone.push(toDeliveryAddress(before))
  const now = after && toDeliveryAddress(after)
  const stillGone = gone.filter((one) => !isSamePlace(one, now))
  setVisitorStorage(keyOf('goneAddresses'), stillGone)
  setVisitorStorage(keyOf('addressBook'), 'changed')
}

/** Whether the visitor has changed or deleted this address since, for where the address book can't be read. */
export const isNotedGone = (address: DeliveryAddress): boolean => readGone().some((one) => isSamePlace(one, address))

/* ---------- what is offered ---------- */

/**
 * Where the visitor can have goods of the operator's shop sent to; the first is the one to begin with. The operator has
 * a list of its own, and doesn't learn what is added, changed and deleted in the app: from the first such change on the
 * address book counts. `gone` are addresses of which the operator hasn't heard either that they were deleted.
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
