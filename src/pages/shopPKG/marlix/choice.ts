import { listOf, textOf } from '@/utils/oddAnswers'
import type { GoodsOnSale } from './goodsOnSale'
import type { Purchase } from './purchase'
import type { GroupEntry, GroupGoods, GroupPrices, GroupTier, SkuRecord, StockEntry } from './records'

/** What a visitor chooses of goods, and what comes of it: one specification, its price, and how many there can be. */

/** The stock of exactly these values, one of each kind. The vendor joins their ids in one text: 1 isn't in 12. */
export function findEntry(record: SkuRecord, values: readonly (string | undefined)[]): StockEntry | undefined {
  if (!values.length || values.includes(undefined)) return undefined
  const idsOf = ({ helpCode }: StockEntry) => textOf(helpCode).split(/[^\dA-Za-z]+/)
  return listOf(record.stock)
    .filter((entry) => values.every((value) => idsOf(entry).includes(value!)))
    .at(-1)
}

/** How a group buys the goods; `joins` is the leader's entry in a group that is open already. */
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

/** What one costs in yuan. Goods for points alone need no price; what has neither has an empty one, and isn't sold. */
function costOf({ price, credit }: { price?: number | string | null; credit?: number | string | null }) {
  if (isUsable(price)) return price!
  return Number(credit) > 0 ? 0 : ''
}

/** What one costs in a group of this size. Nothing where it has no price, and so can't be ordered. */
export function tierPrice({ groupPrice }: GroupTier, { priceType }: GroupPrices, goods: GroupGoods) {
  if (isUsable(groupPrice)) return groupPrice
  return Number(priceType) === 1 && isUsable(goods.groupPrice) ? goods.groupPrice : undefined
}

/** The sizes from which a visitor can choose. Who joins a group has no choice: it has its size. */
export function tiersOf(prices: GroupPrices, { joins }: GroupPurchase): GroupTier[] {
  const tiers = listOf(prices.list)
  if (!joins) return tiers
  const own = tiers.filter(({ groupNumber }) => `${groupNumber}` === `${joins.groupNumber}`)
  return own.length && Number(prices.priceType) !== 1 ? own : tiers.slice(0, 1)
}

interface Chosen {
  goods: GoodsOnSale
  /** Missing for goods of one kind. */
  entry?: StockEntry
  group?: GroupPurchase
  tier?: GroupTier
  prices?: GroupPrices
}

/** What is chosen, as it is bought. How many and how it is handed over come later. */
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

/** The most that one purchase may be of. */
export function mostOf({ buyLimit }: GoodsOnSale, stock: unknown): number {
  const left = Math.max(0, Math.floor(Number(stock) || 0))
  return Number(buyLimit) > 0 ? Math.min(left, Number(buyLimit)) : left
}
