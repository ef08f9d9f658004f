import type { DeliveryAddress } from '@/components/deliveryAddresses'
import type { PlatformCoupon } from '@/components/platformCoupons'
import type { CartLine } from '@/components/shop/cart'
import type { BusinessType } from '@/components/shop/products'
import type { Traveller } from '@/components/travellers'

/** What the checkouts of the operator's shop send. Money in fen; times as "YYYY-MM-DD 00:00:00". */

/** Who buys, with which coupon, and whose link led there. */
interface Buyer {
  purchaserOpenId: string
  purchaserName: string
  purchaserPhone: string
  /** Nothing, or an empty text, without a coupon. */
  couponId: string | null
  couponType?: PlatformCoupon['couponType']
  shareOpenId: string
  shareId: string
}

/** The order for one product. */
export interface ProductOrder extends Buyer {
  productId: string
  saleMerchantId: string
  skuId: string | null
  quantity: number
  businessTypeId: BusinessType | ''
  subAppId: null
  purchaserCardNo: string
  useStartTime: string
  useEndTime: string
  orderPersonList: (Traveller & { personId: Traveller['contactId']; cardNo?: string | null })[]
  remark: string
  periodId: string
  periodStartTime: string
  periodEndTime: string
  receiptInfo: Pick<DeliveryAddress, 'areaName' | 'areaCode' | 'address'>
  /** Where the buyer comes from. */
  fromArea: string
  fromAreaName: string
}

/** A line of the cart, with its part of the prices as the back end has reckoned them. */
export interface PricedLine extends CartLine {
  remark?: string
  totalSharePrice?: number
  totalRealPrice?: number
}

/** The order for what was chosen in the cart. */
export interface CartOrder extends Buyer {
  receiptInfo: Omit<DeliveryAddress, 'id'> & { id?: DeliveryAddress['id'] }
  cartList: (PricedLine & { saleMerchantId: string })[]
}

/** What the back end makes of the cart's prices. */
export interface CartPrices {
  /** Before the discount. */
  totalPrice?: number | null
  totalRealPrice?: number | null
  productItemList?: { productId: string; skuId?: string | null; totalSharePrice: number; totalRealPrice: number }[]
}
