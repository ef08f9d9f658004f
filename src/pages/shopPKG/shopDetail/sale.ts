import { productKinds } from '@/components/shop/orderDictionary'
import { hasSpecs } from '@/components/shop/products'
import type { Product } from '@/components/shop/products'
import { leftOf } from '@/components/shop/skus'
import { destinationDate, destinationMoment, destinationTime } from '@/utils/dates'
import { fixZero } from '@/utils/filters'
import { $isEmpty } from '@/utils/globalMethods/values'

/** Whether a product can be bought now, in words for the visitor. */
export interface Sale {
  /** Why the product can't be bought. Empty if it can. */
  obstacle: string
  /** When its sale begins or ends, if there is something to say. */
  notice: string
}

const HOUR_MS = 3_600_000
/** The beginning of a notice that a sale is about to start. */
export const SOON = '即将开售'
/** The back end's value for a sale that doesn't end. */
const NO_END = '2999-01-01 00:00:00'

const inWords = (time: number) =>
  destinationMoment(time).replace(/(\d+)-(\d+)-(\d+)/, (_, year, month, day) => `${year}年${month}月${day}日`)

function countDown(leftMs: number): Sale {
  const seconds = Math.ceil(leftMs / 1000)
  const left = `${Math.floor(seconds / 60)}分${fixZero(seconds % 60)}秒`
  return { obstacle: '暂未开售', notice: `${SOON}，${left}后开始销售` }
}

/** The state of a ticket's sale today: tickets are only sold at certain hours. */
function hoursOf({ payBeginTime, payEndTime }: Product, now: number): Sale | undefined {
  const today = destinationDate(now)
  const begin = payBeginTime ? destinationTime(`${today} ${payBeginTime}`) : NaN
  if (now < begin) {
    const isSoon = begin - now <= HOUR_MS && destinationDate(begin - HOUR_MS) === today
    return isSoon ? countDown(begin - now) : { obstacle: '暂未开售', notice: `每日${payBeginTime} 开始销售` }
  }
  const end = payEndTime ? destinationTime(`${today} ${payEndTime}`) : NaN
  if (now > end) return { obstacle: '暂停销售', notice: `每日${payEndTime} 停止销售` }
}

function periodOf(product: Product, now: number): Sale | undefined {
  const { businessTypeId, saltBeginTime, saltEndTime, existEndTime } = product
  const begin = saltBeginTime ? destinationTime(saltBeginTime) : NaN
  const end = saltEndTime ? destinationTime(saltEndTime) : NaN
  if (now > end) return { obstacle: '暂停销售', notice: '已过销售时间' }
  if (now < begin) {
    if (begin - now <= HOUR_MS) return countDown(begin - now)
    return { obstacle: '暂未开售', notice: `${SOON}，${inWords(begin)} 开始销售` }
  }
  const hours = now >= begin && businessTypeId === productKinds.TICKET ? hoursOf(product, now) : undefined
  if (hours) return hours
  if (Number(existEndTime) === 1 && end && saltEndTime !== NO_END) {
    return { obstacle: '', notice: `${inWords(end)} 停止销售` }
  }
}

/** Whether the merchant who owns the product no longer allows its sale. */
const isWithdrawn = ({ authed, procureVo }: Product) =>
  Number(authed) === 1 && procureVo && (Number(procureVo.status ?? 1) === 0 || Number(procureVo.authStatus) === 1)

function stockOf(product: Product): number {
  const { skuList, surplusNum } = product
  const own = $isEmpty(surplusNum) || Number(surplusNum) === -1 ? Infinity : Number(surplusNum)
  const inSkus = hasSpecs(product) && skuList.length ? skuList.reduce((sum, sku) => sum + leftOf(sku), 0) : Infinity
  return Math.min(own, inSkus)
}

/** The remaining stock, in words. Empty if there is no limit. */
export function getSurplusNum(product: Product): string {
  const left = stockOf(product)
  if (left <= 0) return '已售罄'
  return left === Infinity ? '' : `库存${left}件`
}

/** The kinds of products that the page and the checkout support. */
const kinds: readonly string[] = Object.values(productKinds)
export const isKnownKind = ({ businessTypeId }: Product): boolean => kinds.includes(businessTypeId)

export function saleOf(product: Product, now: number): Sale {
  if (!isKnownKind(product)) return { obstacle: '该商品暂不支持购买', notice: '' }
  const { obstacle, notice } = periodOf(product, now) ?? { obstacle: '', notice: '' }
  if (obstacle) return { obstacle, notice }
  if (Number(product.status ?? 1) === 0 || isWithdrawn(product)) return { obstacle: '已下架', notice }
  return { obstacle: stockOf(product) <= 0 ? '已售罄' : '', notice }
}
