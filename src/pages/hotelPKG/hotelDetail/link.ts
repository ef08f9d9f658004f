import { $getPageQRCode } from '@/utils/globalMethods/pages'
import { fetchCodeParams } from '@/utils/links/miniProgramCode'
import { textOf } from '@/utils/requests/oddAnswers'

/** The parameters of a link to a hotel. */
export interface HotelLink {
  code: string
  /** If empty, the operator's own group. */
  hotelGroupCode: string
  /** The distributor who referred the visitor, and is paid for that. */
  distributorId: string
  distributorOpenId: string
}

interface HotelQuery {
  link: HotelLink
  /** The tab that is active at first, and the chip below it. */
  tabActiveId: number
  ctabIndex: number
  /** The key of a scanned mini-program code. The vendor has stored the other parameters for it. */
  scene: string
}

/** Reads the page's query. A scanned link arrives as a whole in `q`, and then nothing else counts. */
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

/** Loads the parameters that the vendor has stored for a scanned mini-program code. */
export async function fetchHotelScene(scene: string): Promise<Partial<HotelLink>> {
  const params = await fetchCodeParams(scene)
  const keys = ['code', 'distributorId', 'distributorOpenId'] as const
  return Object.fromEntries(keys.filter((key) => textOf(params[key])).map((key) => [key, textOf(params[key])]))
}
