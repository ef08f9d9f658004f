import { parkingOrders } from '../parkingFees'
import { mallPayments } from '../partnerMall/orders'
import { rechargeOrders } from '../recharges'
import { refuse, type Visitor } from '../server'
import { payableCheckouts } from '../shop/orders'
import { guideOrders } from '../tourGuides/orders'

/** Something that is paid at the platform's pay service. Money in fen. */
export interface PayableOrder {
  /** Under which the pay service knows it. */
  payNo: string
  visitorId: string
  amount: number
  /** The pay service's kind of order: 20 is a recharge. */
  businessTypeId: number
  /** Its id where it was ordered. */
  orderId: string
  /** Says no to what can't be paid, or not any more. */
  checkUnpaid: () => void
  pay: () => void
}

/** What is paid there: parking, the operator's shop, the money part of the partner's mall, recharges, tour guides. */
const kinds: (() => PayableOrder[])[] = [parkingOrders, payableCheckouts, mallPayments, rechargeOrders, guideOrders]

export const findPayable = (payNo: string, visitor?: Visitor): PayableOrder =>
  kinds
    .flatMap((orders) => orders())
    .find((order) => order.payNo === payNo && (!visitor || order.visitorId === visitor.id)) ?? refuse('支付单不存在')
