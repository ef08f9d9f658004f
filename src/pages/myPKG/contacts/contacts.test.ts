import { beforeAll, expect, it, vi } from 'vitest'
import contacts from '../../../../sandbox/contacts'
import { faults } from '../../../../sandbox/server/faults'
import { answerFetch, signInAnew } from '../../../../sandbox/server/testing'
import { back, open } from '@/kit/nav'
import { startPages } from '@/kit/testing'
import { fetchTravellers, updateTraveller } from './api'
import main from './main.vue'

const PAGE = '/pages/myPKG/contacts/main'
beforeAll(() => startPages({ [PAGE]: main }))

it('makes a traveller the default without undoing a correction that the list hasn’t loaded yet', async () => {
  answerFetch(...contacts)
  await signInAnew()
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
