import { destinationTime } from '@/utils/dates'
import { identityCodeValidEasy } from '@/utils/forms/identityCode'
import { textOf } from '@/utils/requests/oddAnswers'
import type { MemberProfile } from './api'

/** Returns the first reason why a profile can't be saved, as a message for the member. */
export function findFault({ nick, idcard }: MemberProfile): string | undefined {
  if (!textOf(nick).trim()) return '请输入昵称'
  if (textOf(idcard).trim() && !identityCodeValidEasy(textOf(idcard).trim())) return '请正确输入证件号'
}

/** Returns the birthday in an identity number. `undefined` if the number is invalid. */
export const birthdayIn = (idcard: string): string | undefined =>
  identityCodeValidEasy(idcard) ? idcard.slice(6, 14).replace(/(\d{4})(\d{2})/, '$1-$2-') : undefined

export interface Option {
  text: string
  value: string
}

/** Returns the option with a record's value, which may be a number or a string. */
export const optionOf = (value: unknown, options: readonly Option[]) =>
  options.find((option) => option.value === textOf(value))

/** Returns the values as the form has shown them, which the back end stores with the record. */
export const shownWith = (
  profile: MemberProfile,
  names: Record<'sex' | 'education' | 'income' | 'areaCode', string>,
) => ({
  _birthday: destinationTime(textOf(profile.birthday)) || Date.now(),
  _sexName: names.sex,
  _educationName: names.education,
  _incomeName: names.income,
  _areaCodeName: names.areaCode,
})
