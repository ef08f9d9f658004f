import { $http } from '@/utils/requests/http'
import type { PhoneLocation } from '@/store'

/** Loads museums and villages, and converts their records for `DetailPage`. */

interface DetailRecord {
  id: string
  /** 0: no longer operated. */
  status?: number | string | null
  collected?: boolean | number | null
  /** Metres from the visitor. */
  distance?: number | string | null
  latitude?: number | string | null
  longitude?: number | string | null
  openStartMonth?: number | string | null
  openEndMonth?: number | string | null
  openStartTime?: string | null
  openEndTime?: string | null
}

export interface VenueRecord extends DetailRecord {
  name: string
  detailArea?: string | null
  imageList?: string[] | null
  /** HTML, like `detail`. */
  way?: string | null
  detail?: string | null
}

export interface CountryTourRecord extends DetailRecord {
  countryName: string
  countryPlacePlus?: string | null
  pictureList?: string[] | null
  /** Plain text with line breaks, like `descriptionPlus`. */
  countryWay?: string | null
  descriptionPlus?: string | null
}

export interface Detail extends DetailRecord {
  title: string
  address?: string | null
  imgList?: string[] | null
  /** Whether the visitor can collect the place. */
  showStar?: boolean
  /** HTML, like `detail`. */
  way?: string | null
  detail?: string | null
}

type Position = Partial<PhoneLocation>

/** `null` if there is no such place, or if it is no longer operated. */
async function fetchOpen<T extends DetailRecord>(path: string, id: string, { latitude, longitude }: Position) {
  const record = await $http.ask<T>(path, { id, latitude: latitude ?? '', longitude: longitude ?? '' })
  return record && Number(record.status ?? 1) !== 0 ? record : null
}

export async function fetchVenue(id: string, position: Position): Promise<Detail | null> {
  const record = await fetchOpen<VenueRecord>('/scenic/queryForDetail', id, position)
  return (
    record && { ...record, title: record.name, address: record.detailArea, imgList: record.imageList, showStar: true }
  )
}

const withBreaks = (text?: string | null) => text && `<div>${text.replace(/\r?\n/g, '<br>')}</div>`

export async function fetchCountryTour(id: string, position: Position): Promise<Detail | null> {
  const record = await fetchOpen<CountryTourRecord>('/country/queryForDetail', id, position)
  return (
    record && {
      ...record,
      title: record.countryName,
      address: record.countryPlacePlus,
      imgList: record.pictureList,
      way: withBreaks(record.countryWay),
      detail: withBreaks(record.descriptionPlus),
    }
  )
}

/** The opening times, or an empty string if the hours aren't known. */
export function openingText({
  openStartMonth,
  openEndMonth,
  openStartTime,
  openEndTime,
}: Partial<DetailRecord>): string {
  if (!openStartTime) return ''
  const hours = openStartTime + (openEndTime ? ` ~ ${openEndTime}` : '')
  if (!openStartMonth || !openEndMonth) return hours
  const allYear = String(openStartMonth) === String(openEndMonth)
  return `${allYear ? '全年开放' : `${openStartMonth}月 ~ ${openEndMonth}月`} ${hours}`
}
