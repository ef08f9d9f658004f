import { productKinds } from '@/components/shop/orderDictionary'
import type { Product, TimeSlot, UsableDate } from '@/components/shop/products'
import { refuse, state } from '../server'
import { bookable, day, days, daysAhead, moment, priceOn, products, stockOn } from '../world'
import { offers, saleAlways, usual, type Offer } from './offers'

/** A purchase of a product. Its times are as the checkout sends them, "YYYY-MM-DD 00:00:00". */
export interface Purchase {
  productId: string
  skuId?: string | null
  quantity: number
  useStartTime?: string | null
  /** The day of departure, for rooms. */
  useEndTime?: string | null
  /** The time slot of a ticket. */
  periodId?: string | null
}

/** The offers, computed only at the first request. Otherwise a sale that begins "in a minute" would never begin. */
const kept = state<Record<string, Offer>>('shopOffers', offers)
/** The number of pieces sold since the sandbox started, by everything that has a stock of its own. */
const sold = state<Record<string, number>>('shopSold', () => ({}))

const keyOf = (...parts: (string | null | undefined)[]) => parts.map((part) => part ?? '').join('/')
const soldOf = (...parts: Parameters<typeof keyOf>) => sold.value[keyOf(...parts)] ?? 0

/** Changes how the product is sold from now on: withdrawn, more expensive, sold out. */
export function changeOffer(productId: string, changes: Offer): void {
  kept.value[productId] = { ...kept.value[productId], ...changes }
}

function offerOf(id: string): Offer {
  const product = products.find((one) => one.id === id) ?? refuse('商品不存在')
  return { ...usual[product.businessTypeId], ...kept.value[id] }
}

/** The whole record as it is now. */
export function productOf(id: string): Product {
  const offer = offerOf(id)
  const { stock } = offer
  const { intro, ...product } = products.find((one) => one.id === id)!
  const bought = soldOf(id)
  const byDay = offer.calendarStockFirst === 1 || product.businessTypeId === productKinds.HOTEL
  const counted = stock !== undefined && !byDay
  const skuList = (offer.skuList ?? []).map((sku) => ({
    ...sku,
    surplusNum: sku.surplusNum == null ? null : sku.surplusNum - soldOf(id, sku.skuId),
    originalCost: Math.round((sku.currentPrice * product.originalCost) / product.currentPrice / 100) * 100,
  }))
  return {
    ...product,
    ...saleAlways,
    status: 1,
    authed: 0,
    coverUrl: product.productCoverUrl,
    openOriginalCost: product.originalCost > product.currentPrice ? 1 : 0,
    specType: 1,
    specList: [],
    existEndTime: 0,
    canUseBalance: 1,
    purchaseQuantiyAtLeast: 1,
    purchaseQuantiyAtMost: 0,
    pictureTextInfo: `<p>${intro}</p>${product.pictureUrl.map((picture) => `<p><img src="${picture}"></p>`).join('')}`,
    ...offer,
    skuList,
    defaultCheckedSku: skuList.find(({ surplusNum }) => surplusNum !== 0),
    repertoryType: counted ? 1 : 0,
    surplusNum: counted ? `${stock - bought}` : '-1',
    productTotal: counted ? product.purchasedNumber + stock : null,
    purchasedNumber: product.purchasedNumber + bought,
  }
}

/* ---------- days and times ---------- */

const leftOn = (id: string, date: string, stock: number) => stockOn(date, id, stock) - soldOf(id, date)

/** The days on which the product can be used, with their prices. */
export function usableDates(id: string): UsableDate[] {
  const { aheadDays, latestPayTime, calendarStockFirst, stock = 999, startTime, endTime } = offerOf(id)
  const { currentPrice } = productOf(id)
  const tooLate = latestPayTime && moment().slice(11, 16) > latestPayTime
  return bookable()
    .filter((date) => daysAhead(date) >= (aheadDays ?? (tooLate ? 1 : 0)))
    .filter((date) => (!startTime || date >= startTime) && (!endTime || date <= endTime))
    .filter((date) => leftOn(id, date, stock) > 0)
    .map((canUseDate) => ({
      canUseDate,
      currentPrice: calendarStockFirst ? priceOn(canUseDate, currentPrice) : currentPrice,
    }))
}

/** The time slots of a day. Five days from now there are none, although the calendar offers that day. */
export function slotsOf(id: string, date: string): TimeSlot[] {
  const { slots = [], stock = 0 } = offerOf(id)
  if (date === day(5)) return []
  return slots.map(([beginTime, endTime], index) => {
    const sessionId = `${id}-${index + 1}`
    // The second one is always sold out.
    const left = index === 1 ? 0 : stockOn(date, sessionId, stock)
    return { sessionId, beginTime, endTime, surplusNum: Math.max(0, left - soldOf(id, date, sessionId)) }
  })
}

