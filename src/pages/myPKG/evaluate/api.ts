import type { Reviewed } from '@/components/vendorReviews/api'
import type { UserInfo } from '@/store/types'
import { config, mxPost, mxRelay } from '@/utils/marlix/client'
import { fetchMxOrders } from '@/utils/marlix/orders'
import { listOf } from '@/utils/oddAnswers'

/** Reviews that visitors write about what they have ordered at the vendor. */

/** What is reviewed, as the order's page names it. All of it goes along with the review. */
export interface ReviewSubject extends Partial<Reviewed> {
  orderType?: string
  goodsName?: string
  orderNo?: string
  businessType?: string
  businessCode?: string
}

/** What rooms are scored by, such as "卫生". */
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

/** What the visitor has said. */
export interface Opinion {
  commentContent: string
  pictures: string[]
  /** Halves count. */
  commentScore: number
  /** Those that the visitor has seen. */
  items: { code: string; score: number }[]
}

export interface NewReview extends ReviewSubject {
  commentSrc: string
  channel: string
  /** Addresses joined by ",". */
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

/** The vendor's names of what was ordered. What isn't here keeps the name that it came with. */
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

/** A review as the vendor takes it. */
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

/** Whether the vendor waits for a review of this order: once it has one, it does so no more. */
export async function isAwaited({ orderNo }: ReviewSubject): Promise<boolean> {
  if (!orderNo) return false
  const { orderList } = await fetchMxOrders({ channel: '', orderStatus: '7', pageSize: 100 })
  return listOf(orderList).some((order) => [order.orderNo, order.crsNo, `${order.orderId}`].includes(orderNo))
}
