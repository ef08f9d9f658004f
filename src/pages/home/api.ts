import { $fmtMxScenic } from '@/utils/globalMethods/scenic'
import type { MxScenic } from '@/utils/globalMethods/scenic'
import { $imgReduce } from '@/utils/globalMethods/pictures'
import { $http } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'
import type { ListResponse } from '@/utils/requests/oddAnswers'
import { homeRequests } from './requests'
import type { Section } from './requests'

/** A link to other content, for `followLink`. */
export interface ContentLink {
  type?: string
  sourceId?: string
  name: string
}

export interface Banner extends ContentLink {
  filePath: string
}

export interface Shortcut extends ContentLink {
  icon: string
}

export interface Notice {
  id: string
  name: string
  text: string
}

export interface ScenicSpot extends MxScenic {
  id: string
  name: string
  /** 1: closed for the time being. */
  closed?: 0 | 1
}

export interface MustHotel {
  /** The vendor's codes. */
  hotelCode: string
  hotelGroupCode: string
  descript: string
  extraLogo?: string
  photo?: string
}

/** A business label: a heading with a few articles. */
export interface ProductLabel {
  id: string
  name: string
  relationArticleList?: { id: string; image?: string | null; name: string; intro?: string | null }[]
}

export interface BoutiqueRoute {
  id: string
  name: string
  indexImg: string
}

export interface HomeData {
  noticeList: Notice[]
  bgImgList: Banner[]
  /** `undefined` until they have loaded. */
  iconList: Shortcut[] | undefined
  centerBannerGroupList: Banner[]
  scenicList: ScenicSpot[]
  hotelList: MustHotel[]
  /** `undefined` until it has loaded. */
  vmInfo: { text?: string } | null | undefined
  routeList: BoutiqueRoute[]
  centerBannerList: Banner[]
  productLabelList: ProductLabel[]
}

type AreaCode = string | undefined

async function ask<T>(section: Section, areaCode: AreaCode): Promise<T | null | undefined> {
  const [path, body] = homeRequests[section](areaCode)
  const { data } = await $http.post<T>(path, body)
  return data
}

const entries = <T>(response: ListResponse<T>) => (response ? listOf(response) : undefined)

/** The records of a response, if there is one, with the picture in the given field replaced by a smaller version. */
function reduced<T extends object, K extends keyof T>(response: ListResponse<T>, field: K, size?: string) {
  return entries(response)?.map((record) => ({ ...record, [field]: $imgReduce(record[field] as string | null, size) }))
}

/**
 * Loads a section of the home tab. `undefined` means that the back end has no data for it: the section then keeps what
 * it shows for the same area.
 */
export const fetchSection: { [S in Section]: (areaCode: AreaCode) => Promise<HomeData[S] | undefined> } = {
  noticeList: async (areaCode) => entries(await ask<Page<Notice>>('noticeList', areaCode)),

  bgImgList: async (areaCode) =>
    areaCode ? reduced(await ask<Banner[]>('bgImgList', areaCode), 'filePath', 'default') : undefined,

  iconList: async (areaCode) => (areaCode ? entries(await ask<Shortcut[]>('iconList', areaCode)) : undefined),

  centerBannerGroupList: async (areaCode) => {
    const pair = await ask<Page<Banner & { positionType: number | string }>>('centerBannerGroupList', areaCode)
    return reduced(pair, 'filePath')?.sort((a, b) => Number(a.positionType) - Number(b.positionType))
  },

  scenicList: async (areaCode) => {
    const spots = await ask<ScenicSpot[]>('scenicList', areaCode)
    return reduced(entries(spots)?.map($fmtMxScenic), 'homeImage')
  },

  hotelList: async (areaCode) => {
    const hotels = listOf(await ask<MustHotel[]>('hotelList', areaCode))
    return hotels.map((hotel) => ({ ...hotel, extraLogo: $imgReduce(hotel.extraLogo || hotel.photo) }))
  },

  vmInfo: async (areaCode) => (await ask<{ text?: string }>('vmInfo', areaCode)) ?? null,

  routeList: async (areaCode) => reduced(await ask<Page<BoutiqueRoute>>('routeList', areaCode), 'indexImg'),

  centerBannerList: async (areaCode) =>
    reduced(await ask<Page<Banner>>('centerBannerList', areaCode), 'filePath', 'default'),

  productLabelList: async (areaCode) => {
    const labels = listOf(await ask<ProductLabel[]>('productLabelList', areaCode))
    return labels
      .slice(0, 3)
      .map((label) => ({ ...label, relationArticleList: reduced(label.relationArticleList, 'image') }))
  },
}

/* ---------- the popup ---------- */

export interface HomePopup {
  popupImg?: string
  type?: string
  srcId?: string
}

/** The picture that the operator shows over an area's home tab, if there is one. */
export const fetchPopup = (areaCode: string) => $http.post<HomePopup>('/home-popup/selectOne', { areaCode })
