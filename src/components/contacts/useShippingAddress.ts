import { computed, onMounted, watch } from 'vue'
import type { Ref } from 'vue'
import { useEvent } from '@/kit/events'
import { open } from '@/kit/nav'
import { onShow, usePage } from '@/kit/page'
import { useStore } from '@/store'
import { useRequest } from '@/utils/requests/useRequest'
import { isNotedGone, isSameAddress, toDeliveryAddress } from './deliveryAddresses'
import { fetchShippingAddresses } from './shippingAddresses'
import type { ShippingAddress } from './shippingAddresses'

/**
 * Loads the visitor's addresses. Changes made in the address book apply at once: until the list has reloaded, neither an
 * order nor a form may get an address as it was before.
 */
export function useAddressBook() {
  const book = useRequest(fetchShippingAddresses)
  useEvent('changeAddr', ({ before, after }) => {
    book.data.value = book.data.value?.flatMap((one) => {
      if (`${one.id}` === `${before?.id}`) return after ?? []
      return after?.isDefault === 'T' ? { ...one, isDefault: 'F' } : one
    })
    // A new address has no id yet: reload the vendor's list, which has it. A pending response may be older than the
    // change.
    void book.load()
  })
  useEvent('unclearAddr', () => {
    book.clear()
    void book.load()
  })
  return book
}

/**
 * Calls `onPick` with the address that the visitor picks in the address book, also if they have picked it before this
 * page was set up: after a reload of the address book, the pages below are only set up when it closes. `onPick` then
 * runs once the page is mounted, as `useDraft` takes earlier values for the form's initial ones and doesn't keep them.
 */
export function onAddressPicked(onPick: (address: ShippingAddress) => void): void {
  const page = usePage()
  function take(address: ShippingAddress) {
    delete page.pickedAddress
    onPick(address)
  }
  onMounted(() => page.pickedAddress && take(page.pickedAddress))
  useEvent('selectAddr', take)
}

const isDefault = (address: ShippingAddress) => address.isDefault === 'T'

/** Keeps the `picked` address up to date when the visitor changes or deletes it in the address book. */
export function usePickedAddress(picked: Ref<ShippingAddress | null>): void {
  useEvent('changeAddr', ({ before, after }) => {
    if (before && `${before.id}` === `${picked.value?.id}`) picked.value = after ?? null
  })
}

/**
 * The address for an order at the vendor: the visitor's default address, until one is `picked` in the address book.
 * The last one that the visitor adds while the order is open counts as picked if it is the default, or if there is none.
 */
export function useShippingAddress(picked: Ref<ShippingAddress | null>, isNeeded: () => boolean) {
  const store = useStore()
  const { data: addresses, error, loading, load } = useAddressBook()
  // An address may have been added, changed or deleted since.
  const refresh = () => void (isNeeded() && store.token && load())
  watch(isNeeded, refresh, { immediate: true })
  onShow(refresh)

  /** The address that the visitor has just added. It has no id until the list has reloaded. */
  let added: ShippingAddress | undefined
  onAddressPicked((address) => {
    added = undefined
    picked.value = address
  })
  usePickedAddress(picked)
  useEvent('changeAddr', ({ before, after }) => {
    if (before) return
    added = after
    // Until the list has reloaded, the order must not go to the address that was picked before.
    if (isNeeded() && addresses.value && !addresses.value.some(isDefault)) picked.value = null
  })
  watch(addresses, (all) => {
    if (!all) return
    if (picked.value) picked.value = all.find(({ id }) => `${id}` === `${picked.value?.id}`) ?? null
    const wanted = added && toDeliveryAddress(added)
    const found = wanted && all.find((one) => isSameAddress(toDeliveryAddress(one), wanted))
    if (!found) return
    added = undefined
    if (isNeeded() && !all.some((one) => one !== found && isDefault(one))) picked.value = found
  })

  /** If the address book can't be loaded, a restored order may have an address that was changed since. */
  const isOutdated = () => Boolean(!addresses.value && picked.value && isNotedGone(toDeliveryAddress(picked.value)))
  const address = computed(() => {
    if (isOutdated()) return undefined
    return picked.value ?? addresses.value?.filter(isDefault).pop()
  })

  /** The address book couldn't be loaded: `choose` retries. */
  const hasFailed = computed(() => Boolean(error.value) && !address.value)

  function choose() {
    if (hasFailed.value) return refresh()
    void open('/pages/myPKG/contacts/main', { tab: 1, isDialog: true, activeId: address.value?.id ?? '' })
  }

  /** Why the order can't be sent yet. `none` is the message if the visitor has to pick an address. */
  function findFault(none: string): string | undefined {
    // It isn't known yet whether the address picked before still exists.
    const isChecking = loading.value && !addresses.value
    if (address.value && !isChecking) return undefined
    if (hasFailed.value) refresh()
    return loading.value ? '正在查询收货地址，请稍候' : none
  }
  return { address, hasFailed, loading, choose, findFault }
}
