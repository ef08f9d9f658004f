import type { MxUserInfo } from '@/store/types'
import type { Traveller } from '@/components/contacts/travellers'
import { currentHolders, toHolder } from '../documents'
import { ID_CARD } from '../types'
import type { TicketHolder } from '../types'
import type { OrderContact } from './check'

declare module '@/store/types' {
  interface MxUserInfo {
    /** The number of the member's identity card. */
    idNo?: string
  }
}

/** The platform's name for visitors who have given none. */
const NO_NAME = '微信用户'

export const contactOf = ({ contactId, commonName, commonMobile, commonIdNo, idCode }: TicketHolder): OrderContact => ({
  contactId,
  name: commonName,
  mobile: commonMobile,
  idCode: idCode ?? ID_CARD,
  idNo: commonIdNo,
})

export const holderOf = ({ contactId, name, mobile, idCode, idNo }: OrderContact): TicketHolder => ({
  contactId,
  commonName: name,
  commonMobile: mobile,
  idCode,
  commonIdNo: idNo,
})

/** Changes details by hand: from then on, they don't follow the traveller's record. */
export const typeContact = (contact: OrderContact, typed: Partial<OrderContact>): OrderContact => ({
  ...contact,
  ...typed,
  contactId: undefined,
})

/** The contact with the details that their traveller has now. `undefined` if there is none, or if it was deleted. */
export function currentContact(
  contact: OrderContact | null | undefined,
  travellers: readonly Traveller[] | undefined,
): OrderContact | undefined {
  if (!contact?.contactId) return contact ?? undefined
  const [holder] = currentHolders([holderOf(contact)], travellers)
  return holder && contactOf(holder)
}

interface Known {
  /** The contact of the last order. */
  last?: Partial<OrderContact> | ''
  traveller?: Traveller
  member: Partial<MxUserInfo>
  /** Whether a visitor without a name may order without one. */
  mayBeNameless: boolean
}

/** The contact that the form starts with: that of the last order, or else the first traveller, or else the member. */
export function knownContact({ last, traveller, member, mayBeNameless }: Known): OrderContact {
  const { name = '', mobile = '', idNo = '' } = member
  let contact: OrderContact = { name: '', mobile, idNo, idCode: ID_CARD }
  if (last) {
    contact = {
      contactId: last.contactId,
      name: last.name || name,
      mobile: last.mobile || mobile,
      idNo: last.idNo || idNo,
      idCode: (last.idNo && last.idCode) || ID_CARD,
    }
  } else if (traveller) contact = contactOf(toHolder(traveller))
  return contact.name === NO_NAME && !mayBeNameless ? { ...contact, name: '' } : contact
}
