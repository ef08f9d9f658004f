import { computed, ref } from 'vue'
import type { Ref } from 'vue'
import { fetchDeliveryAddresses, isSameAddress, toDeliveryAddress } from '@/components/deliveryAddresses'
import type { DeliveryAddress } from '@/components/deliveryAddresses'
import { fetchShippingAddresses } from '@/components/shippingAddresses'
import { useEvent } from '@/kit/events'
import { open } from '@/kit/nav'
import { onShow } from '@/kit/page'
import { useRequest } from '@/utils/useRequest'

/** Where an order goes: the visitor's first address, until they pick, add or change one, which is `picked` then. */
export function useDeliveryAddress(picked: Ref<DeliveryAddress | null>, isNeeded = true) {
  const { data: addresses, error, loading, load } = useRequest(fetchDeliveryAddresses)
  /** Not in the address book any more; the operator may still offer them. */
  const gone = ref<DeliveryAddress[]>([])
  const address = computed(
    () => picked.value ?? addresses.value?.find((one) => !gone.value.some((other) => isSameAddress(one, other))),
  )

  if (isNeeded) void load()
  // Who had none may come back from the form, and the first try may have met a dead spot.
  onShow(() => isNeeded && !address.value && !loading.value && load())

  useEvent('selectAddr', (shipping) => (picked.value = toDeliveryAddress(shipping)))
  useEvent('changeAddr', ({ before, after }) => {
    const isNew = !before
    const isOurs = before && isSameAddress(toDeliveryAddress(before), address.value)
    if (after && (isNew || isOurs)) picked.value = toDeliveryAddress(after)
    else if (isOurs) drop(toDeliveryAddress(before))
  })

  function drop(one: DeliveryAddress) {
    picked.value = null
    gone.value.push(one)
  }

  /* ---------- one that has come back with the unfinished order ---------- */

  /** It may have been changed or deleted in the address book since. Where that can't be read it stays. */
  const { loading: isChecking, load: check } = useRequest(async () => {
    const before = picked.value!
    const book = (await fetchShippingAddresses()).map(toDeliveryAddress)
    // Another one may have been picked meanwhile.
    if (picked.value !== before) return
    // One that was new then has no id yet.
    const now = book.find((one) => (before.id ? `${one.id}` === `${before.id}` : isSameAddress(one, before)))
    if (now) picked.value = now
    else drop(before)
  })
  if (isNeeded && picked.value) void check()

  /** Who couldn't be told their addresses may have some. */
  const hasFailed = computed(() => Boolean(error.value && !address.value))

  function choose() {
    if (hasFailed.value) return void load()
    if (!address.value) return void open('/pages/myPKG/contacts/addAddr')
    const query = { tab: 1, isDialog: true, activeId: address.value.id }
    void open('/pages/myPKG/contacts/main', query)
  }

  /** Why nothing can be sent yet: `none` says that the visitor has to add an address. */
  function findFault(none: string): string | undefined {
    if (address.value?.name && !isChecking.value) return undefined
    if (hasFailed.value) void load()
    return loading.value || isChecking.value ? '正在查询收货地址，请稍候' : none
  }

  return { address, hasFailed, loading, choose, findFault }
}
