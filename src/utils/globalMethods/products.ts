import { open, prepare, replace } from '@/kit/nav'
import type { Page } from '@/kit/nav'
import { settings } from '@/settings'
import { $http, asPrefetch } from '../requests/http'
import { listOf } from '../requests/oddAnswers'
import { whileHere } from './pages'

const DETAIL = '/pages/shopPKG/shopDetail/main'

/**
 * Opens the product's page, on top of the current one or in its place. `date` is the day for which the visitor needs the
 * product: its order form then begins with that day.
 */
export async function $productDetail(
  { id, saleMerchantId }: { id: string; saleMerchantId?: string | null },
  push = true,
  date?: string,
): Promise<void> {
  // Prefetch the page's own request: it needn't wait for the response to the one below.
  let isWaiting = true
  void prepare(DETAIL)
    .then((page) => isWaiting && saleMerchantId && asPrefetch(() => page.prefetch?.({ id, mchId: saleMerchantId })))
    .catch(() => {})
  // If the product can't be loaded, the visitor is told so and stays on their page.
  const product = await whileHere(
    $http.load<{ businessTypeId: number; saleMerchantId: string; saleSubMchId: string; id: string }>(
      `${settings.TQV_API}/product/base/selectOneById`,
      { id, mchId: saleMerchantId || null },
    ),
  )
  isWaiting = false
  if (!product) return
  const { businessTypeId, saleMerchantId: mchId, saleSubMchId: subMchId } = product
  const query = { businessTypeId, mchId, subMchId, id: product.id, date }
  // If the page can't be shown, it says so itself.
  await (push ? open : replace)(DETAIL, query).catch(() => {})
}

/** Opens a vendor hotel. `preview` is what the tapped card has already shown. */
export function $goHotelDetail(
  { code = '', hotelGroupCode = '' }: { code?: string; hotelGroupCode?: string },
  preview?: Page['preview'],
): void {
  void open('/pages/hotelPKG/hotelDetail/main', { code, hotelGroupCode }, undefined, preview && { preview })
}

/** Loads values that the operator configures by name, such as "icon.logo". Returns only the configured ones. */
export const $getPropValues = (propNames: readonly string[]): Promise<{ propName: string; propValue: string }[]> =>
  $http
    .post<{ propName: string; propValue: string }[]>(`${settings.TQV_API}/sys/other-config/list`, {
      propNames,
      status: 1,
    })
    .then(({ data }) => listOf(data))
