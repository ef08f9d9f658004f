import { defineComponent, reactive, toRef } from 'vue'
import { beforeAll, expect, it, vi } from 'vitest'
import contacts from '../../../../sandbox/contacts'
import { vendor } from '../../../../sandbox/server'
import { faults } from '../../../../sandbox/server/faults'
import { answerFetch, signInAnew } from '../../../../sandbox/server/testing'
import { toDeliveryAddress } from '@/components/contacts/deliveryAddresses'
import { fetchShippingAddresses } from '@/components/contacts/shippingAddresses'
import type { ShippingAddress } from '@/components/contacts/shippingAddresses'
import { addressAt } from '@/components/contacts/testing'
import { useShippingAddress } from '@/components/contacts/useShippingAddress'
import { emit, listen } from '@/kit/events'
import { back, mountedEntries, open, relaunch, resetPages } from '@/kit/nav'
import { storageKeys } from '@/kit/storage'
import { button, startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import { useDraft } from '@/utils/forms/useDraft'
import { useDeliveryAddress } from '../order/checkout/useDeliveryAddress'
import addAddr from './addAddr.vue'
import { useAddressEditStore } from './addressEditStore'
import AddressBook from './main.vue'

const PAGE = '/pages/myPKG/contacts/main'
const FORM = '/pages/myPKG/contacts/addAddr'
const CHECKOUTS = ['/pages/shopPKG/marlix/confirm', '/pages/myPKG/order/order-pay'] as const
let delivery: ReturnType<typeof useShippingAddress> | ReturnType<typeof useDeliveryAddress>
let picked: ShippingAddress | null
const checkouts = {
  [CHECKOUTS[0]]: defineComponent(() => {
    const form = reactive({ address: picked })
    useDraft('vendorOrder', form)
    delivery = useShippingAddress(toRef(form, 'address'), () => true)
    return () => ''
  }),
  [CHECKOUTS[1]]: defineComponent(() => {
    const form = reactive({ address: picked && toDeliveryAddress(picked) })
    useDraft('shopOrder', form)
    delivery = useDeliveryAddress(toRef(form, 'address'))
    return () => ''
  }),
}
beforeAll(() => startPages({ [PAGE]: AddressBook, [FORM]: addAddr, ...checkouts }))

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

it.each(CHECKOUTS)('hands a picked address to %s if that is set up again only afterwards', async (url) => {
  localStorage.clear()
  answerFetch(...contacts)
  await signInAnew()
  await relaunch('/pages/home/main')
  picked = null
  await open(url)
  await open(PAGE, { tab: 1, isDialog: true })
  resetPages(mountedEntries.value.map(({ key }) => key))
  await vi.waitFor(() => expect(document.querySelectorAll('button.address')).toHaveLength(2))
  document.querySelectorAll<HTMLElement>('button.address')[1]!.click()
  await vi.waitFor(() => expect(delivery.findFault('')).toBeUndefined())
  expect(delivery.address.value?.address).toBe('望平街道滨河路77号')
  // The phone may end the app again: the unfinished order keeps the address.
  expect(storageKeys('draft/')).toHaveLength(1)
})

it.each([
  [CHECKOUTS[0], true],
  [CHECKOUTS[0], false],
  [CHECKOUTS[1], true],
  [CHECKOUTS[1], false],
])('sends no order of %s while it’s unknown whether its address was corrected (picked: %s)', async (url, isPicked) => {
  localStorage.clear()
  layer.toast.value = undefined
  answerFetch(...contacts)
  await signInAnew()
  await relaunch('/pages/home/main')
  const [home] = await fetchShippingAddresses()
  picked = isPicked ? home! : null
  await open(url)
  await vi.waitFor(() => expect(delivery.findFault('')).toBeUndefined())

  useAddressEditStore().setEditAddress(home)
  await open(FORM, { id: home!.id })
  const street = document.querySelector<HTMLTextAreaElement>('[autocomplete="street-address"]')!
  street.value = '子尹路1号'
  street.dispatchEvent(new Event('input'))
  const path = '/api/member/shippingAddress'
  faults.value.push({ path, kind: 'lost' }, { path, kind: 'failed', times: 3 })
  button('保存').click()
  await vi.waitFor(() => expect(layer.toast.value?.message).toBe('网络不给力，请稍后再试'))
  await back()
  expect(delivery.findFault('')).toBe('正在查询收货地址，请稍候')
  await vi.waitFor(() => expect(delivery.findFault('')).toBeUndefined())
  expect(delivery.address.value?.address).toBe('子尹路1号')
})
