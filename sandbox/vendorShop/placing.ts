import type { ShopOrderRequest } from '@/pages/shopPKG/marlix/checkout/request'
import { deliveryTypes, shopOrderStates } from '@/utils/marlix/codes'
import { markShopCoupon, shopCoupons } from '../marlixCoupons'
import { refuse, type Visitor } from '../server'
import { boxRecord, flashResponse } from './activities'
import { findSku, goodsRecord } from './catalogue'
import { freightOf, prepaidFreight } from './freight'
import { enterGroup, groupPrice } from './groups'
import { addShopOrder, findShopOrder, markPaid, takeAll, type Taken } from './orders'

/** Accepts an order of the vendor's shop as a whole, or refuses it. The price is calculated here, not trusted. */

const yuan = (amount: number) => Math.round(amount * 100) / 100
const textOf = (id?: string | number) => (id ? `${id}` : undefined)

/** Returns the goods with their price and stock: for a normal purchase, a flash sale, a blind box or a group buy. */
function offerOf({ listShopGoods: [line], ...request }: ShopOrderRequest, { openId }: Visitor) {
  const goodsId = `${line.goodsId}`
  const skuId = textOf(line.skuId)
  const { number: count } = line
  if (request.original === 'blindBox') {
    const box = boxRecord(`${line.blindBoxId}`, openId)
    const goods = { ...box, price: box.activityPrice, credit: box.activityCredit }
    return { goods, taken: { goodsId, count, box: `${line.blindBoxId}` } as Taken }
  }
  const goods = goodsRecord(goodsId)
  if (skuId) Object.assign(goods, { price: findSku(goodsId, skuId).price })
  const taken: Taken = { goodsId, skuId, count }
  if ([11, 13].includes(request.original)) {
    const slot = `${request.timesId}`
    const { price, credit } = flashResponse(slot, goodsId).flashGoods!
    return { goods: { ...goods, price, credit }, taken: { ...taken, flash: { slot, id: `${request.flashId}` } } }
  }
  if ([15, 16].includes(request.original)) {
    const { groupGoodsId = '', leaderOrderNo } = request
    const group = { groupGoodsId, leaderOrderNo, groupNumber: line.groupNumber, skuId, number: count }
    return { goods: { ...goods, price: groupPrice(group, openId), credit: 0 }, taken, group }
  }
  return { goods, taken }
}

function typeOf({ goodsType, vrType }: { goodsType?: unknown; vrType?: unknown }): string {
  if (goodsType === '1') return 'entity'
  return vrType === 'tour' ? 'tour' : 'coupon'
}

export function placeShopOrder(request: ShopOrderRequest, visitor: Visitor): { id: string } {
  const { deliveryType, scCouponNo, contact, receiver, province = '', city = '', area = '', address = '' } = request
  const { member, openId } = visitor
  const { goods, taken, group } = offerOf(request, visitor)
  const { goodsId, count } = taken
  if (!(Number.isInteger(count) && count > 0)) refuse('请选择购买数量')
  if (deliveryType ? !goods.deliveryLimit?.includes(deliveryType) : goods.deliveryLimit) refuse('请选择收货方式')
  if (deliveryType === deliveryTypes.POST ? !address : !contact) refuse('请填写收货信息')
  const totalCredit = Number(goods.credit ?? 0) * count
  const cards = member?.cardListDto ?? []
  const card = cards.find(({ cardNo }) => cardNo === request.cardNo) ?? cards[0]
  if (totalCredit > (card?.pointBalance ?? 0)) refuse('积分余额不足')

  const goodsPrice = yuan(Number(goods.price) * count)
  const coupon = shopCoupons(member?.memberId, goodsId, goodsPrice).find(({ couponNo }) => couponNo === scCouponNo)
  if (scCouponNo && !coupon) refuse('优惠券不可使用')
  const concessionaryPrice = Math.min(goodsPrice, Number(coupon?.discountPrice ?? 0))
  const freight = deliveryType === deliveryTypes.POST ? freightOf(request.listShopGoods[0], province) : null
  if (freight?.resultCode === 1) refuse('该地区不在配送范围内')
  const logisticsCost = prepaidFreight(freight)
  const actualPrice = yuan(goodsPrice - concessionaryPrice + logisticsCost)
  if (actualPrice !== Number(request.totalPrice)) refuse('订单金额已变化，请返回重新选择商品')
  takeAll(taken, openId)
  markShopCoupon(scCouponNo, 'U')

  const { name: goodsName, logo: goodsLogo, hotelList } = goods
  const line = { goodsId, goodsName, goodsLogo, price: goods.price!, actualNumber: count, hotelList, counponList: [] }
  const isBox = request.original === 'blindBox'
  const record = addShopOrder(
    visitor,
    {
      orderStatus: shopOrderStates.UNPAID,
      original: `${request.original}`,
      goodsType: typeOf(goods),
      deliveryType,
      refund: goods.refund,
      notifyFlag: isBox ? 'N' : null,
      hotelCode: goods.hotelCode,
      remark: request.remark,
      goodsPrice,
      logisticsCost,
      concessionaryPrice,
      actualPrice,
      totalCredit,
      contact,
      receiver,
      ...(deliveryType === deliveryTypes.POST && { province, city, area, address }),
      refundList: [],
      codeList: [],
      listShopOrderItem: [line],
    },
    { ...taken, couponNo: scCouponNo, cardId: card?.cardId },
  )
  if (group) enterGroup(group, record.orderNo, visitor)
  if (!actualPrice) markPaid(findShopOrder(record.id, visitor))
  return { id: record.id }
}
