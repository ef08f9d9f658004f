import type { MxUserInfo } from '@/store/types'
import type { Traveller } from '@/components/travellers'
import { toHolder } from '../documents'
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

export const contactOf = ({ commonName, commonMobile, commonIdNo, idCode }: TicketHolder): OrderContact => ({
  name: commonName,
  mobile: commonMobile,
  idCode: idCode ?? '01',
  idNo: commonIdNo,
})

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
  let contact: OrderContact = { name: '', mobile, idNo, idCode: '01' }
  if (last) {
    contact = {
      name: last.name || name,
      mobile: last.mobile || mobile,
      idNo: last.idNo || idNo,
      idCode: (last.idNo && last.idCode) || '01',
    }
  } else if (traveller) contact = contactOf(toHolder(traveller))
  return contact.name === NO_NAME && !mayBeNameless ? { ...contact, name: '' } : contact
}
