import { orderStates } from '@/components/shop/orderDictionary'
import type { ParcelStep } from '@/pages/myPKG/order/api'
import { destinationMoment, destinationTime } from '@/utils/dates'
import { features, refuse } from './server'
import { ordersOf } from './shop/orders'
import { daysAhead, moment } from './world'

/** The parcels of the operator's shop. The carrier only responds if the request has the buyer's phone number. */

/** The steps of a parcel, with the hours after the carrier has taken it. */
const way: [hours: number, status: string][] = [
  [0, '【霁川市】顺丰速运已收件'],
  [4, '【霁川市】快件已发往贵阳转运中心'],
  [14, '【贵阳市】快件已到达观山湖营业点'],
  [16, '【贵阳市】快件正在派送中，派送员：谢师傅 13900001234'],
]

export default [
  features.post<ParcelStep[], { numberCode: string; phone?: string }>(
    '/fundamental/express/queryExpress',
    ({ params, visitor }) => {
      const order = ordersOf(visitor).find(({ logisticsNum }) => logisticsNum === params.numberCode)
      if (!order || order.purchaserPhone !== params.phone) refuse('未查询到物流信息，请核对单号')
      const taken = order.sentAt ?? moment(daysAhead(order.orderTime) + 1, '16:20:09')
      const steps = way
        .map(([hours, status]) => ({ status, time: destinationMoment(destinationTime(taken) + hours * 3600_000) }))
        .filter(({ time }) => time <= moment())
      if (order.status === orderStates.GOODS_RECEIVED) {
        steps.push({ status: '【贵阳市】您的快件已签收，感谢使用', time: order.completeTime ?? moment() })
      }
      return steps.reverse()
    },
  ),
]
