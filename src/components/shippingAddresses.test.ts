import { createPinia, setActivePinia } from 'pinia'
import { expect, it } from 'vitest'
import contacts from '../../sandbox/contacts'
import { signIn, userRecord, visitors } from '../../sandbox/server'
import { faults } from '../../sandbox/server/faults'
import { answerFetch } from '../../sandbox/server/testing'
import { beginSession } from '@/utils/session'
import { fetchShippingAddresses, saveShippingAddress } from './shippingAddresses'

it.each([
  ['lost', true],
  ['failed', false],
] as const)('knows whether an address was changed where the answer has %s', async (kind, isChanged) => {
  setActivePinia(createPinia())
  answerFetch(...contacts)
  const visitor = visitors.value[0]!
  beginSession(userRecord(visitor, signIn('visitor', visitor)))
  const [home] = await fetchShippingAddresses()
  const saving = saveShippingAddress.bind(undefined, { ...home!, address: `子尹路${kind}号` })
  faults.value.push({ path: '/api/member/shippingAddress', kind })
  expect(
    await saving().then(
      () => true,
      () => false,
    ),
  ).toBe(isChanged)
  expect((await fetchShippingAddresses())[0]!.address === `子尹路${kind}号`).toBe(isChanged)
})
