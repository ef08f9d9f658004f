import { settings } from '@/settings'
import { config, mxPost, mxRelay } from '@/utils/marlix/client'
import { listOf, partsOf, textOf } from '@/utils/oddAnswers'

/** What visitors say about what the vendor sells. */

const channel = 'WECHAT'

interface Relayed<T> {
  /** 0 means success. */
  result: number
  retVal?: T | null
}

/** What is reviewed: a ticket by its goods, a room by its hotel. */
export interface Reviewed {
  /** "TICKET", "ROOM", "SHOP" and others. */
  commentSrc: string
  /** Without it all of the hotel's. */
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
  /** Addresses joined by ";" or ",": read them with `picturesOf`. */
  commentPictures?: string | null
  /** The merchant's answer. */
  commentReply?: string | null
  goodsTypeName?: string | null
  /** What the guest has added later, shown where it is "T"; and the merchant's answer to that. */
  additionalIsPublic?: string | null
  additionalContent?: string | null
  additionalPictures?: string | null
  additionalReply?: string | null
}

/** The guest's own picture, or the one for everybody. */
export const avatarOf = ({ headImgUrl }: VendorReview): string => headImgUrl || settings.VENDOR_NO_FACE

export const picturesOf = (joined: unknown): string[] => partsOf(joined, textOf(joined).includes(';') ? ';' : ',')

export interface ReviewsPage {
  datas?: VendorReview[] | null
  totalRows?: number | null
}

/** Published reviews, the newest first. */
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
  // Where nobody has written one there may be no page at all.
  return retVal ?? {}
}

/** The mean of all scores: overall, and for rooms by what is scored. */
export interface ReviewScore {
  goodsId?: string | null
  commentScore?: number | null
  itemScoreList?: { itemName: string; commentItemScore: number }[] | null
}

/** Of several goods, where `goodsId` is a list. There may be none where nobody has given a score. */
export async function fetchScores(query: Omit<Reviewed, 'goodsId'> & { goodsId?: string | string[] }) {
  const { result, retVal } = await mxRelay<Relayed<ReviewScore[]>>(
    { interfaceFrom: 'member', interfaceMethod: '/crm/v2/queryCommentScore' },
    { channel, sta: 'I', ...query },
  )
  return Number(result) === 0 ? listOf(retVal) : []
}

/** The mean of all scores; nothing where nobody has given one. */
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
