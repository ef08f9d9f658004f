import type { MarlixScenicInfo, MxScenic } from '@/utils/globalMethods/scenic'

/** What the pages of a scenic area read of it. The vendor's data may have replaced the back end's: see `$fmtMxScenic`. */
export interface ScenicRecord extends MxScenic {
  id: string
  name: string
  /** 1 open, 0 no longer operated. */
  status: number
  /** Its merchant, for the area's own shop. */
  subMchId?: string | null
  /** An eco-tourism area. */
  ecologyFlag?: boolean | null
  /** Its picture moves on the landing page. */
  dynamicDisplay?: boolean | null
  marlixScenicInfo?: (MarlixScenicInfo & { vrUrl?: string | null }) | null
  /** The same month twice: open all year. */
  openStartMonth?: number | string | null
  openEndMonth?: number | string | null
  /** When groups and visitors are let in. Times are "HH:mm". */
  receptionTime?: { name: string; start: string; end: string; stop: string }[] | null
  /** The region, which stands before the address on maps. */
  blongPlace?: string | null
  /** The code of its city. */
  cityCode?: string
  /** The hotels that the operator recommends near it. */
  relateHotelId?: RelationIds | null
  /** HTML. */
  detail?: string | null
  /** How to get there, as plain lines. */
  way?: string | null
  /** What to know before the visit, as plain lines. */
  touristInformation?: string | null
  /** The introduction is a built block, whose id is `plexaId`. */
  plexa?: boolean | null
  plexaId?: string | null
  /** The web address of its panorama. */
  threeMapUrl?: string | null
}

/** The back end's ids of what belongs to a label. The vendor's codes stand in the records behind them. */
export type RelationIds = readonly (string | number)[]

/** A kind of things that are sold at a scenic area; one tab of its page. */
export interface MerchantLabel {
  name: string
  /** Which tab shows it, see `LabelTabs.vue`. May come as a text. */
  labelId: number | string
  relationIds?: RelationIds | null
}
