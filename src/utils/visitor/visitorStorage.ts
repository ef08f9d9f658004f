import { sessionKeys, writeSession } from '@/kit/session'
import { removeStorage, setStorage, storageKeys } from '@/kit/storage'

/**
 * Values on the phone belong either to the phone or to a visitor, and the next visitor must not find the previous
 * one's. So pages and components write them only by these functions, which say whose they are. `getStorage` reads both.
 */

/** Writes a value that belongs to the phone, whoever uses it: that a hint was read, or what the operator has set. */
export const setPhoneStorage = setStorage

/** The keys of `keptOrders`: orders whose codes are needed where there is no network. */
export const keptKeys = [
  'keptTickets',
  'keptPackages',
  'keptShopOrders',
  'keptVendorOrders',
  'keptGuideOrders',
  'keptReservations',
] as const

/** Keys of the signed-in visitor's values, which are deleted with the session, however that ends. */
const ofSession = [
  'openid',
  'contacts',
  ...keptKeys,
  'makeUserInfo',
  'distributionUser',
  'developFansParams',
  'distributorBase',
  'isMerchant',
  'isBindingCard',
  'noAlert',
  'marlixToken',
  'levelCode',
  'prize-detail',
] as const

/**
 * The kinds of values that are kept with their owner's id, so that the owner finds them again after the next sign-in.
 * True if they are deleted when the owner signs out or somebody else signs in. Notes that prevent a second order or
 * payment stay, as a visitor who isn't sure signs out and in again; they hold nothing personal. Three more kinds stay:
 * the days of saved tours, which are saved nowhere else, the mere fact that the address book was changed, and the ids
 * of orders whose refund the owner has requested.
 */
const clearedAtSignOut = {
  draft: true,
  goneAddresses: true,
  addressBook: false,
  tours: false,
  order: false,
  placedOrder: false,
  paid: false,
  handedOver: false,
  collecting: false,
  charging: false,
  mallPoints: false,
  recharge: false,
  redeeming: false,
  couponCode: false,
  requestedRefund: false,
}

export type OwnedKind = keyof typeof clearedAtSignOut
export type OwnedKey = `${OwnedKind}/${string}/${string}`
export const ownedKey = (kind: OwnedKind, owner: string | undefined, name: string): OwnedKey =>
  `${kind}/${owner}/${name}`

/** Writes a value of the signed-in visitor, or of the owner whose id is in the key. */
export const setVisitorStorage = (key: (typeof ofSession)[number] | OwnedKey, value: unknown): void =>
  setStorage(key, value)

/** Deletes the visitor's values at the end of a session, also if it has expired. */
export const clearVisitorStorage = (): void => ofSession.forEach(removeStorage)

/** Deletes owned values at a sign-out. At a sign-in, `except` is the new visitor's id: their own values stay. */
export function clearOwnedStorage(except?: string): void {
  for (const kind of Object.keys(clearedAtSignOut) as OwnedKind[]) {
    if (!clearedAtSignOut[kind]) continue
    const isKept = (key: string) => except !== undefined && key.startsWith(ownedKey(kind, except, ''))
    for (const key of sessionKeys(`${kind}/`)) if (!isKept(key)) writeSession(key)
    for (const key of storageKeys(`${kind}/`)) if (!isKept(key)) removeStorage(key)
  }
}
