import type { BalanceChange, RechargePlan } from '@/pages/myPKG/recharge/api'
import { isFrozen } from './membership'
import { changeBalance, changesOf, RECHARGED } from './payments/balances'
import type { PayableOrder } from './payments/payableOrder'
import { features, page, pay, refuse, state, type PageQuery } from './server'

/** Paying into the balance of the platform's membership. Money in fen. */

const plans: RechargePlan[] = [
  { id: '1', rechargeAmount: 5000, giftAmount: null },
  { id: '2', rechargeAmount: 10_000, giftAmount: 1000 },
  { id: '3', rechargeAmount: 20_000, giftAmount: 3000 },
  { id: '4', rechargeAmount: 50_000, giftAmount: 8850 },
]

interface Order {
  orderId: string
  payNo: string
  visitorId: string
  planId: string
  paid: boolean
}

const orders = state<Order[]>('rechargeOrders', () => [])

export const rechargeOrders = (): PayableOrder[] =>
  orders.value.map((order) => {
    const { rechargeAmount, giftAmount } = plans.find(({ id }) => id === order.planId)!
    const checkUnpaid = () => void (order.paid && refuse('该充值订单已支付'))
    return {
      ...order,
      amount: rechargeAmount,
      businessTypeId: 20,
      refusesBalance: true,
      checkUnpaid,
      pay: () => {
        checkUnpaid()
        order.paid = true
        changeBalance(order.visitorId, rechargeAmount + (giftAmount ?? 0), RECHARGED)
      },
    }
  })

export default [
  features.post<RechargePlan[]>('/member/mb-recharge-solution/queryForList', () => plans),
  features.post<{ payContent: { orderId: string } }, { purchaserId: string; solutionId: string; openId?: string }>(
    '/member/mb-recharge-order/placeOrder',
    ({ params, visitor }) => {
      if (params.purchaserId !== visitor.id) refuse('只能为自己充值')
      if (isFrozen(visitor)) refuse('账户已冻结，暂时不能充值')
      const plan = plans.find(({ id }) => id === params.solutionId) ?? refuse('充值套餐已下架')
      if (params.openId !== visitor.openId) refuse('支付用户有误')
      const number = `${Date.now()}${orders.value.length}`
      const order = {
        orderId: `CZ${number}`,
        payNo: `ZF${number}`,
        visitorId: visitor.id,
        planId: plan.id,
        paid: false,
      }
      orders.value.push(order)
      return { payContent: { orderId: order.payNo } }
    },
  ),
  pay.post<{ records: BalanceChange[]; total: number }, PageQuery & { mbUserId: string }>(
    '/mb-balance/queryBalanceChangeRecordForPage',
    ({ params, visitor }) => {
      if (params.mbUserId !== visitor.id) refuse('只能查看自己的余额')
      return page(changesOf(visitor.id), params)
    },
  ),
]
