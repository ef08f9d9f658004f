import type { PlatformOrder } from '@/components/shop/orders'
import { orderStates, productKinds, roomType } from '@/components/shop/orderDictionary'
import type { Product } from '@/components/shop/products'
import { visitors } from '../server'
import { day, daysAhead, merchantId, moment, stores } from '../world'
import { productOf, type Purchase } from './products'

/** An order of the operator's shop, with further fields that only the sandbox needs. */
export interface ShopOrder extends PlatformOrder {
  /** The visitor whose order it is. */
  owner: string
  purchase: Purchase
  /** The coupon that the checkout has used. */
  couponId?: string
  /** When the carrier took the parcel. */
  sentAt?: string
  /** When the store agreed to a refund, and when the money was back. */
  agreedAt?: string
  refundedAt?: string
}

const dateOf = (time?: string | null) => time?.slice(0, 10) || undefined

function validityOf({ validityType, validityBeginTime, validityEndTime, validityDays }: Product, useDate: string) {
  const [from, to] =
    validityType === 0
      ? [dateOf(validityBeginTime), dateOf(validityEndTime)]
      : [useDate, day(daysAhead(useDate) + (validityType === 1 ? (validityDays ?? 1) - 1 : 0))]
  return { validityStartTime: from, validityEndTime: to }
}

/** The fields that an order copies from its product. */
function facts(product: Product, { useStartTime, skuId }: Purchase, orderedOn: string) {
  const { businessTypeId, roomInfo, returnDays, packageContent } = product
  const useDate = dateOf(useStartTime) ?? orderedOn
  const isForDay = businessTypeId === productKinds.TICKET || businessTypeId === productKinds.HOTEL
  return {
    productCoverUrl:
      product.skuList.find((sku) => sku.skuId === skuId)?.specImage || product.productCoverUrl || undefined,
    returnableEndTime: isForDay ? useDate : day(daysAhead(orderedOn) + (returnDays || 7) - 1),
    costDescription: packageContent,
    ...(roomInfo && {
      hotelRoomType: roomType[roomInfo.houseType ?? ''],
      hotelLabel: [roomInfo.inBreakfast && '含早餐', roomInfo.inWifi && 'WIFI'].filter(Boolean).join(' | '),
    }),
    ...((businessTypeId === productKinds.VOUCHER || businessTypeId === productKinds.TOUR) &&
      validityOf(product, useDate)),
  }
}

export interface Ordered {
  owner: string
  parentId: string
  /** The order's number in the checkout, from 1. */
  number?: number
  purchase: Purchase
  amount: number
  discount?: number
  orderTime?: string
}

/** Creates an unpaid order. */
export function newOrder({ owner, parentId, number = 1, purchase, amount, discount = 0, ...rest }: Ordered): ShopOrder {
  const { orderTime = moment() } = rest
  const product = productOf(purchase.productId)
  const { businessTypeId, saleMerchantId, saleSubMchId } = product
  const { useStartTime, useEndTime, quantity, productId } = purchase
  const store = stores.find(({ subMchId }) => subMchId === saleSubMchId)
  const sku = product.skuList.find(({ skuId }) => skuId === purchase.skuId)
  const nights = daysAhead(dateOf(useEndTime) ?? day()) - daysAhead(dateOf(useStartTime) ?? day())
  const { name, phone } = buyerOf(owner)
  return {
    owner,
    purchase,
    parentId,
    productId,
    quantity,
    businessTypeId,
    orderTime,
    orderId: `${parentId}${number}`,
    orderParent: { id: parentId, payParentNo: `ZF${parentId.slice(1)}` },
    status: orderStates.UNPAID,
    createType: product.appointType ? 1 : 0,
    productName: product.name,
    skuName: sku?.skuName,
    specType: product.specType,
    hotelSpecification: businessTypeId === productKinds.HOTEL ? nights : null,
    orderProductAttribute: facts(product, purchase, orderTime.slice(0, 10)),
    currentPrice: amount,
    discountPrice: discount,
    paidPrice: amount - discount,
    callPayPrice: amount - discount,
    ...(businessTypeId !== productKinds.GOODS && {
      useStartTime: dateOf(useStartTime),
      useEndTime: dateOf(useEndTime),
    }),
    saleMerchantId,
    saleMerchantName: saleMerchantId === merchantId ? '霁川文旅' : store?.name,
    belongSubMerchantName: store?.name,
    saleSubMerchantId: store?.subMchId,
    saleSubMerchantName: store?.name,
    returnSet: product.returnSet,
    realName: Boolean(product.visitorSetting?.needRealName),
    purchaserName: name,
    purchaserPhone: phone,
    ticketCode: [],
    orderPersonList: [],
  }
}

function buyerOf(owner: string) {
  const { member, nick = '', phone = '' } = visitors.value.find(({ id }) => id === owner) ?? {}
  return { name: member?.name ?? nick, phone }
}

/** Adds the codes by which the order is redeemed: one for each piece. */
export function issueCodes(order: ShopOrder): void {
  const digits = order.orderId.replace(/\D/g, '')
  order.ticketCode = Array.from({ length: order.quantity }, (_, index) => ({
    code: `${digits}${101 + index}`,
    codeType: 1,
    status: 0,
    assistCode: order.businessTypeId === productKinds.TICKET ? null : `${digits.slice(-5)}${index + 1}`,
  }))
}
