import { beforeAll, expect, it, vi } from 'vitest'
import { vendor } from '../../../../sandbox/server'
import { answerFetch } from '../../../../sandbox/server/testing'
import type { ShippingAddress } from '@/components/shippingAddresses'
import { addressAt } from '@/components/testing'
import { emit, listen } from '@/kit/events'
import { open } from '@/kit/nav'
import { button, startPages } from '@/kit/testing'
import { useAddressEditStore } from './addressEditStore'
import AddressBook from './main.vue'

const PAGE = '/pages/myPKG/contacts/main'
beforeAll(() => startPages({ [PAGE]: AddressBook }))

it('hands out a corrected address, not the earlier one, while the list reloads', async () => {
  const [before, after] = [addressAt(1, '林城东路18号'), addressAt(1, '滨河路79号')]
  let book: ShippingAddress[] | Promise<never> = [before]
  answerFetch(vendor.get<ShippingAddress[]>('/api/member/shippingAddress.json', () => book))
  await open(PAGE, { tab: 1, isSelect: true })
  await vi.waitFor(() => button('编辑'))
  book = new Promise<never>(() => {})
  emit('changeAddr', { before, after })
  await vi.waitFor(() => expect(document.querySelector('.card')?.textContent).toContain('滨河路79号'))

  button('编辑').click()
  expect(useAddressEditStore().takeEditAddress()).toEqual(after)
  const picked = vi.fn()
  listen('selectAddr', picked)
  document.querySelector<HTMLElement>('.address')!.click()
  expect(picked).toHaveBeenCalledWith(after)
})
