import { orderStates } from '@/components/shop/orderDictionary'
import type { ParcelStep } from '@/pages/myPKG/order/api'
import { features, refuse } from './server'
import { ordersOf } from './shop/orders'
import { daysAhead, moment, parcelSteps } from './world'

/** The parcels of the operator's shop. The carrier only responds if the request has the buyer's phone number. */

export default [
  features.post<ParcelStep[], { numberCode: string; phone?: string }>(
    '/fundamental/express/queryExpress',
    ({ params, visitor }) => {
      const order = ordersOf(visitor).find(({ logisticsNum }) => logisticsNum === params.numberCode)
      if (!order || order.purchaserPhone !== params.phone) refuse('未查询到物流信息，请核对单号')
      const steps = parcelSteps(order.sentAt ?? moment(daysAhead(order.orderTime) + 1, '16:20:09'))
      if (order.status === orderStates.GOODS_RECEIVED) {
        steps.push({ status: '【贵阳市】您的快件已签收，感谢使用', time: order.completeTime ?? moment() })
      }
      return steps.reverse()
    },
  ),
]
