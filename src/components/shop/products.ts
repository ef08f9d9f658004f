import { settings } from '@/settings'
import { isReduced } from '@/utils/filters'
import { $http } from '@/utils/requests/http'
import { listOf, textOf } from '@/utils/requests/oddAnswers'
import type { productKinds } from './orderDictionary'

/**
 * The products of the operator's own shop, for its pages, its cart and its checkout. Money in fen; times as "YYYY-MM-DD
 * HH:mm:ss". Fields that a kind of product doesn't have are missing or null.
 */

export type BusinessType = (typeof productKinds)[keyof typeof productKinds]

/** A flag of the back end. */
export type Flag = 0 | 1

/** A product as lists send it, with all that a card or a link needs. */
export interface ListedProduct {
  id: string
  name: string
  /** Some lists send it as a number: compare it as a string. */
  businessTypeId: BusinessType | number
  /** A subdivision, such as "03" for tour buses. */
  category?: string | number | null
  saleMerchantId: string
  /** The store that sells it. */
  saleSubMchId?: string | null
  saleSubMchName?: string | null
  productCoverUrl?: string | null
  labels?: { name: string }[] | null
  currentPrice: number
  /** Read it with `formerPrice`. */
  originalCost?: number | null
  openOriginalCost?: Flag | null
  purchasedNumber?: number | null
  /** 2: it has several specifications, each with its own price. */
  specType?: number | null
  /** What a visitor earns if their link brings a sale. */
  shareAmount?: number | null
  /** Like `shareAmount`, for study tours and in yuan. */
  reapProfit?: number | string | null
}

/** Whether a product comes in several specifications. Some lists send `specType` as a string. */
export const hasSpecs = ({ specType }: { specType?: number | string | null }): boolean => Number(specType) === 2

/** Whether a product or its order can be refunded, perhaps only after an approval. */
export const isReturnable = ({ returnSet }: { returnSet?: number | string | null }): boolean =>
  [1, 2].includes(Number(returnSet))

type PriceField = 'currentPrice' | 'originalCost' | 'openOriginalCost'

/**
 * The former price in fen, or `undefined` if it isn't to be shown. The flag may also be a string. `price` is the one
 * beside it, such as that of a specification.
 */
export const formerPrice = (
  { openOriginalCost, originalCost, currentPrice }: { [K in PriceField]?: number | string | null },
  price = currentPrice,
): number | undefined =>
  Number(openOriginalCost) === 1 && isReduced(price, originalCost) ? Number(originalCost) : undefined

/** A specification of a product, which is what is actually bought. */
export interface Sku {
  skuId: string
  /** The ids of its values, one for each entry of the product's `specList`, joined by "|". */
  specIds: string
  /** The names of these values, joined by "/". */
  skuName: string
  /** 1: the stock is counted. */
  repertoryType?: number | null
  surplusNum?: number | null
  currentPrice: number
  originalCost?: number | null
  openOriginalCost?: Flag | null
  purchasedNumber?: number | null
  specImage?: string | null
  pointCost?: number | null
}

/** A property that can be chosen, such as the weight. */
export interface Specification {
  name: string
  values: { id: string; value: string }[]
}

/** The limits on buying a product: the visitors allowed, including companions, and how often. */
export interface PurchaseRule {
  /** 1: requires name and identity number. */
  needRealName?: Flag | null
  /** 1: women only; 2: men only. */
  limitSex?: number | null
  /** Set if the ages are limited. */
  ageCalculationType?: number | null
  limitAgeRanges?: { min: number; max: number }[] | null
  limitAreaCodes?: { areaName: string }[] | null
  limitCardDays?: number | null
  limitCardNum?: number | null
  limitTripMaxNum?: number | null
}

/** The features of a hotel room; 1 is yes. */
export interface RoomInfo {
  /** The key of `roomType`. */
  houseType?: number | null
  roomArea?: number | null
  personNum?: number | null
  floor?: string | null
  /** 0 none, 1 free, 2 charged. */
  toiletry?: number | null
  inBreakfast?: Flag | null
  inWifi?: Flag | null
  bathroom?: Flag | null
  hairDrier?: Flag | null
  bathrobe?: Flag | null
  bathtub?: Flag | null
  inWindow?: Flag | null
  inTv?: Flag | null
  kettle?: Flag | null
  coffeePot?: Flag | null
  washingMachine?: Flag | null
  inAir?: Flag | null
  inBalcony?: Flag | null
  canExtraBed?: Flag | null
}

/** The facilities of a hotel, each a list of names joined by ",". */
export interface HotelFacilities {
  parkingName?: string | null
  informationName?: string | null
  trafficName?: string | null
  receptionName?: string | null
  restaurantName?: string | null
  entertainment?: string | null
  businessName?: string | null
  otherName?: string | null
}

