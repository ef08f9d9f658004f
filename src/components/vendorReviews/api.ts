import { settings } from '@/settings'
import { config, mxPost, mxRelay } from '@/utils/marlix/client'
import { listOf, partsOf, textOf } from '@/utils/requests/oddAnswers'

/** Reviews of what the vendor sells. */

const channel = 'WECHAT'

interface Relayed<T> {
  /** 0 means success. */
  result: number
  retVal?: T | null
}

/** The subject of a review: a ticket by its goods id, a room by its hotel. */
export interface Reviewed {
  /** "TICKET", "ROOM", "SHOP" and others. */
  commentSrc: string
  /** Without it, all reviews of the hotel. */
  goodsId?: string
  hotelCode?: string
}

export interface VendorReview {
  headImgUrl?: string | null
  guestName?: string | null
  /** 0 to 5. */
  commentScore?: number | null
  commentDatetime?: string | null
  commentContent?: string | null
  /** URLs joined by ";" or ",": read them with `picturesOf`. */
  commentPictures?: string | null
  /** The merchant's reply. */
  commentReply?: string | null
  goodsTypeName?: string | null
  /** What the guest has added later, shown if this is "T", and the merchant's reply to it. */
  additionalIsPublic?: string | null
  additionalContent?: string | null
  additionalPictures?: string | null
  additionalReply?: string | null
}

/** The guest's own portrait, or the default one. */
export const avatarOf = ({ headImgUrl }: VendorReview): string => headImgUrl || settings.VENDOR_NO_FACE

export const picturesOf = (joined: unknown): string[] => partsOf(joined, textOf(joined).includes(';') ? ';' : ',')

export interface ReviewsPage {
  datas?: VendorReview[] | null
  totalRows?: number | null
}

/** Loads published reviews, the newest first. */
export async function fetchReviews(query: Reviewed & Record<string, unknown>): Promise<ReviewsPage> {
  const { result, retVal } = await mxPost<{ result: number; retVal?: ReviewsPage | null }>(
    '/api/member/queryCommentPage',
    {
      hotelGroupCode: config.hotelGroupCode,
      channel,
      isSelf: 'F',
      sta: 'I',
      ...query,
    },
  )
  if (Number(result) !== 0) throw new Error('The vendor shows no reviews')
  // There may be no page at all if there are no reviews.
  return retVal ?? {}
}

/** The mean of all scores: overall, and for rooms also by category. */
export interface ReviewScore {
  goodsId?: string | null
  commentScore?: number | null
  itemScoreList?: { itemName: string; commentItemScore: number }[] | null
}

/** Loads the scores of one or, if `goodsId` is a list, several goods. Goods that have no score yet may be missing. */
export async function fetchScores(query: Omit<Reviewed, 'goodsId'> & { goodsId?: string | string[] }) {
  const { result, retVal } = await mxRelay<Relayed<ReviewScore[]>>(
    { interfaceFrom: 'member', interfaceMethod: '/crm/v2/queryCommentScore' },
    { channel, sta: 'I', ...query },
  )
  return Number(result) === 0 ? listOf(retVal) : []
}

/** Loads the mean of all scores, or `undefined` if there are none. */
export async function fetchScore({ commentSrc, goodsId, hotelCode }: Reviewed): Promise<number | undefined> {
  const scores = await fetchScores({
    commentSrc,
    ...(goodsId && { goodsId: [goodsId] }),
    ...(hotelCode && { hotelCode }),
  })
  return scores.find((one) => !goodsId || one.goodsId === goodsId)?.commentScore ?? undefined
}

/** A kind of goods, such as a room type, by which reviews can be filtered. */
export interface GoodsType {
  goodsType: string
  goodsTypeName: string
}

export async function fetchGoodsTypes(hotelCode: string): Promise<GoodsType[]> {
  const { result, retVal } = await mxRelay<Relayed<GoodsType[]>>(
    { interfaceFrom: 'member', interfaceMethod: 'crm/v2/listCommentGoodsTypes' },
    { hotelCode, businessType: 'HOTEL', commentSrc: 'ROOM' },
  )
  return Number(result) === 0 ? listOf(retVal) : []
}
