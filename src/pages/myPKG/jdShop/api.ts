import { markExpected } from '@/kit/errors'
import { useStore } from '@/store'
import { config, mxGet, mxPost } from '@/utils/marlix/client'
import type { MxResponse } from '@/utils/marlix/client'
import type { SignedPayment } from '@/utils/orders/payment'

/** The mall of another retailer, where the vendor's members pay with their card's points and with money. */

const { hotelCode, hotelGroupCode, appid } = config

/** Signs the member in to the mall. The response's `msg` is the URL that opens it, or the reason for a refusal. */
export function signInToMall(): Promise<MxResponse<unknown>> {
  const { memberId, memberToken } = useStore().mxUserInfo
  const query = { hotelCode, hotelGroupCode, memberId, uid: memberId, memberToken }
  return mxPost('/api/shop/AutoLogin', { ...query, __custom: true })
}

export interface MallOrder {
  /** "9": paid. "3": the points are paid, but not the money yet. */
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

/** Takes the order's points from the member's card. `result` is 1 on success; otherwise `msg` is the reason. */
export function payWithPoints(orderNo: string, totalCredit: MallOrder['credit']): Promise<MxResponse<unknown>> {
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

/** Resolves with the payment for the messaging platform to collect, or with the reason why there is none. */
export async function beginMoneyPayment(orderNo: string): Promise<{ signed?: SignedPayment; msg?: string }> {
  const text = await mxPost<string>('/api/shop/payJd', { ...payment(orderNo), payType: 'wechat_mini_app' })
  const { retVal, msg } = JSON.parse(text) as { retVal?: { html: string } | null; msg?: string }
  return retVal ? { signed: JSON.parse(retVal.html) as SignedPayment } : { msg }
}
