import type { MxMemberCard } from '@/store/types'
import { useStore } from '@/store'
import { config, mxGet, mxPost } from '@/utils/marlix/client'
import { listOf, textOf } from '@/utils/requests/oddAnswers'
import { Refusal } from '@/utils/requests/tellFailure'

/** The vendor's data on members' cards. Money is in yuan. */

const { hotelGroupCode, hotelGroupId, hotelCode, appid } = config

/** Loads the code that a till scans to take money from this card. */
export async function fetchPayCode(card: { memberId?: string; cardId: string }): Promise<string> {
  const response = await mxGet<{ result?: string | null } | null>('/api/member/generatePayCodeForCard.json', {
    ...card,
    hotelGroupId,
  })
  const code = textOf(response?.result)
  if (!code) throw new Refusal('付款码获取失败，请稍后重试')
  return code
}

/** Money that was paid into a card or out of it. */
export interface CardMovement {
  accountType?: string | null
  /** "PA": money that came in. */
  actFlag?: string | null
  /** Without a plus or minus sign. */
  amount: number | string
  /** Where the money was paid. */
  hotelDescript?: string | null
  /** The card's balance afterwards. */
  balanceUsable?: number | string | null
  createDate?: string | null
}

export interface CardMovements {
  /** The sums of what came in and what went out in the whole period. */
  sumRecharge?: number | null
  sumPay?: number | null
  totalRows?: number | null
  accountList?: CardMovement[] | null
}

/** Loads a page of a card's movements between two dates, "YYYY-MM-DD". */
export const fetchMovements = (query: {
  cardId: string
  firstResult: number
  pageSize: number
  beginDate: string
  endDate: string
}) => mxGet<CardMovements | null>('/api/member/getAccountIncludeTreatList.json', { ...query, hotelGroupId })

/** Loads the rules of a kind of card, as HTML. */
export const fetchCardRule = (card: { cardType?: string; cardLevel?: string }) =>
  mxGet<{ cardRule?: string | null } | null>('/api/membercard/rechargeRule.json', { ...card, hotelCode })

export interface PointEntry {
  /** Begins with "YYYY-MM". */
  pointGenDate?: string | null
  point?: number | null
  /** The points that the member had by then. */
  balance?: number | null
  invalidDate?: string | null
  orderNo?: string | null
}

export interface CardPoints {
  cardNo?: string | null
  pointBalance?: number | null
  totalRows?: number | null
  cardPointList?: PointEntry[] | null
}

export const fetchPoints = (query: { cardId: string; firstResult: number; pageSize: number }) =>
  mxGet<CardPoints | null>('/api/member/listPoint.json', { ...query, hotelGroupId })

export interface CardFace {
  /** A card level. */
  cardCode: string
  faceAttr?: string | null
}

/** Loads the pictures of cards, by card level. */
export async function fetchCardFaces(cards: readonly Pick<MxMemberCard, 'cardLevel' | 'cardType'>[]) {
  const faces = await mxPost<CardFace[] | null>('/api/member/listFaceConfigByCardCodes', {
    hotelGroupCode,
    hotelCode,
    cardInfos: cards.map(({ cardLevel, cardType }) => ({ cardCode: cardLevel, planCode: cardType })),
  })
  return Object.fromEntries(listOf(faces).map(({ cardCode, faceAttr }) => [cardCode, faceAttr]))
}

/** Links a physical card to the member. Its password, from the scratch field, leaves the phone only as a digest. */
export async function bindCard(cardNo: string, password: string): Promise<void> {
  const [{ md5 }, { bytesToHex, utf8ToBytes }] = await Promise.all([
    import('@noble/hashes/legacy.js'),
    import('@noble/hashes/utils.js'),
  ])
  const response = await mxPost<{ result?: number; msg?: string | null } | null>('/api/member/bindCardToMember', {
    memberId: useStore().mxUserInfo.memberId,
    hotelGroupId,
    hotelCode,
    cardNo,
    authCode: bytesToHex(md5(utf8ToBytes(password))),
    channel: 'wechat',
    thirdPlatformCode: '',
  })
  if (textOf(response?.result) !== '0') throw new Refusal(response?.msg || '绑定失败，请稍后再试')
}

/** Loads the token that signs the member in on the vendor's web pages. */
export async function fetchWebToken(): Promise<string> {
  const { memberToken } = useStore().mxUserInfo
  const response = await mxGet<{ token?: string } | null>('/api/member/getToken.json', { memberToken, appid })
  if (!response?.token) throw new Refusal('签到页面打不开，请稍后重试')
  return response.token
}
