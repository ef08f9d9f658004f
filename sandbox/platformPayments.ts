import type { BegunPayment, Bill, PayMethod } from '@/pages/pay/platformApi'
import { pay, refuse, web } from './server'
import { balanceOf } from './payments/balances'
import { payFromBalance } from './payments/collect'
import { findPayable } from './payments/kinds'
import { allTrades, beginTrade, signedPayment } from './payments/trades'

/** The platform's pay service. `payments/kinds.ts` lists what can be paid there. */

const BALANCE = '20'

export default [
  pay.post<Bill, { orderId: string }>('/merchantPay/queryCanSelectType', ({ params, visitor }) => {
    const { amount, refusesBalance, checkUnpaid } = findPayable(params.orderId, visitor)
    checkUnpaid()
    const balance = balanceOf(visitor.id)
    const payWays: PayMethod[] = [
      { payChannel: '1', payChannelName: '微信支付', mchType: '1', defaulted: 1 },
      { payChannel: BALANCE, payChannelName: '会员余额', mchType: '3', defaulted: 0, balance },
    ]
    return { totalFee: amount, payWays: refusesBalance ? payWays.slice(0, 1) : payWays }
  }),
  pay.post<BegunPayment, { orderId: string; payChannel: string }>('/pay/prePay', ({ params, visitor }) => {
    const { amount, checkUnpaid } = findPayable(params.orderId, visitor)
    checkUnpaid()
    if (params.payChannel === BALANCE) return { outOrderId: payFromBalance(params.orderId, visitor.id).id }
    const { id } = beginTrade(params.orderId, amount)
    return { outOrderId: id, unifiedOrderSignRsp: signedPayment(id, amount / 100) }
  }),
  /** Finds a payment by the id of its order, or by the messaging platform's number. */
  pay.post<
    { outSubOrderId: string; businessTypeId: number; payOrderId: string },
    { outSubOrderId?: string; paySubOrderId?: string }
  >('/order/queryOrderTradeInfo', ({ params }) => {
    const found = allTrades()
      .filter(({ paidAt }) => paidAt)
      .map(({ id, payNo }) => ({ payOrderId: id, ...findPayable(payNo) }))
      .find(({ payOrderId, orderId }) => payOrderId === params.paySubOrderId || orderId === params.outSubOrderId)
    const { orderId: outSubOrderId, businessTypeId, payOrderId } = found ?? refuse('未查询到支付信息')
    return { outSubOrderId, businessTypeId, payOrderId }
  }),

  /** For tests: the payments for an order, in fen. */
  web.get<number[], { orderId: string }>('sandbox/platformPayments', ({ params }) =>
    allTrades()
      .filter(({ payNo, paidAt }) => payNo === params.orderId && paidAt)
      .map(({ amount }) => amount),
  ),
]
