import { useStore } from '@/store'
import { config, mxPost } from '@/utils/marlix/client'
import { couponTypes, isRate } from '@/utils/marlix/codes'
import { listOf } from '@/utils/requests/oddAnswers'
import { Refusal } from '@/utils/requests/tellFailure'
import { withQuery } from '@/kit/query'
import type { GoodsOnSale } from '../goodsOnSale'
import type { Purchase } from '../purchase'
import type { Freight, Recipient, ShopCoupon, ShopOrderRequest } from './request'
import { writeLine } from './writeOrder'

/** The requests of the checkout in the vendor's shop. */

const { appid, hotelCode, hotelGroupCode, hotelGroupId, hotelId } = config

/** Loads the fee for delivering goods to an address. `null` if delivery is free. */
export async function fetchFreight(purchase: Purchase, recipient: Recipient, remark = ''): Promise<Freight | null> {
  const { userInfo, mxUserInfo } = useStore()
  const { goodsId, number, skuId } = writeLine({}, purchase)
  const response = await mxPost<Freight | null>('/api/shop/deliveryPrice', {
    listShopGoods: [{ goodsId, number, hotelCode, hotelGroupCode, skuId }],
    memberId: mxUserInfo.memberId,
    appid,
    openId: userInfo.openId,
    original: 1,
    channel: 'wechat',
    deliveryType: purchase.delivery,
    cardNo: mxUserInfo.cardNo,
    ...recipient,
    remark,
  })
  return response || null
}

/** Loads the member's coupons for an order. The vendor suggests the first one. */
export async function fetchCoupons(goods: GoodsOnSale, purchase: Purchase, totalPrice: number): Promise<ShopCoupon[]> {
  const { name, typeId, goodsType, vrType, stock, price, paymentMethod } = goods
  const { goodsId, num: number, skuId = '' } = purchase
  const line = { goodsId, name, typeId, goodsType, vrType, stock, number, price, paymentMethod, skuId }
  const path = withQuery('/api/shop/getAvailableCoupon.json', { hotelGroupCode, hotelGroupId, hotelId })
  const response = await mxPost<ShopCoupon[] | null>(path, {
    shopGoodsList: [line],
    hotelGroupCode,
    hotelGroupId,
    totalPrice,
    hotelCode,
    memberId: useStore().mxUserInfo.memberId,
  })
  return listOf(response).map((coupon) => (isRate(coupon) ? { ...coupon, couponType: couponTypes.RATE } : coupon))
}

/** Places the order and resolves with its id. */
export async function submitOrder(request: ShopOrderRequest): Promise<string> {
  const { result, retVal, msg } = await mxPost<{ id?: string | number; resultMessage?: string } | null>(
    '/api/shop/submitOrder',
    { ...request, __custom: true },
  )
  if (result !== 1) throw new Refusal(msg || retVal?.resultMessage || '下单失败，请稍后再试')
  return `${retVal?.id ?? ''}`
}
