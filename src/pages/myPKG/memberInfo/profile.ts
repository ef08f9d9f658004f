import { destinationTime } from '@/utils/dates'
import { identityCodeValidEasy } from '@/utils/identityCode'
import { textOf } from '@/utils/oddAnswers'
import type { MemberProfile } from './api'

/** What keeps a profile from being saved. */
export function findFault({ nick, idcard }: MemberProfile): string | undefined {
  if (!textOf(nick).trim()) return '请输入昵称'
  if (textOf(idcard).trim() && !identityCodeValidEasy(textOf(idcard).trim())) return '请正确输入证件号'
}

/** The birthday that an identity number tells; nothing where it is none. */
export const birthdayIn = (idcard: string): string | undefined =>
  identityCodeValidEasy(idcard) ? idcard.slice(6, 14).replace(/(\d{4})(\d{2})/, '$1-$2-') : undefined

export interface Option {
  text: string
  value: string
}

/** The option that a record names, by number or text. */
export const optionOf = (value: unknown, options: readonly Option[]) =>
  options.find((option) => option.value === textOf(value))

/** The back end keeps with each record how its form has shown it. */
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
