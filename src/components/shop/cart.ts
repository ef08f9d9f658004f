import { settings } from '@/settings'
import { $http } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'

/** The cart of the operator's shop, which the checkout loads too. Money in fen. */

declare module '@/kit/events' {
  interface AppEvents {
    /** A product was sent to the cart. It may be in there even if that failed. */
    addedToCart: []
  }
}

/**
 * A product in the cart, and how much of it. The cart passes a list of these to the checkout as a JSON string,
 * `productList`.
 */
export interface ChosenProduct {
  productId: string
  /** Empty if the product has no specifications. */
  skuId?: string | null
  quantity: number
}

/** The `status` of a line in the cart. */
export const lineStates = {
  /** Can't be bought any more. */
  GONE: 0,
  READY: 1,
  /** Needs another specification. */
  CHANGED: 2,
} as const

export interface CartLine extends ChosenProduct {
  /** The line's own id. */
  id: string
  merchantId: string
  subMchId: string
  productName: string
  /** The values of its specification, joined by "/". */
  skuName?: string | null
  coverUrl?: string | null
  currentPrice: number
  status: (typeof lineStates)[keyof typeof lineStates]
  purchaseQuantiyAtLeast?: number | null
  /** 0 is no limit, also for `remainStock`. */
  purchaseQuantiyAtMost?: number | null
  remainStock?: number | null
  /** 0 free, 1 and 2 paid on delivery (ordinary, express), otherwise collected at the store. */
  freeShipping?: number | null
}

/** The lines of one store. */
export interface CartGroup {
  merchantId: string
  /** 1: can't be paid together with another merchant's goods. 2: can, unless that merchant is of type 1. */
  mchType: number
  subMchId: string
  subMchName: string
  productList: CartLine[]
}

const withNumbers = (line: CartLine): CartLine => ({
  ...line,
  quantity: Number(line.quantity) || 1,
  status: Number(line.status) as CartLine['status'],
})

/** Loads the whole cart, or only the given products. Reporting a failure is up to the page. */
export async function fetchCart(productList?: readonly ChosenProduct[]): Promise<CartGroup[]> {
  const address = `${settings.TQV_API}/shopCard/queryProductShopList`
  const groups = await $http.ask<CartGroup[]>(address, { productList }, { custom: { hideToast: true } })
  return listOf(groups)
    .map((group) => ({ ...group, productList: listOf(group.productList).map(withNumbers) }))
    .filter(({ productList: lines }) => lines.length)
}

/** Loads the number of lines in the cart. */
export async function fetchCartCount(): Promise<number> {
  const custom = { hideToast: true }
  return Number(await $http.ask<number>(`${settings.TQV_API}/shopCard/queryProductNumber`, {}, { custom })) || 0
}
