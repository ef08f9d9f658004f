import type { RecommendedGoods } from '@/components/cards/records'
import { settings } from '@/settings'
import { $http } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'
import type { PageQuery } from '@/utils/requests/usePagedList'

/** A tab that the operator has filled with goods of the vendor's shop. */
export interface GoodsTab {
  id: string
  name: string
  /** Sent back unchanged to request the tab's goods. */
  goodIds?: unknown
}

export interface Background {
  backgroundImage?: string | null
  /** The title of the card that visitors share. */
  title?: string | null
}

const PREMIUM = `${settings.TQV_API}/app/premium-goods`

export const fetchBackground = () => $http.ask<Background>(`${PREMIUM}/queryBackgroundForDetail`)

export const fetchTabs = async () => listOf(await $http.ask<GoodsTab[]>(`${PREMIUM}/queryForList`, { status: 1 }))

export const fetchTabGoods = ({ pageNo, pageSize }: PageQuery, { goodIds }: GoodsTab) =>
  $http.ask<Page<RecommendedGoods>>(`${settings.TQV_API}/marlix/goods/queryForPage`, { pageNo, pageSize, ids: goodIds })

/** The price of goods in fen, in points, or in both. The record has hundredths of points. */
export function priceOf({ price, credit }: Pick<RecommendedGoods, 'price' | 'credit'>) {
  const points = Number(credit) > 0 ? `${Number(credit) / 100}积分` : ''
  return Number(price) > 0 || !points ? { money: price ?? '', points: points && `+${points}` } : { points }
}