/** All data of a product. `fetchProduct` makes sure that the lists exist. */
export interface Product extends ListedProduct {
  businessTypeId: BusinessType
  /** The store to which the product belongs. */
  subMchId?: string | null
  subMchName?: string | null
  /** 0: no longer for sale. */
  status?: number | null
  /** 1: sold for another merchant, whose data about it are in `procureVo`. */
  authed?: Flag | null
  procureVo?: { status?: number | null; authStatus?: number | null; customerMchName?: string | null } | null
  coverUrl?: string | null
  pictureUrl: string[]
  labels: { name: string }[]
  specList: Specification[]
  skuList: Sku[]
  /** The specification chosen at first. */
  defaultCheckedSku?: Sku | null
  /** The remaining stock; "-1" is no limit. */
  surplusNum?: string | number | null
  /** 1 and 3: `productTotal` is the whole stock, including what has been sold. */
  repertoryType?: number | null
  productTotal?: number | null
  /** 0 free, 1 and 2 paid on delivery (ordinary, express). */
  freeShipping?: number | null
  canUseBalance?: Flag | null

  /** "2999-01-01 00:00:00" means no end. */
  saltBeginTime?: string | null
  saltEndTime?: string | null
  /** 1: the end of the sale is announced. */
  existEndTime?: Flag | null
  /** The hours of the day at which tickets are sold, "HH:mm" or longer. */
  payBeginTime?: string | null
  payEndTime?: string | null
  /** The latest time at which a ticket for the same day can be bought. */
  latestPayTime?: string | null
  aheadDays?: number | null

  /** Pieces in one order; 0 is no limit. */
  purchaseQuantiyAtLeast?: number | null
  purchaseQuantiyAtMost?: number | null
  /** For everything but tickets: 1 limits a visitor's orders, 2 the pieces in an order. */
  limitType?: number | null
  limitIdDays?: number | null
  limitIdNum?: number | null
  idMaxNumber?: number | null
  purchaserSetting?: PurchaseRule | null
  visitorSetting?: PurchaseRule | null
  /** 1: only visitors from some areas may buy. */
  areaSwitch?: Flag | null
  areaCodes?: { areaName: string }[] | null

  /** 0 can't be refunded, 1 can, 2 can after an approval. */
  returnSet?: number | null
  returnDays?: number | null
  /** What happens to an unused ticket `autoCheckDays` after it has expired: 0 refunded, 1 counted as used. */
  expireSetting?: number | null
  autoCheckDays?: number | null

  /** 1: a voucher or study tour is bought for a certain day. */
  needUseDate?: Flag | null
  /** 1: a ticket is bought for a time slot. */
  appointType?: number | null
  /** 1: each day has its own price and stock. */
  calendarStockFirst?: Flag | null
  /**
   * 0 from `validityBeginTime` to `validityEndTime`, 1 for `validityDays` from the day of use, otherwise on that day.
   */
  validityType?: number | null
  validityBeginTime?: string | null
  validityEndTime?: string | null
  validityDays?: number | null

  /** HTML. */
  pictureTextInfo?: string | null
  packageContent?: string | null
  useRule?: string | null
  trafficInfo?: string | null
  preferlInfo?: string | null
  /** The place, audience and dates of a study tour. */
  address?: string | null
  applicablePeople?: string | null
  startTime?: string | null
  endTime?: string | null
  roomInfo?: RoomInfo | null
  facilities?: HotelFacilities | null
}

/** A day on which a product can be used, "YYYY-MM-DD", and what it costs then. */
export interface UsableDate {
  canUseDate: string
  currentPrice: number
}

/** A time slot of a day for which tickets are sold. Times as "HH:mm" or longer. */
export interface TimeSlot {
  sessionId: string
  beginTime: string
  endTime: string
  surplusNum: number
}

const withTexts = (sku: Sku): Sku => ({ ...sku, skuId: textOf(sku.skuId), specIds: textOf(sku.specIds) })

/** Rejects if there is no such product. */
export async function fetchProduct(id: string, mchId?: string | null): Promise<Product> {
  const product = await $http.load<Product>(`${settings.TQV_API}/product/base/detailProduct`, { id, mchId })
  return {
    ...product,
    businessTypeId: `${product.businessTypeId}` as BusinessType,
    pictureUrl: listOf(product.pictureUrl),
    labels: listOf(product.labels),
    // Ids may come as numbers, but links and the joined `specIds` have them as strings.
    specList: listOf(product.specList).map(({ name, values }) => ({
      name,
      values: listOf(values).map(({ id, value }) => ({ id: textOf(id), value })),
    })),
    skuList: listOf(product.skuList).map(withTexts),
    defaultCheckedSku: product.defaultCheckedSku && withTexts(product.defaultCheckedSku),
  }
}
