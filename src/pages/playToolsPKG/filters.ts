import { useStore } from '@/store'
import { searchOptions } from '@/utils/places/searchOptions'

/** The filters and sort orders for the places on a map. */

export interface FilterOption {
  text: string
  /** `null` or empty for no filter. */
  value: string | null
  ascs?: string
  descs?: string
}

const { TQVHotel, shop, eat, play, tour, sort } = searchOptions
const everywhere: FilterOption = { text: '全部', value: null }

/** In the order in which the bar shows them. */
export const filterGroups = {
  city: { label: '区域', options: () => [everywhere, ...useStore().cityList] },
  hotel: { label: '类别', options: () => TQVHotel },
  shop: { label: '类别', options: () => shop },
  eat: { label: '类别', options: () => eat },
  play: { label: '类别', options: () => play },
  tour: { label: '类别', options: () => tour },
  sort: { label: '排序', options: () => sort },
} satisfies Record<string, { label: string; options: () => readonly FilterOption[] }>

export type FilterGroup = keyof typeof filterGroups

/** The chosen option of each group. */
export type FilterChoice = Partial<Record<FilterGroup, FilterOption>>
