import { computed, watch } from 'vue'
import type { Ref } from 'vue'
import { useEvent } from '@/kit/events'
import { open } from '@/kit/nav'
import { onShow } from '@/kit/page'
import { useStore } from '@/store'
import { useRequest } from '@/utils/useRequest'
import { isNotedGone, toDeliveryAddress } from './deliveryAddresses'
import { fetchShippingAddresses } from './shippingAddresses'
import type { ShippingAddress } from './shippingAddresses'

/** Keeps the address that was `picked` as the address book has it, when the visitor changes or deletes it there. */
export function usePickedAddress(picked: Ref<ShippingAddress | null>): void {
  useEvent('changeAddr', ({ before, after }) => {
    if (before && `${before.id}` === `${picked.value?.id}`) picked.value = after ?? null
  })
}

/** Where an order at the vendor goes: to the visitor's default address, until one is `picked` in the address book. */
export function useShippingAddress(picked: Ref<ShippingAddress | null>, isNeeded: () => boolean) {
  const store = useStore()
  const { data: addresses, error, loading, load } = useRequest(fetchShippingAddresses)
  // One may have been added, mended or deleted meanwhile.
  const refresh = () => void (isNeeded() && store.token && load())
  watch(isNeeded, refresh, { immediate: true })
  onShow(refresh)

  useEvent('selectAddr', (address) => (picked.value = address))
  usePickedAddress(picked)
  useEvent('changeAddr', ({ before, after }) => {
    addresses.value = addresses.value?.flatMap((one) => {
      if (`${one.id}` === `${before?.id}`) return after ?? []
      return after?.isDefault === 'T' ? { ...one, isDefault: 'F' } : one
    })
    // A new one has no id yet: the vendor's list brings it. What is still on its way may be older than the change.
    refresh()
  })
  watch(addresses, (all) => {
    if (picked.value && all) picked.value = all.find(({ id }) => `${id}` === `${picked.value?.id}`) ?? null
  })

  /** Where the address book can't be read, an unfinished order may have come back with an address that was changed since. */
  const isOutdated = () => Boolean(!addresses.value && picked.value && isNotedGone(toDeliveryAddress(picked.value)))
  const address = computed(() => {
    if (isOutdated()) return undefined
    return picked.value ?? addresses.value?.filter(({ isDefault }) => isDefault === 'T').pop()
  })

  /** Nobody knows which addresses there are: `choose` asks again. */
  const hasFailed = computed(() => Boolean(error.value) && !address.value)

  function choose() {
    if (hasFailed.value) return refresh()
    void open('/pages/myPKG/contacts/main', { tab: 1, isDialog: true, activeId: address.value?.id ?? '' })
  }

  /** Why nothing can be sent yet: `none` says that the visitor has to pick an address. */
  function findFault(none: string): string | undefined {
    // Nobody knows yet whether what has been picked before is still there.
    const isChecking = loading.value && !addresses.value
    if (address.value && !isChecking) return undefined
    if (hasFailed.value) refresh()
    return loading.value ? '正在查询收货地址，请稍候' : none
  }
  return { address, hasFailed, loading, choose, findFault }
}
