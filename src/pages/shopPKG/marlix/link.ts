import { $getPageQRCode } from '@/utils/globalMethods/pages'
import { fetchCodeParams } from '@/utils/links/miniProgramCode'
import type { Promoter } from './purchase'

/** The content of a link to goods of the vendor's shop. */
export interface GoodsLink {
  id: string
  /** "snapshopt": the goods as they were when they were ordered. `id` is then the id of the order's line. */
  productType: '' | 'flash' | 'blindBox' | 'snapshopt'
  /** The slot of a flash sale. */
  flashTimeSlotRelitionId: string
  /** "goods": goods that a blind box may contain, as they are now, although `productType` is "snapshopt". */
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

/** Reads the page's query. If a link was scanned, all of it is in `q`, and the rest of the query is ignored. */
export function readGoodsLink(query: Record<string, string>): GoodsLink & { scene: string } {
  const given = query.q ? $getPageQRCode(query.q) : query
  // Only mini-program codes may set `distributorMemberId`.
  return { ...read({ ...given, distributorMemberId: '' }), scene: given.scene ?? '' }
}

/** Loads the link of a scanned mini-program code. `query` provides the values that the code doesn't contain. */
export async function fetchScannedLink(scene: string, query: GoodsLink): Promise<GoodsLink> {
  const found = read(await fetchCodeParams(scene))
  const isKind = found.productType === 'flash' || found.productType === 'blindBox'
  const { productType, flashTimeSlotRelitionId } = isKind ? found : query
  const promoter = { ...query.promoter, ...found.promoter }
  return { ...query, id: found.id, productType, flashTimeSlotRelitionId, promoter }
}
