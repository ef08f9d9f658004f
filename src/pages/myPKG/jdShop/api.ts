import { markExpected } from '@/kit/errors'
import { useStore } from '@/store'
import { config, mxGet, mxPost } from '@/utils/marlix/client'
import type { MxAnswer } from '@/utils/marlix/client'
import type { SignedPayment } from '@/utils/payment'

/** The mall of another retailer, where the vendor's members pay with the points of their card, and with money. */

const { hotelCode, hotelGroupCode, appid } = config

/** Signs the member in there. The answer's `msg` is the address that opens the mall, or says why there is none. */
export function signInToMall(): Promise<MxAnswer<unknown>> {
  const { memberId, memberToken } = useStore().mxUserInfo
  const query = { hotelCode, hotelGroupCode, memberId, uid: memberId, memberToken }
  return mxPost('/api/shop/AutoLogin', { ...query, __custom: true })
}

export interface MallOrder {
  /** "9": paid. "3": of points and money, the points are paid. */
  orderStatus?: string | number | null
  /** In points. */
  credit?: number | string | null
  /** In yuan. */
  totalMoney?: number | string | null
}

export async function fetchMallOrder(orderId: string): Promise<MallOrder> {
  const order = await mxGet<MallOrder | null>('/api/shop/getJdOrderInfo', { orderId }, true)
  if (!order) throw markExpected(new Error(`The mall has no order ${orderId}`))
  return order
}

const payment = (orderNo: string) => ({
  orderNo,
  hotelCode,
  hotelGroupCode,
  appid,
  openid: useStore().userInfo.openId,
})

/** Takes the order's points from the member's card. `result` 1: they are taken; otherwise `msg` says why not. */
export function payWithPoints(orderNo: string, totalCredit: MallOrder['credit']): Promise<MxAnswer<unknown>> {
  const { memberId, memberToken, cardId, cardNo } = useStore().mxUserInfo
  return mxPost('/api/shop/jdJinLiPay', {
    ...payment(orderNo),
    channel: 'mini_app',
    totalCredit,
    memberId,
    memberToken,
    cardId,
    cardNo,
    __custom: true,
  })
}

/** What the messaging platform is to collect, or why it isn't. */
export async function beginMoneyPayment(orderNo: string): Promise<{ signed?: SignedPayment; msg?: string }> {
  const text = await mxPost<string>('/api/shop/payJd', { ...payment(orderNo), payType: 'wechat_mini_app' })
  const { retVal, msg } = JSON.parse(text) as { retVal?: { html: string } | null; msg?: string }
  return retVal ? { signed: JSON.parse(retVal.html) as SignedPayment } : { msg }
}
