import { listOf, textOf } from '@/utils/requests/oddAnswers'
import type { GoodsGroup, HotelGoods, NearHotel } from './api'

/** The tabs on the page of a hotel, below its card. Links name them by these numbers. */
export const ROOMS = 1
export const MEETINGS = 4
export const NEARBY = 5
export const GUIDES = 6
/** The first tab with goods. The next ones have the numbers after it. */
const GOODS = 8

export interface HotelTab {
  name: string
  value: number
  goods: HotelGoods[]
}

/** Returns the tabs: rooms, goods with their last group first, surroundings and travel guides. */
export function hotelTabs(groups: readonly GoodsGroup[] = [], near: NearHotel = {}): HotelTab[] {
  let next = GOODS
  const sold = groups
    .map(({ name, goods }) => ({ name: textOf(name), goods: listOf(goods) }))
    .filter(({ goods }) => goods.length)
    .map((group) => ({ ...group, value: group.name.includes('会议') ? MEETINGS : next++ }))
  const others = [
    { name: '周边', value: NEARBY, found: [...listOf(near.scenicList), ...listOf(near.foodList)] },
    { name: '攻略', value: GUIDES, found: listOf(near.strategyList) },
  ]
  return [
    { name: '房型', value: ROOMS, goods: [] },
    ...sold.reverse(),
    ...others.filter(({ found }) => found.length).map(({ name, value }) => ({ name, value, goods: [] })),
  ]
}
