import type { MarlixScenicInfo, MxScenic } from '@/utils/globalMethods/scenic'

/** A scenic area as its pages show it. The vendor's data may have replaced the back end's: see `$fmtMxScenic`. */
export interface ScenicRecord extends MxScenic {
  id: string
  name: string
  /** 1 open, 0 no longer operated. */
  status: number
  /** The merchant of the area's own shop. */
  subMchId?: string | null
  /** An eco-tourism area. */
  ecologyFlag?: boolean | null
  /** Whether the picture moves on the landing page. */
  dynamicDisplay?: boolean | null
  marlixScenicInfo?: (MarlixScenicInfo & { vrUrl?: string | null }) | null
  /** If both months are the same, the area is open all year. */
  openStartMonth?: number | string | null
  openEndMonth?: number | string | null
  /** When groups and visitors are let in. Times are "HH:mm". */
  receptionTime?: { name: string; start: string; end: string; stop: string }[] | null
  /** The region, which maps show before the address. */
  blongPlace?: string | null
  /** The code of the area's city. */
  cityCode?: string
  /** The hotels that the operator recommends near the area. */
  relateHotelId?: RelationIds | null
  /** HTML. */
  detail?: string | null
  /** How to get there, as plain text with line breaks. */
  way?: string | null
  /** Advice for the visit, as plain text with line breaks. */
  touristInformation?: string | null
  /** Whether the introduction is a block that the operator has composed. `plexaId` is the block's id. */
  plexa?: boolean | null
  plexaId?: string | null
  /** The URL of the area's panorama. */
  threeMapUrl?: string | null
}

/** The back end's ids of the records that belong to a label. These records contain the vendor's codes. */
export type RelationIds = readonly (string | number)[]

/** A kind of goods or services that a scenic area sells. Each has a tab on the area's page. */
export interface MerchantLabel {
  name: string
  /** Selects the component that shows the tab, see `LabelTabs.vue`. May come as a string. */
  labelId: number | string
  relationIds?: RelationIds | null
}
