import { parkingOrders } from '../parkingFees'
import { mallPayments } from '../partnerMall/orders'
import { rechargeOrders } from '../recharges'
import { refuse, type Visitor } from '../server'
import { payableCheckouts } from '../shop/orders'
import { guideOrders } from '../tourGuides/orders'
import type { PayableOrder } from './payableOrder'

/**
 * Everything that is paid at the platform's pay service: parking, the shop, the money part of the partner's mall,
 * recharges and tour guides.
 */
const kinds: (() => PayableOrder[])[] = [parkingOrders, payableCheckouts, mallPayments, rechargeOrders, guideOrders]

export const findPayable = (payNo: string, visitor?: Visitor): PayableOrder =>
  kinds
    .flatMap((orders) => orders())
    .find((order) => order.payNo === payNo && (!visitor || order.visitorId === visitor.id)) ?? refuse('支付单不存在')
