import { computed } from 'vue'
import type { Ref } from 'vue'
import { fetchDeliveryAddresses, isNotedGone, isSameAddress, toDeliveryAddress } from '@/components/deliveryAddresses'
import type { DeliveryAddress } from '@/components/deliveryAddresses'
import { fetchShippingAddresses } from '@/components/shippingAddresses'
import { useEvent } from '@/kit/events'
import { open } from '@/kit/nav'
import { onShow } from '@/kit/page'
import { useRequest } from '@/utils/useRequest'

/** Where an order goes: the visitor's first address, until they pick, add or change one, which is `picked` then. */
export function useDeliveryAddress(picked: Ref<DeliveryAddress | null>, isNeeded = true) {
  /** Deleted on another phone; the operator may still offer them. */
  const gone: DeliveryAddress[] = []
  const { data: addresses, error, loading: isLoading, load, clear } = useRequest(() => fetchDeliveryAddresses(gone))

  /* ---------- one that has come back with the unfinished order ---------- */

  /** It may have been changed or deleted in the address book since. */
  const {
    loading: isChecking,
    error: unchecked,
    load: check,
  } = useRequest(async () => {
    const before = picked.value!
    const book = (await fetchShippingAddresses()).map(toDeliveryAddress)
    // Another one may have been picked meanwhile.
    if (picked.value !== before) return
    // One that was new then has no id yet.
    const now = book.find((one) => (before.id ? `${one.id}` === `${before.id}` : isSameAddress(one, before)))
    if (now) picked.value = now
    else drop(before)
  })
  /** Where the address book can't be read it stays, unless the phone itself knows better. */
  const isOutdated = computed(() =>
    Boolean((isChecking.value || unchecked.value) && picked.value && isNotedGone(picked.value)),
  )

  function drop(one: DeliveryAddress) {
    gone.push(one)
    offerAnew()
  }

  /* ---------- where it goes ---------- */

  const address = computed(() => (isOutdated.value ? undefined : (picked.value ?? addresses.value?.[0])))
  const loading = computed(() => isLoading.value || isChecking.value)
  /** Who couldn't be told their addresses may have some. */
  const hasFailed = computed(() => Boolean((error.value || isOutdated.value) && !address.value))

  const ask = () => void (isNeeded && (picked.value ? check() : load()))
  ask()
  // Who had none may come back from the form, and the first try may have met a dead spot.
  onShow(() => address.value || loading.value || ask())

  function offerAnew() {
    picked.value = null
    clear()
    ask()
  }

  useEvent('selectAddr', (shipping) => (picked.value = toDeliveryAddress(shipping)))
  useEvent('changeAddr', ({ before, after }) => {
    const isOurs = before && isSameAddress(toDeliveryAddress(before), address.value)
    if (after && (!before || isOurs)) picked.value = toDeliveryAddress(after)
    // Another one may be the first now.
    else if (isOurs || !picked.value) offerAnew()
  })

  function choose() {
    if (hasFailed.value) return ask()
    if (!address.value) return void open('/pages/myPKG/contacts/addAddr')
    const query = { tab: 1, isDialog: true, activeId: address.value.id }
    void open('/pages/myPKG/contacts/main', query)
  }

  /** Why nothing can be sent yet: `none` says that the visitor has to add an address. */
  function findFault(none: string): string | undefined {
    if (address.value?.name && !isChecking.value) return undefined
    if (hasFailed.value) ask()
    return loading.value ? '正在查询收货地址，请稍候' : none
  }

  return { address, hasFailed, loading, choose, findFault }
}
