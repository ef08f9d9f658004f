import { productKinds } from '@/components/shop/orderDictionary'
import type { PlatformOrder } from '@/components/shop/orders'
import { settings } from '@/settings'
import { $http } from '@/utils/requests/http'

/** An order as shown to anyone with the link from its buyer's text message. */
export type VoucherOrder = Pick<
  PlatformOrder,
  | 'productName'
  | 'orderId'
  | 'payTime'
  | 'quantity'
  | 'currentPrice'
  | 'businessTypeId'
  | 'useStartTime'
  | 'orderProductAttribute'
  | 'ticketCode'
> &
  Partial<Pick<PlatformOrder, 'status'>>

export const fetchVoucher = (smsQueryToken: string) =>
  $http.load<VoucherOrder>(`${settings.TQV_API}/order/query/queryOrderSms`, { smsQueryToken })

/** "2024-05-01 00:00:00" as "2024年05月01日". */
const inWords = (time: string) => time.replace(/^(\d+)-(\d+)-(\d+).*$/, '$1年$2月$3日')

/** Describes when the order can be used. `''` if it doesn't say. */
export function dateLine({ businessTypeId, useStartTime, orderProductAttribute }: VoucherOrder): string {
  const { periodStartTime, periodEndTime, validityStartTime, validityEndTime } = orderProductAttribute ?? {}
  const kind = `${businessTypeId}`
  if (kind === productKinds.TICKET && useStartTime) {
    const slot = periodStartTime && periodEndTime ? ` ${periodStartTime}至${periodEndTime}` : ''
    return `预计游玩日期：${inWords(useStartTime)}${slot}`
  }
  if (kind === productKinds.VOUCHER && validityStartTime && validityEndTime) {
    return `有效日期：${inWords(validityStartTime)}-${inWords(validityEndTime)}`
  }
  return ''
}
