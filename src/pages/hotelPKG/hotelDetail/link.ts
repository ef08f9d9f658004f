import { $getPageQRCode } from '@/utils/globalMethods/pages'
import { fetchCodeParams } from '@/utils/miniProgramCode'
import { textOf } from '@/utils/oddAnswers'

/** How the visitor has come to a hotel. */
export interface HotelLink {
  code: string
  /** That of the operator where it is empty. */
  hotelGroupCode: string
  /** Who has led the visitor here, and is paid for that. */
  distributorId: string
  distributorOpenId: string
}

interface HotelQuery {
  link: HotelLink
  /** The tab to begin with, and the chip under it. */
  tabActiveId: number
  ctabIndex: number
  /** The key of a scanned mini-program code: it knows the rest. */
  scene: string
}

/** Reads the page's query. A scanned link comes whole, under `q`, and then nothing else counts. */
export function readHotelQuery(query: Record<string, string>): HotelQuery {
  const given = query.q ? $getPageQRCode(query.q) : query
  const { code = '', hotelGroupCode = '', distributorId = '', distributorOpenId = '', scene = '' } = given
  return {
    link: { code, hotelGroupCode, distributorId, distributorOpenId },
    tabActiveId: Number(given.tabActiveId) || 1,
    ctabIndex: Number(given.ctabIndex) || 0,
    scene,
  }
}

/** What a scanned code adds to the link. */
export async function fetchHotelScene(scene: string): Promise<Partial<HotelLink>> {
  const told = await fetchCodeParams(scene)
  const keys = ['code', 'distributorId', 'distributorOpenId'] as const
  return Object.fromEntries(keys.filter((key) => textOf(told[key])).map((key) => [key, textOf(told[key])]))
}
