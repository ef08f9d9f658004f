import type { ParcelStep } from '@/pages/myPKG/order/api'
import { features, refuse } from './server'
import { ordersOf } from './shop/orders'
import { daysAhead, moment } from './world'

/** Where the parcels of the operator's shop are. The carrier tells only who knows the buyer's number. */

const RECEIVED = 18

export default [
  features.post<ParcelStep[], { numberCode: string; phone?: string }>(
    '/fundamental/express/queryExpress',
    ({ params, visitor }) => {
      const order = ordersOf(visitor).find(({ logisticsNum }) => logisticsNum === params.numberCode)
      if (!order || order.purchaserPhone !== params.phone) refuse('未查询到物流信息，请核对单号')
      const sentOn = Math.min(0, daysAhead(order.orderTime.slice(0, 10)) + 1)
      const steps = [
        { status: '【贵阳市】您的快件已签收，签收人：本人。感谢使用', time: moment(-1, '18:12:40') },
        { status: '【贵阳市】快件正在派送中，派送员：谢师傅 13900001234', time: moment(0, '08:05:11') },
        { status: '【贵阳市】快件已到达观山湖营业点', time: moment(0, '06:31:02') },
        { status: '【霁川市】快件已发往贵阳转运中心', time: moment(sentOn, '20:44:37') },
        { status: '【霁川市】顺丰速运已收件', time: moment(sentOn, '16:20:09') },
      ]
      return steps.slice(order.status === RECEIVED ? 0 : 1).filter(({ time }) => time <= moment())
    },
  ),
]
