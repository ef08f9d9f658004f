import type { Reviewed } from '@/components/vendorReviews/api'
import type { UserInfo } from '@/store/types'
import { config, mxPost, mxRelay } from '@/utils/marlix/client'
import { mxOrderStates } from '@/utils/marlix/codes'
import { fetchMxOrders } from '@/utils/marlix/orders'
import { listOf } from '@/utils/requests/oddAnswers'

/** Reviews that visitors write about what they have ordered at the vendor. */

/** The subject of a review, as passed by the order's page. All of it is sent with the review. */
export interface ReviewSubject extends Partial<Reviewed> {
  orderType?: string
  goodsName?: string
  orderNo?: string
  businessType?: string
  businessCode?: string
}

/** An aspect that rooms are scored by, such as "卫生". */
export interface ScoringItem {
  code: string
  name: string
  /** "F": in use. */
  isHalt?: string | null
}

export async function fetchScoringItems(): Promise<ScoringItem[]> {
  const { retVal } = await mxRelay<{ retVal?: { datas?: ScoringItem[] | null } | null }>(
    {
      interfaceFrom: 'member',
      interfaceMethod: '/platform-member/crm/v2/queryCommentItemConfig',
      interfaceModule: '',
    },
    { businessType: 'HOTEL', businessCode: 'HOTEL' },
  )
  return listOf(retVal).filter(({ isHalt }) => isHalt === 'F')
}

/** The visitor's input. */
export interface Opinion {
  commentContent: string
  pictures: string[]
  /** Can be a half, such as 4.5. */
  commentScore: number
  /** The scoring items that were shown to the visitor. */
  items: { code: string; score: number }[]
}

export interface NewReview extends ReviewSubject {
  commentSrc: string
  channel: string
  /** URLs joined by ",". */
  commentPictures: string
  isMember: 'T'
  guestName?: string
  nickname?: string
  commentScore: number
  commentContent: string
  openid?: string
  memberId?: string
  headImgUrl?: string
  memberToken?: string
  appid: string
  saveCommentBaseItem: { hotelGroupCode: string; hotelCode?: string; itemCode: string; itemScore: number }[]
}

/** The vendor's order types by `commentSrc`. For any other source the subject's `orderType` is kept. */
const orderTypes: Record<string, string> = {
  ROOM: 'RM',
  POS: 'FB',
  SPAR: 'SPAR',
  SCENIC: 'TICKET',
  PACK: 'PACK',
  SHOP: 'SC',
  PARK: 'PARK',
  SP: 'SP',
  EN: 'EN',
  MT: 'MT',
  OT: 'OT',
}

/** Converts a review to the vendor's format. */
export function writeReview(
  subject: ReviewSubject,
  { commentContent, pictures, commentScore, items }: Opinion,
  { nick, avatar, openId, mxMemberId, mxMemberToken }: Partial<UserInfo>,
): NewReview {
  const { commentSrc = '', hotelCode } = subject
  const { hotelGroupCode, appid } = config
  return {
    ...subject,
    commentSrc,
    orderType: orderTypes[commentSrc] ?? subject.orderType,
    channel: 'wechat',
    appid,
    commentContent,
    commentScore,
    commentPictures: pictures.join(','),
    isMember: 'T',
    guestName: nick,
    nickname: nick,
    headImgUrl: avatar,
    openid: openId,
    memberId: mxMemberId,
    memberToken: mxMemberToken,
    saveCommentBaseItem: items.map(({ code, score }) => ({
      hotelGroupCode,
      hotelCode,
      itemCode: code,
      itemScore: score,
    })),
  }
}

export const saveComment = (review: NewReview) => mxPost<unknown>('/api/member/saveComment.json', review)

/** Whether the vendor still awaits a review of this order. False once it has one. */
export async function isAwaited({ orderNo }: ReviewSubject): Promise<boolean> {
  if (!orderNo) return false
  const { orderList } = await fetchMxOrders({ channel: '', orderStatus: `${mxOrderStates.TO_REVIEW}`, pageSize: 100 })
  return listOf(orderList).some((order) => [order.orderNo, order.crsNo, `${order.orderId}`].includes(orderNo))
}
