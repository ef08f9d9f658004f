import { computed, watch } from 'vue'
import type { Ref } from 'vue'
import { useEvent } from '@/kit/events'
import { open } from '@/kit/nav'
import { onShow } from '@/kit/page'
import { useStore } from '@/store'
import { useRequest } from '@/utils/useRequest'
import { fetchShippingAddresses } from './shippingAddresses'
import type { ShippingAddress } from './shippingAddresses'

/** Where an order at the vendor goes: to the visitor's default address, until one is `picked` in the address book. */
export function useShippingAddress(picked: Ref<ShippingAddress | null>, isNeeded: () => boolean) {
  const store = useStore()
  const { data: addresses, error, loading, load } = useRequest(fetchShippingAddresses)
  // One may have been added, mended or deleted meanwhile.
  const refresh = () => void (isNeeded() && store.token && load())
  watch(isNeeded, refresh, { immediate: true })
  onShow(refresh)

  useEvent('selectAddr', (address) => (picked.value = address))
  watch(addresses, (all) => {
    if (picked.value && all) picked.value = all.find(({ id }) => `${id}` === `${picked.value?.id}`) ?? null
  })
  const address = computed(() => picked.value ?? addresses.value?.filter(({ isDefault }) => isDefault === 'T').pop())

  /** Nobody knows which addresses there are: `choose` asks again. */
  const hasFailed = computed(() => Boolean(error.value) && !address.value)

  function choose() {
    if (hasFailed.value) return refresh()
    void open('/pages/myPKG/contacts/main', { tab: 1, isDialog: true, activeId: address.value?.id ?? '' })
  }
  return { address, hasFailed, loading, choose }
}
