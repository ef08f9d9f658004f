import { getStorage } from '@/kit/storage'
import { settings } from '@/settings'
import { $http } from '@/utils/http'
import { listOf } from '@/utils/oddAnswers'
import type { SignedPayment } from '@/utils/payment'

/** What the platform's cashier asks. Money is in fen. */

/** Who refuses says why in the cashier's own time. */
export const quietly = { custom: { hideToast: true } }

export interface PayWay {
  /** "1": the messaging platform, "20": the member's balance. */
  payChannel: string
  payChannelName: string
  mchType: string
  /** 1: chosen at first. */
  defaulted?: number | null
  balance?: number | null
}

export interface Bill {
  totalFee: number
  payWays: PayWay[]
}

/** What an order costs and how it can be paid. The pay service refuses what can't be paid, or not any more. */
export async function fetchBill(orderId: string): Promise<Bill> {
  const bill = await $http.load<Bill>(`${settings.PAY}/merchantPay/queryCanSelectType`, { orderId }, quietly)
  const payWays = listOf<PayWay>(bill.payWays).map((way) => ({ ...way, payChannel: `${way.payChannel}` }))
  return { totalFee: Number(bill.totalFee), payWays }
}

export interface BegunPayment {
  /** What the messaging platform is to collect; a balance has paid already. */
  unifiedOrderSignRsp?: SignedPayment | null
  outOrderId: string
}

export const beginPayment = (orderId: string, { mchType, payChannel }: PayWay): Promise<BegunPayment> =>
  $http.load(
    `${settings.PAY}/pay/prePay`,
    {
      orderId,
      mchType,
      tradeType: '01',
      payChannel,
      appId: settings.APPID,
      openId: getStorage<string>('openid') ?? '',
    },
    quietly,
  )

export const cancelParkingOrder = (orderId: string) =>
  $http.ask(`${settings.TQV_API}/parkade/order/cancelOrder`, { orderId }, quietly)
