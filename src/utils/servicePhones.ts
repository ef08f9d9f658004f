import { showActionSheet } from '@/kit/ui'
import { $callPhone } from './globalMethods/phone'
import { $http } from './http'
import { listOf } from './oddAnswers'

/** The numbers of the operator's customer service. */
export const fetchServicePhones = (query: { status?: 1 } = {}): Promise<string[]> =>
  $http
    .ask<{ serviceTel: string }[]>('/service-tel/queryForList', query)
    .then((lines) => listOf(lines).map(({ serviceTel }) => serviceTel))

/** Calls the number; of several the one that the visitor chooses. */
export async function callOneOf(numbers: readonly string[]): Promise<void> {
  const index = numbers.length > 1 ? await showActionSheet(numbers) : 0
  const number = index !== undefined && numbers[index]
  if (number) await $callPhone(number)
}
