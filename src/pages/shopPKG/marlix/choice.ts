import { listOf, textOf } from '@/utils/requests/oddAnswers'
import type { GoodsOnSale } from './goodsOnSale'
import type { Purchase } from './purchase'
import type { GroupEntry, GroupGoods, GroupPrices, GroupTier, SkuRecord, StockEntry } from './records'

/** The visitor's choice when buying goods, and what follows from it: a specification, its price, and its limit. */

/** Finds the stock entry that has all these values. `helpCode` joins their ids: "1" mustn't match "12". */
export function findEntry(record: SkuRecord, values: readonly (string | undefined)[]): StockEntry | undefined {
  if (!values.length || values.includes(undefined)) return undefined
  const idsOf = ({ helpCode }: StockEntry) => textOf(helpCode).split(/[^\dA-Za-z]+/)
  return listOf(record.stock)
    .filter((entry) => values.every((value) => idsOf(entry).includes(value!)))
    .at(-1)
}

/** A group buy of the goods. `joins` is the leader's entry if the visitor joins a group that is already open. */
export interface GroupPurchase {
  goods: GroupGoods
  joins?: GroupEntry
}

export function readGroupPrices(text: unknown): GroupPrices {
  try {
    return (JSON.parse(textOf(text) || '{}') as GroupPrices | null) ?? {}
  } catch {
    return {}
  }
}

const isUsable = (price: unknown) => price != null && price !== '' && Number(price) >= 0

/** The price of one piece in yuan: 0 for goods that only cost points, `''` for goods that aren't sold. */
function costOf({ price, credit }: { price?: number | string | null; credit?: number | string | null }) {
  if (isUsable(price)) return price!
  return Number(credit) > 0 ? 0 : ''
}

/** The price of one piece in a group of this size; `undefined` if the goods can't be ordered at this size. */
export function tierPrice({ groupPrice }: GroupTier, { priceType }: GroupPrices, goods: GroupGoods) {
  if (isUsable(groupPrice)) return groupPrice
  return Number(priceType) === 1 && isUsable(goods.groupPrice) ? goods.groupPrice : undefined
}

/** The group sizes that a visitor can choose from. A visitor who joins a group has no choice: its size is fixed. */
export function tiersOf(prices: GroupPrices, { joins }: GroupPurchase): GroupTier[] {
  const tiers = listOf(prices.list)
  if (!joins) return tiers
  const own = tiers.filter(({ groupNumber }) => `${groupNumber}` === `${joins.groupNumber}`)
  return own.length && Number(prices.priceType) !== 1 ? own : tiers.slice(0, 1)
}

interface Chosen {
  goods: GoodsOnSale
  /** Missing for goods without specifications. */
  entry?: StockEntry
  group?: GroupPurchase
  tier?: GroupTier
  prices?: GroupPrices
}

/** Converts the choice to a purchase. The quantity and the delivery type are added later. */
export function selectionOf({ goods, entry, group, tier, prices = {} }: Chosen): Omit<Purchase, 'num' | 'delivery'> {
  const usual = {
    goodsId: goods.id,
    skuPicture: goods.logo,
    price: costOf(goods),
    credit: goods.credit,
    stock: goods.stock,
    originalPrice: goods.proposedPrice,
  }
  const specified = entry && {
    skuId: entry.skuId,
    goodsId: entry.goodsId,
    originalPrice: entry.originalPrice,
  }
  if (goods.box) return { ...usual, productType: 'blindBox', activityGoodsId: goods.box.id }
  if (goods.flash) {
    const { id: flashId, goodsId: flashGoodsId, timesId, hotelId } = goods.flash
    return { ...usual, ...specified, productType: 'flash', flashId, flashGoodsId, timesId, hotelId }
  }
  const own = entry && {
    skuPicture: entry.skuPicture,
    price: costOf(entry),
    credit: entry.credit,
    stock: entry.stock,
  }
  if (!group) return { ...usual, ...specified, ...own }
  const { groupPrice, groupStock } = group.goods
  return {
    ...usual,
    ...specified,
    ...(own ?? { price: groupPrice ?? '', credit: '', stock: groupStock }),
    ...(tier && { groupNumber: tier.groupNumber, price: tierPrice(tier, prices, group.goods) ?? '' }),
    productType: 'group',
    groupGoodsId: goods.groupGoodsId ?? group.goods.id,
    groupLeaderOpenid: group.joins?.leaderOpenid,
    leaderOrderNo: group.joins?.leaderOrderNo,
  }
}

/** The largest quantity of one purchase. A visitor who can't buy another blind box is told when they try. */
export function mostOf({ buyLimit, box }: GoodsOnSale, stock: unknown): number {
  const left = Math.max(0, Math.floor(Number(stock) || 0))
  const limits = [Number(buyLimit), Number(box?.canBuyNumber)].filter((limit) => limit > 0)
  return Math.min(left, ...limits)
}
