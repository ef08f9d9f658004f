import type { Product, TimeSlot, UsableDate } from '@/components/shop/products'
import type { ProductStore } from '@/components/shop/stores'
import type { BuyTicketDescription } from '@/pages/appointmentPKG/tickets'
import { encrypted, features, refuse, web } from './server'
import type { Offer } from './shop/offers'
import { changeOffer, productOf, slotsOf, usableDates } from './shop/products'
import { onSale } from './shopShelves'
import { stores } from './world'

/** The products of the operator's shop, their days and times, and its stores. */

const canUseDate = (kind: string) =>
  features.post<UsableDate[], { id: string }>(`/product/${kind}/queryCanUseDate`, ({ params }) =>
    usableDates(`${params.id}`),
  )

export default [
  // Links contain only the product's id.
  ...['selectOneById', 'detailProduct'].map((name) =>
    features.post<Product, { id: string; mchId?: string | null }>(`/product/base/${name}`, ({ params }) =>
      productOf(`${params.id}`),
    ),
  ),
  features.post<BuyTicketDescription, { id: string }>('/product/ticket/queryBuyTicketDescription', ({ params }) => {
    const { purchaseQuantiyAtLeast, ...product } = productOf(`${params.id}`)
    return { ...product, purchaseQuantityAtLeast: purchaseQuantiyAtLeast }
  }),
  features.post<number, { id: string }>('/product/base/queryShareAmount', ({ params }) => {
    const { shareAmount, reapProfit } = productOf(`${params.id}`)
    return shareAmount ?? Number(reapProfit ?? 0) * 100
  }),
  ...['ticket', 'hotel', 'education', 'coupon'].map(canUseDate),
  features.post<TimeSlot[], { productId: string; sessionDate: string }>(
    '/product/ticket/queryTicketSurplusStock',
    ({ params }) => slotsOf(`${params.productId}`, params.sessionDate),
  ),

  features.post<string, { subMchId: string }>('/merchant/sub/selectOne', ({ params }) => {
    const store = stores.find(({ subMchId }) => subMchId === `${params.subMchId}`) ?? refuse('店铺不存在')
    const { subMchId, name, logo, address, latitude, longitude, phone, stopped } = store
    return encrypted<ProductStore>({
      subMchId,
      name,
      logo,
      address,
      latitude: `${latitude}`,
      longitude: `${longitude}`,
      phone,
      placeName: name,
      productNumber: onSale().filter(({ saleSubMchId }) => saleSubMchId === subMchId).length,
      merchantStatus: stopped ? 0 : 1,
    })
  }),

  /** For tests: changes how a product is sold, as in `{ id: '3005', currentPrice: 100, status: 0 }`. */
  web.post<Product, Offer & { id: string }>('sandbox/product', ({ params: { id, ...changes } }) => {
    changeOffer(id, changes)
    return productOf(id)
  }),
]
