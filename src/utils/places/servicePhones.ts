import { showActionSheet } from '@/kit/ui'
import { $callPhone } from '../globalMethods/phone'
import { $http } from '../requests/http'
import { listOf } from '../requests/oddAnswers'

/** Loads the numbers of the operator's customer service. */
export const fetchServicePhones = (query: { status?: 1 } = {}): Promise<string[]> =>
  $http
    .ask<{ serviceTel: string }[]>('/service-tel/queryForList', query)
    .then((lines) => listOf(lines).map(({ serviceTel }) => serviceTel))

const PHONE = /(?:\+86-?)?(400\d{6,10}|0\d{2,3}-?\d{7,8}(?:-?\d{1,4})?|1[3-9]\d{9})/

/** The number in a text such as "前台 0850-5577901", or the whole text if none is found. */
export const phoneNumberIn = (text: string): string => PHONE.exec(text)?.[1] ?? text

/** Calls a number. If there are several, the visitor chooses one. Each may be part of a short text. */
export async function callOneOf(numbers: readonly string[]): Promise<void> {
  const index = numbers.length > 1 ? await showActionSheet(numbers) : 0
  const number = index !== undefined && numbers[index]
  if (number) await $callPhone(phoneNumberIn(number))
}
