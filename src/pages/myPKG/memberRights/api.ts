import { config, mxGet } from '@/utils/marlix/client'
import { listOf } from '@/utils/oddAnswers'

/** What members of each kind of card may do, as the operator has set it at the vendor. */

export interface CardKind {
  cardCode: string
  /** The kind with the smallest comes first. */
  listOrder?: number | null
  faceAttr?: string | null
  faceName?: string | null
  fontColor?: string | null
  /** What lies behind the cards: a "colour", or a "pic" with its address. */
  backGroundType?: string | null
  backGroundValue?: string | null
  /** Rights in a row: 2, 3 or 5, else 4. */
  rowNum?: number | string | null
  /** The rights as JSON text. */
  icons?: string | null
}

export interface CardRight {
  name?: string
  remark?: string
  iconUrl?: string
  /** A web page about it, titled `category`; else `descript` tells, as HTML. */
  descriptUrl?: string | null
  category?: string | null
  descript?: string | null
}

const { hotelGroupCode, hotelCode } = config
const PATH = '/api/member/membercardInterestDesc.json'

export async function fetchCardKinds(): Promise<CardKind[]> {
  const groups = await mxGet<{ membercardInterestList?: CardKind[] | null }[] | null>(PATH, {
    hotelGroupCode,
    hotelCode,
  })
  return listOf(groups).flatMap(({ membercardInterestList }) => listOf(membercardInterestList))
}

/** What the rights of a kind of card mean, as HTML. */
export const fetchRightsText = (cardCode?: string) =>
  mxGet<{ interestDesc?: string | null } | null>(PATH, { cardCode, hotelGroupCode, hotelCode })

/** The rights of a kind of card. The link to all of them isn't one. */
export function rightsOf({ icons }: CardKind): CardRight[] {
  try {
    return listOf(JSON.parse(icons || '[]') as CardRight[]).filter(({ name }) => name !== '全部权益')
  } catch {
    return []
  }
}