/* ---------- selling ---------- */

const dateOf = (time: string | null | undefined) => time?.slice(0, 10) ?? ''

/** The days that a purchase takes: the nights of a stay, else the day of use. */
function daysOf({ useStartTime, useEndTime, productId }: Purchase): string[] {
  const { businessTypeId, needUseDate } = productOf(productId)
  const first = dateOf(useStartTime)
  if (businessTypeId === productKinds.HOTEL) return days(first, dateOf(useEndTime)).slice(0, -1)
  return businessTypeId === productKinds.TICKET || needUseDate ? [first] : []
}

/** The price of a purchase without coupons. */
export function amountOf(purchase: Purchase): number {
  const { productId, skuId, quantity } = purchase
  const product = productOf(productId)
  const sku = product.skuList.find((one) => one.skuId === skuId)
  const usable = usableDates(productId)
  const daily = daysOf(purchase).map((date) => usable.find(({ canUseDate }) => canUseDate === date)?.currentPrice)
  const price = daily.length
    ? daily.reduce<number>((sum, one) => sum + (one ?? product.currentPrice), 0)
    : (sku ?? product).currentPrice
  return price * quantity
}

/** The reason why a purchase isn't possible now, or `undefined` if it is. */
function obstacle(purchase: Purchase): string | undefined {
  const { productId, skuId, quantity, periodId } = purchase
  const product = productOf(productId)
  const { status, authed, procureVo, purchaseQuantiyAtLeast, purchaseQuantiyAtMost, limitType } = product
  const now = moment()
  if (status === 0 || (authed && (procureVo?.status === 0 || procureVo?.authStatus === 1))) return '商品已下架'
  if (product.saltBeginTime! > now) return '商品暂未开售'
  if (product.saltEndTime! < now) return '商品已停止销售'
  const { payBeginTime, payEndTime } = product
  const time = now.slice(11)
  if ((payBeginTime && time < payBeginTime) || (payEndTime && time > payEndTime)) return '不在售票时间内'
  if (!(quantity > 0) || quantity < (purchaseQuantiyAtLeast ?? 0)) return `${purchaseQuantiyAtLeast || 1}份起购`
  if (purchaseQuantiyAtMost && limitType !== 1 && quantity > purchaseQuantiyAtMost) {
    return `每单限购${purchaseQuantiyAtMost}份`
  }
  if (product.specType === 2) {
    const sku = product.skuList.find((one) => one.skuId === skuId)
    if (!sku) return '请选择商品规格'
    if (sku.repertoryType === 1 && sku.surplusNum! < quantity) return '库存不足'
  }
  if (product.surplusNum !== '-1' && Number(product.surplusNum) < quantity) return '库存不足'
  const dates = daysOf(purchase)
  if (product.businessTypeId === productKinds.HOTEL && !dates.length) return '请选择入离日期'
  const usable = usableDates(productId).map(({ canUseDate }) => canUseDate)
  const { stock = 999 } = offerOf(productId)
  if (dates.some((date) => !usable.includes(date) || leftOn(productId, date, stock) < quantity))
    return '所选日期库存不足'
  if (product.appointType) {
    const slot = slotsOf(productId, dates[0]!).find(({ sessionId }) => sessionId === periodId)
    if (!slot) return '请选择场次'
    if (`${dates[0]} ${slot.endTime}` < now) return '该场次已结束'
    if (slot.surplusNum < quantity) return '该场次余票不足'
  }
}

function move(purchase: Purchase, quantity: number) {
  const { productId, skuId, periodId } = purchase
  const dates = daysOf(purchase)
  const counters = [
    keyOf(productId),
    ...(skuId ? [keyOf(productId, skuId)] : []),
    ...dates.map((date) => keyOf(productId, date)),
    ...(periodId ? [keyOf(productId, dates[0], periodId)] : []),
  ]
  for (const counter of counters) sold.value[counter] = (sold.value[counter] ?? 0) + quantity
}

/** Takes an order's purchases from the stock. If one of them isn't possible, refuses and takes nothing. */
export function sell(purchases: readonly Purchase[]): void {
  purchases.forEach((purchase, index) => {
    const reason = obstacle(purchase)
    if (!reason) return move(purchase, purchase.quantity)
    giveBack(purchases.slice(0, index))
    refuse(reason)
  })
}

/** Returns the purchases of a cancelled or refunded order to the stock. */
export function giveBack(purchases: readonly Purchase[]): void {
  for (const purchase of purchases) move(purchase, -purchase.quantity)
}
