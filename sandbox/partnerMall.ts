import type { MallOrder } from '@/pages/myPKG/jdShop/api'
import { amountOf } from '@/pages/myPKG/jdShop/parts'
import { findMallOrder, mallGoods, orderFromMall, ordersOf, signInToMall, takePoints } from './partnerMall/orders'
import { beginTrade, signedPayment } from './payments/trades'
import { address, picture, refuse, vendor, VendorResponse, web } from './server'
import { toText } from './server/addresses'
import mallPage from './web/mall.html?raw'

/** The mall of another retailer: a separate web page, whose orders members pay with points and money. */

interface Payment {
  orderNo: string
  cardId: string
}

export default [
  vendor.post<never, { memberToken?: string }>('/api/shop/AutoLogin', ({ params, visitor }) => {
    if (!visitor.member || params.memberToken !== visitor.member.memberToken) refuse('会员登录已失效')
    return new VendorResponse({
      result: 1,
      retVal: null,
      msg: address(`vendor/mall/index.html?token=${signInToMall(visitor)}`),
    })
  }),
  vendor.get<MallOrder, { orderId: string }>('/api/shop/getJdOrderInfo', ({ params, visitor }) => {
    const { credit, totalMoney, orderStatus } = findMallOrder(params.orderId, visitor)
    return { credit, totalMoney, orderStatus }
  }),
  vendor.post<null, Payment>('/api/shop/jdJinLiPay', ({ params, visitor }) => {
    takePoints(findMallOrder(params.orderNo, visitor), visitor, params.cardId)
    return null
  }),
  vendor.post<string, Payment>('/api/shop/payJd', ({ params, visitor }) => {
    const { id, totalMoney, orderStatus, taken, credit } = findMallOrder(params.orderNo, visitor)
    if (orderStatus === '9') return JSON.stringify({ retVal: null, msg: '订单已支付，请勿重复支付' })
    if (credit && !taken.length) return JSON.stringify({ retVal: null, msg: '请先支付积分' })
    const trade = beginTrade(id, totalMoney * 100)
    return JSON.stringify({ retVal: { html: JSON.stringify(signedPayment(trade.id, totalMoney)) }, msg: '' })
  }),

  web.get<never, { token: string }>('vendor/mall/index.html', ({ params: { token } }) => {
    const shown = ({ id, look, ...goods }: (typeof mallGoods)[0]) => ({
      id,
      name: goods.name,
      picture: picture(look),
      amount: amountOf(goods),
    })
    const orders = ordersOf(token).map(({ id, goodsId, orderStatus }) => ({
      ...shown(mallGoods.find((goods) => goods.id === goodsId)!),
      id,
      paid: orderStatus === '9',
    }))
    // Anybody can make up a token. It mustn't be able to end the script that it is written into.
    const mall = toText({ token, goods: mallGoods.map(shown), orders }).replaceAll('<', '\\u003c')
    const shop = mallPage.replace('/*mall*/ {}', () => mall)
    return new Response(shop, { headers: { 'Content-Type': 'text/html; charset=utf-8' } })
  }),
  web.post<string, { token: string; goodsId: string }>('vendor/mall/order', ({ params }) =>
    orderFromMall(params.token, params.goodsId),
  ),
  /** For tests: the points that were taken for an order, one entry for each payment. */
  web.get<number[], { orderId: string }>('sandbox/mallPoints', ({ params }) => findMallOrder(params.orderId).taken),
]
