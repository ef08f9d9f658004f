import { getStorage } from '@/kit/storage'
import { settings } from '@/settings'
import type { SignedPayment } from '@/utils/orders/payment'
import { $http } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'

/** The requests of the platform's cashier. Money is in fen. */

/** Hides the client's toast: the cashier itself decides when to show why a request was refused. */
export const quietly = { custom: { hideToast: true } }

export interface PayMethod {
  /** "1": the messaging platform, "20": the member's balance. */
  payChannel: string
  payChannelName: string
  mchType: string
  /** 1: selected by default. */
  defaulted?: number | null
  balance?: number | null
}

export interface Bill {
  totalFee: number
  payWays: PayMethod[]
}

/** Loads an order's price and payment methods. The pay service refuses if it can't be paid, or no longer can. */
export async function fetchBill(orderId: string): Promise<Bill> {
  const bill = await $http.load<Bill>(`${settings.PAY}/merchantPay/queryCanSelectType`, { orderId }, quietly)
  const payWays = listOf<PayMethod>(bill.payWays).map((method) => ({ ...method, payChannel: `${method.payChannel}` }))
  return { totalFee: Number(bill.totalFee), payWays }
}

export interface BegunPayment {
  /** The payment for the messaging platform to collect. A payment from the balance is complete without it. */
  unifiedOrderSignRsp?: SignedPayment | null
  outOrderId: string
}

export const beginPayment = (orderId: string, { mchType, payChannel }: PayMethod): Promise<BegunPayment> =>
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
