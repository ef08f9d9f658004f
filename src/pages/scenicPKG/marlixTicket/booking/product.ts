import { listOf } from '@/utils/oddAnswers'
import type { TicketCommonDetail, TicketDetail, TicketProduct, TicketSaleRules } from '../types'

/** A product as the order form knows it: what the vendor spreads over three answers and a dozen switches, read once. */
export interface TicketOnSale {
  detail: TicketDetail
  common: TicketCommonDetail
  rules: Partial<TicketSaleRules>
  /** The first of its tags. */
  tags: string[]
  /** The picture that goes with its orders. */
  logoUrl: string
  /** A ticket, and not a tour or the like, which are called products. */
  isTicket: boolean
  /** Each combination of specifications is sold by itself. */
  bySpec: boolean
  /** The slots belong to the combinations. */
  bySession: boolean
  /** Some combinations are only sold along with others, as a child's with an adult's. */
  hasCompanions: boolean
  /** False where it is valid for a period: then there is no date to choose. */
  hasDates: boolean
  /** Of all open days only the first can be bought. */
  onlyFirstDay: boolean
  /** One named holder for each ticket. */
  realName: boolean
  /** Who orders gives the number of a document. */
  needsIdNo: boolean
  choosesArea: boolean
  takesCoupons: boolean
  /** The kinds of coupons that it takes, joined by ",". */
  suitCoupon: string
}

const periods = ['RANG', 'ANNUAL', 'QUARTER']
const firstOf = (addresses?: string | null) => addresses?.split(';')[0]

/** `listed`: the product as the vendor lists it. With several, the last one's switches count. */
export function readProduct(
  detail: TicketDetail,
  listed: readonly TicketProduct[],
  common: TicketCommonDetail,
): TicketOnSale {
  const rules: Partial<TicketSaleRules> = detail.queryTickets ?? {}
  const ticketType = detail.ticketType ?? rules.ticketType ?? ''
  const specChildType = detail.specChildType ?? rules.specChildType ?? 'GENERAL'
  const bySpec = ticketType === 'SPEC' && ['GENERAL', 'SESSION'].includes(specChildType)
  const [first = detail] = listed
  const { realName, isNeedIdNo, isAllowCoupon, isOpenChooseArea, suitCoupon } = listed[listed.length - 1] ?? detail
  return {
    detail,
    common,
    rules,
    tags: listOf(first.tags)
      .slice(0, 3)
      .map(({ tagName }) => tagName),
    logoUrl: first.picture || firstOf(first.pictureUrl) || '',
    isTicket: (rules.ticketGenre || 'TICKET') === 'TICKET',
    bySpec,
    bySession: bySpec && specChildType === 'SESSION',
    hasCompanions: bySpec && (detail.isOpenSpecSingleDiff ?? rules.isOpenSpecSingleDiff) === 'T',
    hasDates: !periods.includes(ticketType),
    onlyFirstDay: rules.onlyBuyToday === 'T',
    realName: Boolean(realName),
    needsIdNo: isNeedIdNo ? isNeedIdNo === 'T' : Boolean(realName),
    choosesArea: isOpenChooseArea === 'T' && ticketType !== 'SPEC',
    takesCoupons: isAllowCoupon === 'T',
    suitCoupon: suitCoupon ?? '',
  }
}
