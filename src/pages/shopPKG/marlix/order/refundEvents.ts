import { listOf, partsOf, textOf } from '@/utils/requests/oddAnswers'
import type { ShopOrder, ShopRefund } from '../records'

/** A step of the buyer or the merchant in an order's refunds. */
export interface RefundEvent {
  by: 'buyer' | 'merchant'
  time?: string | null
  lines: string[]
  pictures?: string[]
}

const kinds: Record<string, [kind: string, goodsState: string]> = {
  1: ['退货退款', '已收到货'],
  2: ['仅退款', ''],
  3: ['仅退款', '已收到货'],
  4: ['仅退款', '未收到货'],
}

export function refundText({ refundPrice, refundCredit }: ShopRefund): string {
  const money = Number(refundPrice) > 0 ? `¥${refundPrice}` : ''
  const points = Number(refundCredit) > 0 ? `${refundCredit}积分` : ''
  return [money, points].filter(Boolean).join('+') || '¥0'
}

/** The steps of one refund, the newest first. */
function eventsOf(refund: ShopRefund): RefundEvent[] {
  const { refundDatetime, notRefundTime, remark, deliveryTime, deliveryCompanyName, deliveryNo } = refund
  const progress = refundDatetime ? 3 : Number(refund.confirmReceiveStatus ?? 0)
  const isReturn = `${refund.confirmReceiveRefund}` === '1'
  const [kind, goodsState] = kinds[`${refund.confirmReceiveRefund}`] ?? ['退款', '']

  const events: RefundEvent[] = []
  const addEvent = (by: RefundEvent['by'], time: string | null | undefined, ...lines: string[]) =>
    events.push({ by, time, lines })

  if (notRefundTime) {
    if (remark === '用户取消退款') addEvent('buyer', notRefundTime, remark)
    else addEvent('merchant', notRefundTime, `商家拒绝退款：${remark ?? ''}`)
  }
  if (progress >= 2) {
    if (refundDatetime) addEvent('merchant', refundDatetime, `商家同意退款，退款金额${refundText(refund)}`)
    if (isReturn) addEvent('merchant', refund.confirmReceiveTime, '商家确认收货。')
  }
  if (progress >= 1 && isReturn) {
    const parcel = `物流公司：${deliveryCompanyName ?? ''},物流单号：${deliveryNo ?? ''}`
    if (deliveryTime) addEvent('buyer', deliveryTime, `买家退货。${parcel}`)
    addEvent('merchant', refund.agreeDeliveryTime, '商家同意了本次退款申请。')
  }
  events.push({
    by: 'buyer',
    time: refund.applyRefundDatetime,
    lines: [
      `买家发起了${kind}申请。`,
      ...(goodsState ? [`货物状态：${goodsState}`] : []),
      `退款商品：${textOf(refund.goodsInfo)}`,
      `退款原因：${textOf(refund.refundChoose)}`,
      `退款描述：${textOf(refund.refundReason)}`,
      `退款金额：${refundText(refund)}`,
    ],
    pictures: partsOf(refund.refundPicture, ';'),
  })
  return events
}

export const refundEvents = ({ refundList }: ShopOrder): RefundEvent[] => listOf(refundList).flatMap(eventsOf)
