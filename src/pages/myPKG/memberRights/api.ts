import { config, mxGet } from '@/utils/marlix/client'
import { listOf } from '@/utils/requests/oddAnswers'

/** The benefits that come with each kind of member card, as the operator has configured them at the vendor. */

export interface CardKind {
  cardCode: string
  /** The kind with the smallest number is shown first. */
  listOrder?: number | null
  faceAttr?: string | null
  faceName?: string | null
  fontColor?: string | null
  /** The type of background behind the cards: a "colour", or a "pic" by its URL. */
  backGroundType?: string | null
  backGroundValue?: string | null
  /** The number of benefits in a row: 2, 3 or 5, otherwise 4. */
  rowNum?: number | string | null
  /** The benefits as JSON. */
  icons?: string | null
}

export interface CardRight {
  name?: string
  remark?: string
  iconUrl?: string
  /** A web page about the benefit, titled `category`. Without one, `descript` explains it, as HTML. */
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

/** Loads an explanation of the benefits of a kind of card, as HTML. */
export const fetchRightsText = (cardCode?: string) =>
  mxGet<{ interestDesc?: string | null } | null>(PATH, { cardCode, hotelGroupCode, hotelCode })

/** The benefits of a kind of card, without the link to all of them. */
export function rightsOf({ icons }: CardKind): CardRight[] {
  try {
    return listOf(JSON.parse(icons || '[]') as CardRight[]).filter(({ name }) => name !== '全部权益')
  } catch {
    return []
  }
}
