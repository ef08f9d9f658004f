import type { VendorOrderType } from '@/utils/marlix/vendorOrder'

/** The kinds of orders among which a member can choose. All but tour guides are the vendor's. */
export type OrderChannel = VendorOrderType | 'guide'

export const orderChannels: Record<OrderChannel, string> = {
  room: '客房',
  ticket: '门票',
  shop: '商城',
  pack: '组合商品',
  guide: '导游',
}

/** The tabs on the page with the orders of tour guides. */
export const channelsBesideGuides: Partial<typeof orderChannels> = {
  room: '客房',
  ticket: '门票',
  shop: '餐饮',
  guide: '导游',
}

export const isVendorChannel = (code: string): code is VendorOrderType =>
  code !== 'guide' && Object.keys(orderChannels).includes(code)
