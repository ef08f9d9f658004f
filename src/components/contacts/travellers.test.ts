import { createPinia, setActivePinia } from 'pinia'
import { expect, it } from 'vitest'
import contacts from '../../../sandbox/contacts'
import { encrypted, features } from '../../../sandbox/server'
import { answerFetch, askSandbox, duringNextCall, signInAnew } from '../../../sandbox/server/testing'
import { listen } from '@/kit/events'
import { createTraveller, deleteTraveller, fetchTravellers, findFault, updateTraveller } from './travellers'
import type { NewTraveller, Traveller } from './travellers'

const right: NewTraveller = { name: '林疏桐', phone: '13800001001', cardType: 0, cardId: '529901198804123703' }
it.each<[Partial<NewTraveller>, string | undefined]>([
  [{}, undefined],
  [{ cardId: '' }, undefined],
  [{ name: ' ', phone: '12' }, '请先完善信息'],
  [{ phone: '12800001001' }, '手机格式不正确'],
  [{ cardId: '529901198804123704' }, '请输入有效的身份证号码'],
  [{ cardType: null, cardId: 'E51280937' }, '请输入有效的身份证号码'],
  [{ cardType: 1, cardId: 'E51280937' }, undefined],
  [{ cardType: 2, cardId: 'H1' }, '请输入有效的证件号码'],
])('finds what is wrong with a traveller with %j: %s', (facts, fault) => {
  expect(findFault({ ...right, ...facts })).toBe(fault)
})

const start = async () => {
  setActivePinia(createPinia())
  answerFetch(...contacts)
  await signInAnew()
}

it('returns texts, which order forms check, for a traveller without a name', async () => {
  setActivePinia(createPinia())
  const records = [{ contactId: 1, name: null, phone: 13800001001 }]
  answerFetch(features.post<string>('/merchant/contact/queryList', () => encrypted<object[]>(records)))
  expect(await fetchTravellers()).toMatchObject([{ name: '', phone: '13800001001' }])
})

it('saves a traveller while the request for another one hangs', async () => {
  await start()
  const [first, second] = await fetchTravellers()
  duringNextCall(() => updateTraveller({ ...second!, name: '林小山' }))
  await updateTraveller({ ...first!, name: '林小桐' })
  duringNextCall(() => createTraveller({ ...right, name: '沈听澜' }))
  await createTraveller({ ...right, name: '田禾' })
  const names = (await fetchTravellers()).map(({ name }) => name)
  expect(names).toEqual(expect.arrayContaining(['林小山', '林小桐', '沈听澜', '田禾']))
})

it('emits a changed traveller, and one who existed already, even if the response was lost', async () => {
  await start()
  const emitted: Traveller[] = []
  listen('updateContact', (changed) => emitted.push(changed))
  listen('createContact', (created) => emitted.push(created))

  const [first] = await fetchTravellers()
  const { contactId, ...record } = { ...first!, name: '林小桐' }
  await askSandbox('fault', { path: 'updateContact', kind: 'lost' })
  await updateTraveller({ contactId, ...record })
  await createTraveller(record)
  expect(emitted).toMatchObject([
    { contactId, name: '林小桐' },
    { contactId, name: '林小桐' },
  ])

  await askSandbox('fault', { path: 'updateContact', kind: 'failed' })
  await expect(updateTraveller({ ...first!, defaultSelection: 0 })).rejects.toBeDefined()
  expect(emitted).toHaveLength(2)
})

it('rejects a deletion if the traveller is still listed, even if one id is a number and one a string', async () => {
  await start()
  const [{ contactId }] = (await fetchTravellers()) as [Traveller]
  const other = typeof contactId === 'string' ? Number(contactId) : `${contactId}`
  await askSandbox('fault', { path: 'deleteContact', kind: 'failed' })
  await expect(deleteTraveller(other)).rejects.toBeDefined()
})
