import { sessionKeys, writeSession } from '@/kit/session'
import { removeStorage, setStorage, storageKeys } from '@/kit/storage'

/**
 * What the phone keeps is its own or a visitor's, and the next visitor must not find what was the last one's. So pages
 * and components write nothing without saying whose it is. To read it, `getStorage` is enough.
 */

/** The phone's own, whoever holds it: a hint that was read, what the operator has set. */
export const setPhoneStorage = setStorage

/** Orders whose codes are needed where there is no network: `keptOrders`. */
export const keptKeys = [
  'keptTickets',
  'keptPackages',
  'keptShopOrders',
  'keptVendorOrders',
  'keptGuideOrders',
  'keptReservations',
] as const

/** What is the visitor's who is signed in, beside the session itself. It goes with the session, however that ends. */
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
 * What is kept with its owner's id, and is there again when they have signed in again: the kinds, and whether it goes
 * when they sign out or somebody else signs in. What keeps an order or a payment from being made twice stays, as who
 * isn't sure signs out and in again; it holds nothing personal. So do the days of saved tours, which nobody else has, and
 * the mere fact that the address book was changed.
 */
const goesAtSignOut = {
  draft: true,
  goneAddresses: true,
  addressBook: false,
  tours: false,
  order: false,
  placedOrder: false,
  paid: false,
  handedOver: false,
  mallPoints: false,
  recharge: false,
  redeeming: false,
}

export type OwnedKind = keyof typeof goesAtSignOut
export type OwnedKey = `${OwnedKind}/${string}/${string}`
export const ownedKey = (kind: OwnedKind, owner: string | undefined, name: string): OwnedKey =>
  `${kind}/${owner}/${name}`

/** Of the visitor who is signed in, or of the owner whose id is in the key. */
export const setVisitorStorage = (key: (typeof ofSession)[number] | OwnedKey, value: unknown): void =>
  setStorage(key, value)

/** For the end of a session, be it that it has run out. */
export const clearVisitorStorage = (): void => ofSession.forEach(removeStorage)

/** For a sign-out, or for whoever signs in: theirs stays then. */
export function clearOwnedStorage(except?: string): void {
  for (const kind of Object.keys(goesAtSignOut) as OwnedKind[]) {
    if (!goesAtSignOut[kind]) continue
    const isKept = (key: string) => except !== undefined && key.startsWith(ownedKey(kind, except, ''))
    for (const key of sessionKeys(`${kind}/`)) if (!isKept(key)) writeSession(key)
    for (const key of storageKeys(`${kind}/`)) if (!isKept(key)) removeStorage(key)
  }
}
