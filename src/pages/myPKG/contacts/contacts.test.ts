import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import contacts from '../../../../sandbox/contacts'
import { faults } from '../../../../sandbox/server/faults'
import { answerFetch, signInAnew } from '../../../../sandbox/server/testing'
import { back, open, relaunch } from '@/kit/nav'
import { button, startPages } from '@/kit/testing'
import { fetchTravellers, updateTraveller } from './api'
import main from './main.vue'

const PAGE = '/pages/myPKG/contacts/main'
beforeAll(() => startPages({ [PAGE]: main }))

beforeEach(async () => {
  answerFetch(...contacts)
  await signInAnew()
  await relaunch('/pages/home/main')
})

it('makes a traveller the default without undoing a correction that the list hasn’t loaded yet', async () => {
  await open(PAGE)
  const card = (name: string) => [...document.querySelectorAll('.card')].find((one) => one.textContent.includes(name))
  await vi.waitFor(() => expect(card('林见山')).toBeTruthy())
  await open('/pages/myPKG/contacts/addContacts')
  const [, lin] = await fetchTravellers()
  await updateTraveller({ ...lin!, name: '林小山' })
  faults.value.push({ path: 'contact/queryList', kind: 'failed' })
  await back()
  card('林小山')!.querySelector<HTMLElement>('.van-radio')!.click()
  await vi.waitFor(async () =>
    expect((await fetchTravellers())[0]).toMatchObject({ name: '林小山', defaultSelection: 1 }),
  )
})

it('lets nobody make a traveller the default if it’s unknown whether they were corrected', async () => {
  await open(PAGE)
  await vi.waitFor(() => expect(document.querySelectorAll('.card')).toHaveLength(4))
  await open('/pages/myPKG/contacts/addContacts')
  const [, lin] = await fetchTravellers()
  faults.value.push({ path: 'updateContact', kind: 'lost' }, { path: 'contact/queryList', kind: 'failed', times: 2 })
  await expect(updateTraveller({ ...lin!, name: '林小山' })).rejects.toBeDefined()
  await back()
  await vi.waitFor(() => button('重新加载').click())
  await vi.waitFor(() => expect(document.body.textContent).toContain('林小山'))
})
