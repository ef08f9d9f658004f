import { markExpected } from '@/kit/errors'
import { useStore } from '@/store'
import { config, mxDelete, mxGet, mxPost } from '@/utils/marlix/client'
import { addOnce, matches, recoverIfLost, saveCorrection } from '@/utils/requests/lostAnswers'
import { listOf } from '@/utils/requests/oddAnswers'

/** An address to which the visitor has goods sent. The vendor's member service stores it. */
export interface ShippingAddress {
  id: string | number
  receiver: string
  mobile: string
  /** Names, as returned by the region picker. */
  province: string
  city: string
  area: string
  /** Street, building and door. */
  address: string
  /** "T" marks the default address. */
  isDefault: 'T' | 'F'
}

declare module '@/kit/nav' {
  interface PageMembers {
    /** The address that was picked for this page, until the page takes it. */
    pickedAddress: ShippingAddress
  }
}
declare module '@/kit/events' {
  interface AppEvents {
    /** An address was picked in the address book, for the checkout that had opened it. */
    selectAddr: [address: ShippingAddress]
    /**
     * The visitor has added, changed or deleted an address in the address book. A new one has no `before`, and no id
     * yet.
     */
    changeAddr: [change: { before?: ShippingAddress; after?: ShippingAddress }]
    /** It's unknown whether an address was changed or deleted: all that were loaded before may be outdated. */
    unclearAddr: []
  }
}

const { hotelGroupId, hotelGroupCode, hotelCode } = config

export async function fetchShippingAddresses(): Promise<ShippingAddress[]> {
  const { memberId } = useStore().mxUserInfo
  const query = { hotelGroupId, hotelGroupCode, hotelCode, memberId }
  return listOf(await mxGet<ShippingAddress[] | null>('/api/member/shippingAddress.json', query))
}

/** Rejects if there is no such address. */
export async function fetchShippingAddress(id: ShippingAddress['id']): Promise<ShippingAddress> {
  const address = (await fetchShippingAddresses()).find((one) => `${one.id}` === `${id}`)
  if (!address) throw markExpected(new Error(`There is no address ${id}`))
  return address
}

/** Whether the visitor already has an address that equals this new one. */
export async function hasShippingAddress({ isDefault, ...facts }: Omit<ShippingAddress, 'id'>): Promise<boolean> {
  const wanted = isDefault === 'T' ? { ...facts, isDefault } : facts
  return (await fetchShippingAddresses()).some((one) => matches(one, wanted))
}

/** Without an `id`, adds the address unless there is an equal one. Otherwise changes the address with this `id`. */
export async function saveShippingAddress(address: ShippingAddress): Promise<void> {
  const { id, ...facts } = address
  const send = () => sendShippingAddress(address)
  const isAdded = async () => (await hasShippingAddress(facts)) || undefined
  const isChanged = async () => (await fetchShippingAddresses()).some((one) => matches(one, address)) || undefined
  if (id) await saveCorrection({ kind: 'shippingAddress', id, isDefault: facts.isDefault === 'T' }, send, isChanged)
  else await addOnce(`shippingAddress/${facts.address}`, send, isAdded)
}

async function sendShippingAddress(address: ShippingAddress): Promise<true> {
  const { memberId } = useStore().mxUserInfo
  await mxPost('/api/member/shippingAddress', {
    ...address,
    alias: address.address,
    latitude: '',
    longitude: '',
    hotelGroupCode,
    hotelCode,
    ...(memberId && { memberId }),
  })
  return true
}

export async function deleteShippingAddress(id: ShippingAddress['id']): Promise<void> {
  const isGone = async () => (await fetchShippingAddresses()).every((one) => !matches(one, { id })) || undefined
  await recoverIfLost(() => mxDelete('/api/member/shippingAddress', { id }).then(() => true), isGone)
}
