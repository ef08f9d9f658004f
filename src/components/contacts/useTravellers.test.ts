import { defineComponent } from 'vue'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import contacts from '../../../sandbox/contacts'
import { faults } from '../../../sandbox/server/faults'
import { answerFetch, signInAnew } from '../../../sandbox/server/testing'
import { open, relaunch } from '@/kit/nav'
import { startPages } from '@/kit/testing'
import { deleteTraveller, updateTraveller } from './travellers'
import type { Traveller } from './travellers'
import { useTravellers } from './useTravellers'

const PAGE = '/pages/hotelPKG/order/confirm'
let travellers: ReturnType<typeof useTravellers>
const Host = defineComponent(() => {
  travellers = useTravellers()
  return () => ''
})
beforeAll(() => startPages({ [PAGE]: Host }))

let first: Traveller
beforeEach(async () => {
  answerFetch(...contacts)
  await signInAnew()
  await relaunch('/pages/home/main')
  await open(PAGE)
  await vi.waitFor(() => expect(travellers.all.value).toBeTruthy())
  first = travellers.all.value![0]!
})
const names = () => travellers.all.value?.map(({ name }) => name)

it.each<[string, () => Promise<void>, string[]]>([
  ['correction', () => updateTraveller({ ...first, name: '林小桐' }), ['林小桐', '林见山']],
  ['deletion', () => deleteTraveller(first.contactId), ['林见山', '苏晚晴']],
])('applies a %s at once, and ignores a response from before it', async (_, change, after) => {
  const { fetch } = globalThis
  let arrive = () => {}
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) => {
    vi.stubGlobal('fetch', fetch)
    const response = await fetch(...request)
    await new Promise<void>((resolve) => (arrive = resolve))
    return response
  })
  const loading = travellers.load()
  await vi.waitFor(() => expect(globalThis.fetch).toBe(fetch))
  await change()
  expect(names()?.slice(0, 2)).toEqual(after)
  arrive()
  await loading
  expect(names()?.slice(0, 2)).toEqual(after)
})

it.each<[string, () => Promise<void>]>([
  ['a correction', () => updateTraveller({ ...first, name: '林小桐' })],
  ['a deletion', () => deleteTraveller(first.contactId)],
])('doesn’t trust the list after %s whose outcome is unknown', async (_, change) => {
  faults.value.push(
    { path: 'updateContact', kind: 'lost' },
    { path: 'deleteContact', kind: 'lost' },
    { path: 'queryList', kind: 'failed', times: 2 },
  )
  await expect(change()).rejects.toBeDefined()
  expect(travellers.findFault()).toBe('正在查询联系人，请稍候')
  await vi.waitFor(() => expect(travellers.findFault()).toBeUndefined())
  expect(names()).not.toContain(first.name)
})
