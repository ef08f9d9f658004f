import { $getPageQRCode } from '@/utils/globalMethods/pages'
import { fetchCodeParams } from '@/utils/miniProgramCode'
import type { Promoter } from './purchase'

/** What a link to goods of the vendor's shop says. */
export interface GoodsLink {
  id: string
  /** "snapshopt": the goods as they were when an order was placed; then `id` is that of an order's line. */
  productType: '' | 'flash' | 'blindBox' | 'snapshopt'
  /** The slot of a flash sale. */
  flashTimeSlotRelitionId: string
  /** "goods": what a blind box may hold, as it is now, although `productType` says "snapshopt". */
  type: string
  promoter: Promoter
}

const kinds = ['flash', 'blindBox', 'snapshopt'] as const
const text = (value: unknown) => (value == null ? '' : `${value}`)

const readPromoter = ({
  distributorId,
  distributorOpenId,
  distributorMemberId,
}: Record<string, unknown>): Promoter => ({
  ...(distributorId ? { distributorId: text(distributorId) } : {}),
  ...(distributorOpenId ? { distributorOpenId: text(distributorOpenId) } : {}),
  ...(distributorMemberId ? { distributorMemberId: text(distributorMemberId) } : {}),
})

const read = (given: Record<string, unknown>): GoodsLink => ({
  id: text(given.id),
  productType: kinds.find((kind) => kind === given.productType) ?? '',
  flashTimeSlotRelitionId: text(given.flashTimeSlotRelitionId),
  type: text(given.type),
  promoter: readPromoter(given),
})

/** Reads the page's query. A scanned link comes whole, under `q`, and then nothing else counts. */
export function readGoodsLink(query: Record<string, string>): GoodsLink & { scene: string } {
  const given = query.q ? $getPageQRCode(query.q) : query
  // Only codes name a distributor's membership.
  return { ...read({ ...given, distributorMemberId: '' }), scene: given.scene ?? '' }
}

/** The same for a mini-program code that was scanned. What the code doesn't say stays as the query has it. */
export async function fetchScannedLink(scene: string, query: GoodsLink): Promise<GoodsLink> {
  const found = read(await fetchCodeParams(scene))
  const isKind = found.productType === 'flash' || found.productType === 'blindBox'
  const { productType, flashTimeSlotRelitionId } = isKind ? found : query
  const promoter = { ...query.promoter, ...found.promoter }
  return { ...query, id: found.id, productType, flashTimeSlotRelitionId, promoter }
}
