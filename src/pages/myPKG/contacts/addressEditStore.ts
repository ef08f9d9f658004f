import { defineStore } from 'pinia'
import { shallowRef } from 'vue'
import type { ShippingAddress } from '@/components/contacts/shippingAddresses'

/** Passes an address from the address book to the form that edits it. */
export const useAddressEditStore = defineStore('addressEdit', () => {
  const editAddress = shallowRef<ShippingAddress>()

  function setEditAddress(address?: ShippingAddress) {
    editAddress.value = address
  }

  /** Returns the address and clears it, so that a form for a new address doesn't get it. */
  function takeEditAddress(): ShippingAddress | undefined {
    const address = editAddress.value
    editAddress.value = undefined
    return address
  }

  return { editAddress, setEditAddress, takeEditAddress }
})
