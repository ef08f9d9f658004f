import type { ShopOrder, ShopRefund } from '@/pages/shopPKG/marlix/records'
import { deliveryTypes, shopOrderStates } from '@/utils/marlix/codes'
import { picture } from '../server'
import { day, goods, moment, visitors } from '../world'
import { goodsRecord } from './catalogue'
import type { StoredShopOrder } from './orders'

/** The first visitor's orders in the vendor's shop from before the sandbox started: one in every state. */

function order(number: number, goodsId: string, daysAgo: number, facts: Partial<ShopOrder>): StoredShopOrder {
  const { name, logo, price, credit, hotelCode, delivered } = goods.find((one) => one.goodsId === goodsId)!
  const { id: visitorId, member, phone } = visitors()[0]!
  const createDatetime = moment(-daysAgo, '19:32:08')
  const id = `${87_000 + number}`
  const { hotelList } = goodsRecord(goodsId)
  const line = { goodsId, goodsName: name, goodsLogo: logo, price, actualNumber: 1, hotelList, counponList: [] }
  const address = { province: '贵州省', city: '贵阳市', area: '观山湖区', address: '林城东路18号云栖苑6栋1单元1203室' }
  const record: ShopOrder = {
    id,
    orderNo: `SC2000${number}`,
    original: '1',
    createDatetime,
    payOvertime: 30,
    payTime: createDatetime,
    orderStatus: shopOrderStates.PAID,
    goodsType: delivered ? 'entity' : 'coupon',
    deliveryType: delivered ? deliveryTypes.POST : '',
    refund: 'T',
    hotelCode,
    goodsPrice: price,
    logisticsCost: 0,
    concessionaryPrice: 0,
    actualPrice: price,
    totalCredit: credit,
    receiver: member!.name,
    contact: phone,
    remark: '',
    refundList: [],
    codeList: [],
    ...(delivered && address),
    listShopOrderItem: [line],
    listShopOrderItemVO: [{ ...line, id: `${id}0` }],
    ...facts,
  }
  return { record, visitorId }
}

const parcel = { deliveryCode: 'shunfeng', deliveryCompanyName: '顺丰速运', deliveryNo: 'SF1400870027766' }

const refund = (daysAgo: number, facts: Partial<ShopRefund>): ShopRefund => ({
  refundPrice: 199,
  refundCredit: 0,
  confirmReceiveRefund: '1',
  applyRefundDatetime: moment(-daysAgo, '10:12:00'),
  goodsInfo: '揽云同款乳胶枕',
  refundChoose: '不想买了',
  refundReason: '枕头偏高，睡不习惯，想退货。',
  refundPicture: [picture('room/87005-0.jpg'), picture('room/87005-1.jpg')].join(';'),
  ...facts,
})

const coupon = (couponNo: string, couponSta: string) => ({
  couponNo,
  couponSta,
  couponName: '双人自助晚餐券',
  discountType: 'FWQ',
  usedTimes: 0,
  setTimes: 1,
  couponStarttime: moment(-8, '00:00:00'),
  couponEndtime: `${day(82)} 23:59:59`,
  promotionRule: '<p>请提前一天致电酒店预约，节假日通用。</p>',
})

const withCoupons = (stored: StoredShopOrder): StoredShopOrder => {
  const [line] = stored.record.listShopOrderItemVO!
  Object.assign(line!, { actualNumber: 2, counponList: [coupon('870014107', 'I'), coupon('870014418', 'U')] })
  return stored
}

export const pastOrders = (): StoredShopOrder[] => [
  withCoupons(order(1, '84001', 8, { goodsPrice: 396, actualPrice: 396 })),
  order(2, '84004', 2, { orderStatus: shopOrderStates.SENT, logisticsCost: 8, actualPrice: 176, ...parcel }),
  order(3, '84004', 1, {
    deliveryType: deliveryTypes.PICKUP,
    province: '',
    city: '',
    area: '',
    address: '',
    codeList: [{ code: '870034107', status: '2', codeStartTime: moment(-1), codeEndTime: `${day(29)} 23:59:59` }],
  }),
  order(4, '84003', 3, {
    goodsType: 'tour',
    codeList: ['870044107', '870044418'].map((code) => ({
      code,
      status: '2',
      codeStartTime: moment(-3),
      codeEndTime: `${day(87)} 23:59:59`,
      goodsName: '私汤90分钟',
    })),
  }),
  order(5, '84005', 12, {
    orderStatus: shopOrderStates.REFUNDING,
    ...parcel,
    refundList: [
      refund(9, { confirmReceiveStatus: 1, agreeDeliveryTime: moment(-8, '11:05:00') }),
      refund(11, { notRefundTime: moment(-10, '09:20:00'), remark: '用户取消退款', confirmReceiveRefund: '2' }),
    ],
  }),
  order(6, '84005', 40, {
    orderStatus: shopOrderStates.REFUNDED,
    ...parcel,
    refundList: [
      refund(36, {
        confirmReceiveStatus: 3,
        agreeDeliveryTime: moment(-35, '11:05:00'),
        refundDatetime: moment(-30),
        deliveryTime: moment(-34, '15:40:00'),
        deliveryCompanyName: '中通快递',
        deliveryNo: 'ZT7702211',
        confirmReceiveTime: moment(-31, '10:30:00'),
      }),
    ],
  }),
  order(7, '84002', 20, { orderStatus: shopOrderStates.TO_REVIEW }),
  order(8, '84008', 60, { orderStatus: shopOrderStates.DONE, actualPrice: 0, ...parcel }),
  order(9, '84001', 70, { orderStatus: shopOrderStates.CANCELLED, payTime: null }),
  order(10, '84001', 71, { orderStatus: shopOrderStates.CLOSED, payTime: null }),
]
