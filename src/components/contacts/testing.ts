import type { ShippingAddress } from './shippingAddresses'

/** An address of the visitor's address book, for tests. */
export const addressAt = (
  id: ShippingAddress['id'],
  address: string,
  facts: Partial<ShippingAddress> = {},
): ShippingAddress => ({
  id,
  receiver: '林疏桐',
  mobile: '13800001001',
  province: '贵州省',
  city: '贵阳市',
  area: '观山湖区',
  address,
  isDefault: 'F',
  ...facts,
})
