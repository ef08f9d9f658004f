import { createPinia, setActivePinia } from 'pinia'
import { expect, it } from 'vitest'
import contacts from '../../../sandbox/contacts'
import { signIn, userRecord, visitors } from '../../../sandbox/server'
import { faults } from '../../../sandbox/server/faults'
import { answerFetch, duringNextCall } from '../../../sandbox/server/testing'
import { beginSession } from '@/utils/visitor/session'
import { fetchShippingAddresses, saveShippingAddress } from './shippingAddresses'

/** Signs a visitor in, and returns their addresses. */
async function start() {
  setActivePinia(createPinia())
  answerFetch(...contacts)
  const visitor = visitors.value[0]!
  beginSession(userRecord(visitor, signIn('visitor', visitor)))
  return fetchShippingAddresses()
}

it('saves an address while the request for another one hangs', async () => {
  const [home, parents] = await start()
  duringNextCall(() => saveShippingAddress({ ...parents!, address: '滨河路79号' }))
  await saveShippingAddress({ ...home!, address: '林城东路19号' })
  duringNextCall(() => saveShippingAddress({ ...home!, id: '', address: '子尹路2号' }))
  await saveShippingAddress({ ...home!, id: '', address: '子尹路1号' })
  const streets = (await fetchShippingAddresses()).map(({ address }) => address)
  expect(streets).toEqual(expect.arrayContaining(['滨河路79号', '林城东路19号', '子尹路1号', '子尹路2号']))
})

it.each([
  ['lost', true],
  ['failed', false],
] as const)('finds out whether an address was changed after a request that fails as “%s”', async (kind, isChanged) => {
  const [home] = await start()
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
