import { settings } from '@/settings'
import { $http } from '@/utils/requests/http'
import type { PageQuery } from '@/utils/requests/usePagedList'

/** The vendor's goods that the operator has selected, sorted by label. Money is in fen, points in hundredths. */

export interface MallLabel {
  id: string | number
  name: string
}

export interface LabelGoods {
  /** The id of the goods at the vendor. */
  goodsId: string | number
  logo?: string | null
  name: string
  secondTitle?: string | null
  price: number
  proposedPrice?: number | null
  credit?: number | null
}

const MALL = `${settings.TQV_API}/marlix/mallLabel`

export const fetchLabels = () => $http.ask<{ records?: MallLabel[] | null }>(`${MALL}/queryForAppPage`)

export const fetchLabelGoods = (
  { pageNo, pageSize }: Pick<PageQuery, 'pageNo' | 'pageSize'>,
  query: { labelId: string | number; goodsName: string },
) =>
  $http.ask<{ records?: LabelGoods[] | null; total?: number }>(`${MALL}/queryForLabelGoodsPage`, {
    ...query,
    pageNo,
    pageSize,
  })
