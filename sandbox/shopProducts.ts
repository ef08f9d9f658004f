import type { ShopCategory } from '@/components/shop/categories'
import type { Product, TimeSlot, UsableDate } from '@/components/shop/products'
import type { ProductStore } from '@/components/shop/stores'
import { encrypted, features, picture, refuse, web } from './server'
import type { Offer } from './shop/offers'
import { changeOffer, productOf, slotsOf, usableDates } from './shop/products'
import { products, stores } from './world'

/** The products of the operator's shop, their days and times, and its stores. */

const canUseDate = (kind: string) =>
  features.post<UsableDate[], { id: string }>(`/product/${kind}/queryCanUseDate`, ({ params }) =>
    usableDates(`${params.id}`),
  )

const category = (id: string, title: string, icon: string, children: string[], hot?: string): ShopCategory => ({
  id,
  title,
  hot,
  logo: picture(`icon/${icon}.png`),
  children: children.map((name, index) => ({ id: `${id}${index + 1}`, title: name })),
})

const categories = [
  category('71', '茶与山货', 'reserve-green', ['茶叶', '山货', '蜂蜜'], '新'),
  category('72', '非遗手作', 'briefcase-gold', ['蓝染', '竹编']),
  category('73', '门票玩乐', 'checkin-red', ['门票', '游船', '漂流']),
  category('74', '住宿', 'nearby-orange', ['酒店', '民宿']),
  category('75', '研学', 'guide-violet', ['亲子', '学校']),
  category('76', '文创', 'live-pink', ['书签', '摆件']),
]

export default [
  features.post<ShopCategory[]>('/product/front-category/queryFrontCategoryTree', () => categories),
  // Links know a product by its id alone.
  ...['selectOneById', 'detailProduct'].map((name) =>
    features.post<Product, { id: string; mchId?: string | null }>(`/product/base/${name}`, ({ params }) =>
      productOf(`${params.id}`),
    ),
  ),
  ...['ticket', 'hotel', 'education', 'coupon'].map(canUseDate),
  features.post<TimeSlot[], { productId: string; sessionDate: string }>(
    '/product/ticket/queryTicketSurplusStock',
    ({ params }) => slotsOf(`${params.productId}`, params.sessionDate),
  ),

  features.post<string, { subMchId: string }>('/merchant/sub/selectOne', ({ params }) => {
    const store = stores.find(({ subMchId }) => subMchId === `${params.subMchId}`) ?? refuse('店铺不存在')
    const { subMchId, name, logo, address, latitude, longitude, phone, stopped } = store
    return encrypted<ProductStore>({
      ...{ subMchId, name, logo, address, latitude: `${latitude}`, longitude: `${longitude}`, phone },
      placeName: name,
      productNumber: products.filter(({ saleSubMchId }) => saleSubMchId === subMchId).length,
      merchantStatus: stopped ? 0 : 1,
    })
  }),

  /** For tests: sells a product otherwise from now on, as `{ id: '3005', currentPrice: 100, status: 0 }`. */
  web.post<Product, Offer & { id: string }>('sandbox/product', ({ params: { id, ...changes } }) => {
    changeOffer(id, changes)
    return productOf(id)
  }),
]
