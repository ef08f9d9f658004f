import type { ListedGoods } from '@/components/goods/listedGoods'
import type { MxScenic } from '@/utils/globalMethods/scenic'

/** The records that the cards show. The AI chat sends them too, with its replies, so any field may be missing. */

export interface RecommendedScenic extends MxScenic {
  id: string
}

/** A hotel of the operator's own list. */
export interface ListedHotel {
  hotelId: string
  hotelName?: string
  coverPath?: string | null
  distance?: number | null
  address?: string
  /** In yuan, to be shown as it is. */
  perCapitaPrice?: number | string | null
}

/** A hotel that the chat recommends; it is booked through the vendor. */
export interface ChatHotel {
  hotelId: string
  code?: string
  hotelGroupCode?: string
  /** 3: one of the platform's own. */
  dataSource?: number | string
  hotelName?: string
  hotelPicUrl?: string | null
  hotelStar?: number | string | null
  distance?: number | null
  areaName?: string
  address?: string
  /** In fen. */
  price?: number | string | null
}

export interface RecommendedRestaurant {
  storeId: string
  storeName?: string
  coverPath?: string | null
  detailPath?: string[] | null
  businessStartTime?: string | null
  businessEndTime?: string | null
  distance?: number | null
  address?: string | null
  /** In yuan, to be shown as it is. */
  perCapitaPrice?: number | string | null
}

export interface RecommendedActivity {
  id: string
  activityName?: string
  avatar?: string | null
  /** 0 to come, 1 under way, 2 over. */
  status?: number | string
  startTime?: string | null
  endTime?: string | null
  address?: string
  /** The organiser. */
  sponsor?: string | null
}

/** A product of the platform's shop. Money in fen. */
export interface RecommendedProduct {
  id: string
  saleMerchantId?: string
  businessTypeId?: number | string
  name?: string
  productCoverUrl?: string | null
  labels?: { name: string }[] | null
  currentPrice?: number | string
  /** 2: it has several specifications, and this is the cheapest. */
  specType?: number | string
  openOriginalCost?: number | string
  originalCost?: number | string | null
}

export interface RecommendedGoods extends ListedGoods {
  /** Names joined by ",". */
  goodsCity?: string | null
}

export interface RecommendedCulture {
  id: string
  name?: string
  cover?: string | null
}
