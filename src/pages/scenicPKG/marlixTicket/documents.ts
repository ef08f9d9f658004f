import type { CardType, Traveller } from '@/components/contacts/travellers'
import { validatePhone } from '@/utils/filters'
import { ID_CARD } from './types'
import type { IdCode, TicketHolder } from './types'

/** The identity documents that the vendor accepts, in the order of the travellers' card types. */
export const idCodeGroup: readonly { value: IdCode; desc: string }[] = [
  { value: ID_CARD, desc: '身份证' },
  { value: '14', desc: '护照' },
  { value: '21', desc: '港澳通行证' },
  { value: '16', desc: '台胞证' },
]

/** The name of a kind of document. It is an identity card if the code is missing or unknown. */
export const idCodeName = (idCode?: string | null): string =>
  (idCodeGroup.find(({ value }) => value === idCode) ?? idCodeGroup[0]!).desc

const idCodeOf = (cardType: number | null | undefined): IdCode => idCodeGroup[cardType ?? 0]?.value ?? ID_CARD

export const cardTypeOf = (idCode: IdCode): CardType =>
  Math.max(
    0,
    idCodeGroup.findIndex(({ value }) => value === idCode),
  ) as CardType

const numbers: Record<IdCode, RegExp> = {
  [ID_CARD]: /^(\d{15}|\d{17}[\dX])$/,
  '14': /\w{8}$/,
  '21': /^[A-Z]\d{6,10}(\w1)?$/,
  '16': /^([A-Za-z]\d{9}|\d{8})$/,
}

/** Whether the number has the format of this kind of document. */
export const isDocumentNumber = (idCode: IdCode, number: string): boolean => numbers[idCode].test(number)

/** Converts a traveller to the holder of a ticket. */
export const toHolder = ({ contactId, name, phone, cardId, cardType }: Traveller): TicketHolder => ({
  contactId: `${contactId}`,
  commonName: name,
  commonMobile: phone,
  commonIdNo: cardId ?? '',
  idCode: idCodeOf(cardType),
  skiType: '单板',
})

/** Whether both are the same person. Compares their details instead of their ids if one of them was typed in. */
export const isSameHolder = (a: TicketHolder, b: TicketHolder): boolean =>
  a.contactId && b.contactId
    ? a.contactId === b.contactId
    : a.commonName === b.commonName && a.commonMobile === b.commonMobile && a.commonIdNo === b.commonIdNo

/**
 * The holders with the details that their travellers have now, without travellers who were deleted. `travellers` is
 * `undefined` until they have loaded.
 */
export function currentHolders(holders: TicketHolder[], travellers: readonly Traveller[] | undefined): TicketHolder[] {
  const now = travellers?.map(toHolder)
  if (!now) return holders
  return holders.flatMap((holder) => (holder.contactId ? (now.find((one) => isSameHolder(one, holder)) ?? []) : holder))
}

/** Returns the first fault in a person's details, as a message for the visitor. `undefined` if they can be saved. */
export function findHolderFault(holder: Omit<TicketHolder, 'contactId'>): string | undefined {
  const { commonName, commonMobile, commonIdNo, idCode = ID_CARD } = holder
  if (!commonName.trim()) return '请输入姓名'
  if (!validatePhone(commonMobile)) return '请输入正确的手机号码'
  if (isDocumentNumber(idCode, commonIdNo)) return undefined
  return idCode === ID_CARD ? '请输入正确的身份证号' : '请输入正确的证件号'
}

/**
 * Returns a message about the first holder without a document number, as travellers can be saved without one.
 * `undefined` if all have one.
 */
export function findMissingNumber(holders: readonly TicketHolder[]): string | undefined {
  const holder = holders.find(({ commonIdNo }) => !commonIdNo)
  return holder && `请输入${holder.commonName}正确的证件号`
}
