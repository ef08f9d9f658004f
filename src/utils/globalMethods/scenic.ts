import { listOf, partsOf, textOf } from '../requests/oddAnswers'

/** The vendor's data about a scenic area. */
export interface MarlixScenicInfo {
  descript: string
  /** URLs joined by ";". */
  scenicImageUrl?: string
  levelDesc?: string
  labelDtoList?: { labelDesc: string }[]
  descriptShort?: string
  startTime?: string
  endTime?: string
  address?: string
  distance?: number
  latitude?: number
  longitude?: number
  phone?: string
  phoneRsv?: string
}

/** The fields of a scenic record in which the vendor's data replaces the back end's. */
export interface MxScenic {
  marlixScenicCode?: string | null
  marlixScenicInfo?: MarlixScenicInfo | null
  name?: string
  imageList?: string[]
  scenicLevel?: string
  levelDesc?: string
  areaTag?: string[]
  description?: string
  openStartTime?: string | null
  openEndTime?: string | null
  detailArea?: string
  distance?: number
  latitude?: number
  longitude?: number
  telephone?: string
  coverUrl?: string
  homeImage?: string
  scenicCoverPath?: string
}

/** The names of a scenic area's levels; "00" means that it has none. */
export const scenicLevels: Record<string, string> = { '01': 'A', '02': '2A', '03': '3A', '04': '4A', '05': '5A' }

const levels: Record<string, string> = { '': '00', '1A': '01', '2A': '02', '3A': '03', '4A': '04', '5A': '05' }

/** Overwrites a scenic record's own data with the vendor's, if the record carries any. Returns the same record. */
export function $fmtMxScenic<T extends MxScenic>(scenic: T): T {
  const info = scenic.marlixScenicInfo
  if (!scenic.marlixScenicCode || !info) return scenic
  const pictures = partsOf(info.scenicImageUrl, ';')
  const cover = pictures[0] || scenic.coverUrl || scenic.scenicCoverPath || ''
  const changes: MxScenic = {
    name: info.descript,
    imageList: pictures.length ? pictures : scenic.imageList,
    scenicLevel: levels[info.levelDesc ?? ''],
    levelDesc: info.levelDesc,
    areaTag: listOf(info.labelDtoList).map(({ labelDesc }) => labelDesc),
    description: info.descriptShort,
    openStartTime: textOf(info.startTime).slice(0, 5),
    openEndTime: textOf(info.endTime).slice(0, 5),
    detailArea: info.address,
    distance: info.distance ?? scenic.distance,
    latitude: info.latitude,
    longitude: info.longitude,
    telephone: info.phone || info.phoneRsv || scenic.telephone,
    coverUrl: cover,
    homeImage: cover,
  }
  return Object.assign(scenic, changes)
}
