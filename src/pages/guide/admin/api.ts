import { $http } from '@/utils/requests/http'
import { fetchOrderPage, fetchOrderRecord, ORDERS } from '../api'
import type { GuideOrderQuery } from '../api'
import type { GuideOrder } from '../records'

/** The requests of tour guides about their own work. */

const OWN = `${ORDERS}/guide-user`

export const fetchOwnOrders = (query: GuideOrderQuery) => fetchOrderPage(`${OWN}/queryGuideUserForPage`, query)

export const fetchOwnOrder = (orderId: string) => fetchOrderRecord(`${OWN}/queryGuideUserDetail`, orderId)

/** Whether the guide can redeem a code now. */
export interface CodeCheck {
  /** The order that the code belongs to. */
  order?: GuideOrder | null
  /** 0: yes, 1: not by this guide, 2: redeemed already, 3: not now, 4: no such code. Other states exist. */
  status?: number | string | null
}

export const checkCode = (exchangeCode: string) =>
  $http.load<CodeCheck>(`${OWN}/queryOrderWriteOffBefore`, { exchangeCode })

/** The caller has to tell the guide about a refusal. */
export const redeemCode = (exchangeCode: string) =>
  $http.ask(`${OWN}/writeOff`, { exchangeCode }, { custom: { hideToast: true } })

/** In fen. */
export interface GuideIncome {
  todayIncome?: number | null
  totalIncome?: number | null
  monthIncome?: number | null
}

export const fetchIncome = () => $http.load<GuideIncome>(`${OWN}/queryOrderCountGuideIncome`, {})
