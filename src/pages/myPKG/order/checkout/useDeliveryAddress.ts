import { computed } from 'vue'
import type { Ref } from 'vue'
import {
  fetchDeliveryAddresses,
  isNotedGone,
  isSameAddress,
  toDeliveryAddress,
} from '@/components/contacts/deliveryAddresses'
import type { DeliveryAddress } from '@/components/contacts/deliveryAddresses'
import { fetchShippingAddresses } from '@/components/contacts/shippingAddresses'
import { onAddressPicked } from '@/components/contacts/useShippingAddress'
import { useEvent } from '@/kit/events'
import { open } from '@/kit/nav'
import { onShow } from '@/kit/page'
import { useRequest } from '@/utils/requests/useRequest'

/** Whether `one` of the address book is the picked address, which has no id if it had only just been added. */
const isPicked = (one: DeliveryAddress, picked: DeliveryAddress) =>
  picked.id ? `${one.id}` === `${picked.id}` : isSameAddress(one, picked)

/** The address that an order is sent to: the first one, until the visitor picks, adds or changes one (`picked`). */
export function useDeliveryAddress(picked: Ref<DeliveryAddress | null>, isNeeded = true) {
  /** Addresses that were deleted on another phone. The operator may still return them. */
  const gone: DeliveryAddress[] = []
  const book = useRequest(() => fetchDeliveryAddresses(gone))
  const { data: addresses, error, loading: isLoading, load, clear } = book

  /* ---------- an address restored with an unfinished order ---------- */

  /** Checks whether the address has been changed or deleted in the address book since. */
  const {
    loading: isChecking,
    error: unchecked,
    load: check,
  } = useRequest(
    async () => {
      const before = picked.value!
      const book = (await fetchShippingAddresses()).map(toDeliveryAddress)
      // The visitor may have picked another address in the meantime.
      if (picked.value !== before) return
      const now = book.find((one) => isPicked(one, before))
      if (now) picked.value = now
      else drop(before)
    },
    // The visitor couldn't order during the retries.
    { mayRetry: () => false },
  )
  /**
   * Whether the phone has noted that the address was changed or deleted, but couldn't read the address book yet.
   * Without such a note, the address is kept if the address book can't be read.
   */
  const isOutdated = computed(() =>
    Boolean((isChecking.value || unchecked.value) && picked.value && isNotedGone(picked.value)),
  )

  function drop(one: DeliveryAddress) {
    gone.push(one)
    resetAddress()
  }

  /* ---------- the current address ---------- */

  const address = computed(() => (isOutdated.value ? undefined : (picked.value ?? addresses.value?.[0])))
  const loading = computed(() => isLoading.value || isChecking.value)
  /** The addresses couldn't be loaded, so the visitor may have some. */
  const hasFailed = computed(() => Boolean((error.value || isOutdated.value) && !address.value))

  onAddressPicked((shipping) => (picked.value = toDeliveryAddress(shipping)))
  const ask = () => void (isNeeded && (picked.value ? check() : load()))
  ask()
  // The visitor may have added their first address, or the first request may have failed on a bad connection.
  onShow(() => address.value || loading.value || ask())

  function resetAddress() {
    picked.value = null
    clear()
    ask()
  }

  useEvent('changeAddr', ({ before, after }) => {
    const earlier = before && toDeliveryAddress(before)
    const isCurrent =
      earlier && (picked.value ? isPicked(earlier, picked.value) : isSameAddress(earlier, address.value))
    if (after && (!before || isCurrent)) picked.value = toDeliveryAddress(after)
    // Another address may be the first one now.
    else if (isCurrent || !picked.value) resetAddress()
  })
  useEvent('unclearAddr', () => {
    clear()
    ask()
  })

  function choose() {
    if (hasFailed.value) return ask()
    // While the addresses are loading, the visitor may have some: the address book shows them.
    if (!address.value && !loading.value) return void open('/pages/myPKG/contacts/addAddr')
    const query = { tab: 1, isDialog: true, activeId: address.value?.id }
    void open('/pages/myPKG/contacts/main', query)
  }

  /** Returns why nothing can be ordered yet. `none` is the message if the visitor has to add an address. */
  function findFault(none: string): string | undefined {
    if (address.value?.name && !isChecking.value) return undefined
    if (hasFailed.value) ask()
    return loading.value ? '正在查询收货地址，请稍候' : none
  }

  return { address, hasFailed, loading, choose, findFault }
}
