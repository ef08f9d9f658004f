import { mxRelay } from '@/utils/marlix'
import { CHANNEL } from '../api'

/** What the vendor's member service knows about reviews, beside the reviews themselves. */

interface Relayed<T> {
  /** 0 means success. */
  result: number
  retVal?: T | null
}

/** What is reviewed: a ticket by its goods, a room also by its hotel. */
export interface Reviewed {
  /** "TICKET", "ROOM" and others. */
  commentSrc: string
  goodsId: string
  hotelCode?: string
}

/** The mean of all scores; nothing where nobody has given one. */
export async function fetchScore({ commentSrc, goodsId, hotelCode }: Reviewed): Promise<number | undefined> {
  const { result, retVal } = await mxRelay<Relayed<{ goodsId: string; commentScore?: number | null }[]>>(
    { interfaceFrom: 'member', interfaceMethod: '/crm/v2/queryCommentScore' },
    { commentSrc, channel: CHANNEL, sta: 'I', goodsId: [goodsId], ...(hotelCode && { hotelCode }) },
  )
  if (Number(result) !== 0) return undefined
  return retVal?.find((one) => one.goodsId === goodsId)?.commentScore ?? undefined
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
  return (Number(result) === 0 && retVal) || []
}
