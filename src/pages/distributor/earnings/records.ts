import { bookingStates } from '@/utils/marlix/codes'
import { textOf } from '@/utils/requests/oddAnswers'

/** Converts the vendor's records of what distributors have earned. Each business has its own kind of record. */

const { CANCELLED, NO_SHOW } = bookingStates

type Value = string | number | null

/** An order. Each business has its own names for the fields, and no record has all of them. */
export interface EarningRecord {
  crsNo?: Value
  mxRsvNo?: Value
  orderNo?: Value
  mainOrderCode?: Value
  /** What is left of the earnings after a refund. */
  afterRefundOrderPrice?: Value
  realCmsSum?: Value
  commissions?: Value
  commission?: Value
  realSalesSum?: Value
  totalPrice?: Value
  price?: Value
  sta?: string | null
  status?: Value
  orderStatus?: string | null
  /** Whether the earnings are settled, if the vendor says so separately. */
  subAccountSta?: Value
  goodsName?: string | null
  cardLevel?: string | null
  rsvMan?: string | null
  receiver?: string | null
  linkName?: string | null
  name?: string | null
  createDatetime?: string | null
  payTime?: string | null
}

/** A new fan. Distributors are rewarded for these too. */
export interface FanRecord {
  logoUrl?: string | null
  fansNickname?: string | null
  fansSubscribeTime?: string | null
  fansCms?: Value
  commissionsMode?: string | null
}

/** An order, converted for the list. */
export interface EarningRow {
  orderNo: string
  /** The earnings, such as "¥9", or "9" in points. Struck through if there is `refunded`, which replaces it. */
  earned: string
  refunded?: string
  /** What was sold, in businesses that show it. */
  title?: string
  price: string
  state?: string
  buyer?: string
  time: string
}

const given = (value: unknown) => textOf(value) !== ''
const yuan = (value: unknown) => `¥${textOf(value) || 0}`
/** Shows only the first character of a name. */
export const maskCustomer = (name: unknown) => `${[...textOf(name)][0] ?? ''}*`

type Words = Record<string, string>
const orderTexts: Words = { I: '待结算', R: '待结算', O: '已结算', X: '已取消' }
const roomTexts: Words = { O: '已结算', R: '待结算', X: '已失效', N: '已结算', D: '线下结算' }
const shopTexts: Words = {
  '0': '已结算',
  '1': '待结算',
  '-1': '已退款',
  '-7': '线下结算',
  W: '待发放',
  D: '未结算',
  P: '部分结算',
}

const stateIn = (words: Words, code: unknown) => words[textOf(code)] ?? ''
/** Returns the state of a settlement. Codes that `words` doesn't name mean that it is settled. */
const settlement = (words: Words, code: unknown) => words[textOf(code)] ?? '已结算'

interface Earned {
  value: unknown
  record: EarningRecord
  inPoints: boolean
}
/** Earnings in points have neither a "¥" nor a refund. */
const withRefund = ({ value, record, inPoints }: Earned): Pick<EarningRow, 'earned' | 'refunded'> =>
  inPoints
    ? { earned: textOf(value) || '0' }
    : {
        earned: yuan(value),
        refunded: given(record.afterRefundOrderPrice) ? yuan(record.afterRefundOrderPrice) : undefined,
      }

type Read = (
  record: EarningRecord,
  inPoints: boolean,
) => Omit<EarningRow, 'orderNo' | 'time'> & {
  orderNo: unknown
  time: unknown
}

export const readRoom: Read = (record, inPoints) => ({
  orderNo: record.crsNo || record.mxRsvNo,
  ...withRefund({
    value: record.sta === CANCELLED || record.sta === NO_SHOW ? 0 : record.realCmsSum,
    record,
    inPoints,
  }),
  price: yuan(record.realSalesSum),
  state: given(record.subAccountSta)
    ? settlement({ '0': '未结算', '3': '线下结算' }, record.subAccountSta)
    : stateIn(roomTexts, record.sta),
  buyer: maskCustomer(record.rsvMan),
  time: record.createDatetime,
})

export const readShop: Read = (record, inPoints) => ({
  orderNo: record.orderNo,
  ...withRefund({ value: record.sta === CANCELLED ? 0 : record.commissions, record, inPoints }),
  title: textOf(record.goodsName),
  price: yuan(record.totalPrice),
  state: stateIn(shopTexts, record.status),
  buyer: maskCustomer(record.receiver),
  time: record.payTime,
})

export const readTicket: Read = (record) => ({
  orderNo: record.mainOrderCode,
  ...withRefund({ value: record.commissions, record, inPoints: false }),
  price: yuan(record.totalPrice),
  state:
    given(record.subAccountSta) && record.sta !== CANCELLED
      ? settlement({ '0': '未结算' }, record.subAccountSta)
      : stateIn(orderTexts, record.sta),
  buyer: maskCustomer(record.linkName),
  time: record.payTime,
})

export const readStoredValue: Read = (record) => ({
  orderNo: record.orderNo,
  earned: yuan(record.commissions),
  price: yuan(record.totalPrice),
  state: given(record.subAccountSta) ? settlement({ '0': '未结算', '3': '线下结算' }, record.subAccountSta) : undefined,
  time: record.payTime,
})

export const readMemberCard: Read = (record) => ({
  orderNo: record.orderNo,
  earned: yuan(record.commissions),
  title: textOf(record.cardLevel),
  price: yuan(record.totalPrice),
  state:
    { '4': '已取消', D: '未结算' }[textOf(record.status)] ??
    (given(record.subAccountSta) ? settlement({ '0': '未结算' }, record.subAccountSta) : undefined),
  time: record.payTime,
})

export const readCombination: Read = (record, inPoints) => {
  const value = record.sta === CANCELLED ? 0 : record.commissions
  return {
    orderNo: record.orderNo,
    earned: inPoints ? textOf(value) || '0' : yuan(value),
    title: textOf(record.goodsName),
    price: yuan(record.price),
    state: given(record.subAccountSta)
      ? settlement({ '0': '待结算' }, record.subAccountSta)
      : stateIn(orderTexts, record.sta),
    buyer: maskCustomer(record.name),
    time: record.createDatetime,
  }
}

export const readTrip: Read = (record) => ({
  orderNo: record.orderNo,
  earned: yuan(record.commission),
  price: yuan(record.price),
  state: stateIn(orderTexts, record.orderStatus),
  buyer: maskCustomer(record.rsvMan),
  time: record.createDatetime,
})
