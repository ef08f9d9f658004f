import { listOf } from '@/utils/requests/oddAnswers'
import type { TicketCommonDetail, TicketDetail, TicketProduct, TicketSaleRules } from '../types'

/** A product as the order form uses it, read from three responses of the vendor and a dozen of its switches. */
export interface TicketOnSale {
  detail: TicketDetail
  common: TicketCommonDetail
  rules: Partial<TicketSaleRules>
  /** The first of the product's tags. */
  tags: string[]
  /** The picture for the product's orders. */
  logoUrl: string
  /** False for tours and the like, which are called products instead of tickets. */
  isTicket: boolean
  /** Each combination of specifications is sold by itself. */
  bySpec: boolean
  /** The slots belong to the combinations of specifications. */
  bySession: boolean
  /** Some combinations are only sold along with others, as a child's with an adult's. */
  hasCompanions: boolean
  /** False if the ticket is valid for a period: then there is no date to choose. */
  hasDates: boolean
  /** Only the first open day can be bought. */
  onlyFirstDay: boolean
  /** Each ticket needs a named holder. */
  realName: boolean
  /** The person who orders must give the number of an identity document. */
  needsIdNo: boolean
  choosesArea: boolean
  takesCoupons: boolean
  /** The kinds of coupons that the product takes, joined by ",". */
  suitCoupon: string
}

const periods = ['RANG', 'ANNUAL', 'QUARTER']
const firstOf = (addresses?: string | null) => addresses?.split(';')[0]

/** `listed`: the product in the vendor's list. If there are several, the switches of the last one apply. */
export function readProduct(
  detail: TicketDetail,
  listed: readonly TicketProduct[],
  common: TicketCommonDetail,
): TicketOnSale {
  const rules: Partial<TicketSaleRules> = detail.queryTickets ?? {}
  const ticketType = detail.ticketType || rules.ticketType || ''
  const specChildType = detail.specChildType || rules.specChildType || 'GENERAL'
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
    hasCompanions: bySpec && (detail.isOpenSpecSingleDiff || rules.isOpenSpecSingleDiff) === 'T',
    hasDates: !periods.includes(ticketType),
    onlyFirstDay: rules.onlyBuyToday === 'T',
    realName: Boolean(realName),
    needsIdNo: isNeedIdNo ? isNeedIdNo === 'T' : Boolean(realName),
    choosesArea: isOpenChooseArea === 'T' && ticketType !== 'SPEC',
    takesCoupons: isAllowCoupon === 'T',
    suitCoupon: suitCoupon ?? '',
  }
}
