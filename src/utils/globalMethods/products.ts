import { open, replace } from '@/kit/nav'
import { whileLoading } from '@/kit/ui'
import { settings } from '@/settings'
import { $http } from '../http'

/** Opens the product's page, on top of the current one or in its place. */
export async function $productDetail(
  { id, saleMerchantId }: { id: string; saleMerchantId?: string | null },
  push = true,
): Promise<void> {
  const find = $http.load<{ businessTypeId: number; saleMerchantId: string; saleSubMchId: string; id: string }>(
    `${settings.TQV_API}/product/base/selectOneById`,
    { id, mchId: saleMerchantId || null },
  )
  const show = find.then((product) =>
    (push ? open : replace)('/pages/shopPKG/shopDetail/main', {
      businessTypeId: product.businessTypeId,
      mchId: product.saleMerchantId,
      subMchId: product.saleSubMchId,
      id: product.id,
    }),
  )
  // Who refused has told so; the visitor stays where they are.
  await whileLoading(show, '加载中…', { mask: true }).catch(() => {})
}

/** Opens a vendor hotel. */
export function $goHotelDetail({ code = '', hotelGroupCode = '' }: { code?: string; hotelGroupCode?: string }): void {
  void open('/pages/hotelPKG/hotelDetail/main', { code, hotelGroupCode })
}

/** Values that the operator configures by name, such as "icon.logo". Only the configured ones come back. */
export const $getPropValues = (propNames: readonly string[]): Promise<{ propName: string; propValue: string }[]> =>
  $http
    .post<{ propName: string; propValue: string }[]>(`${settings.TQV_API}/sys/other-config/list`, {
      propNames,
      status: 1,
    })
    .then(({ data }) => data ?? [])
