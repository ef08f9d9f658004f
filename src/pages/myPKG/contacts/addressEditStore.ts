import { defineStore } from 'pinia'
import { shallowRef } from 'vue'
import type { ShippingAddress } from '@/components/shippingAddresses'

/** Hands the address that is to be changed from the address book to the form. */
export const useAddressEditStore = defineStore('addressEdit', () => {
  const editAddress = shallowRef<ShippingAddress>()

  function setEditAddress(address?: ShippingAddress) {
    editAddress.value = address
  }

  /** Gives the address away, so that the next form, for a new address, doesn't find it. */
  function takeEditAddress(): ShippingAddress | undefined {
    const address = editAddress.value
    editAddress.value = undefined
    return address
  }

  return { editAddress, setEditAddress, takeEditAddress }
})
