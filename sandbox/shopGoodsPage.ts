import type { StoreGoods } from '@/pages/shopPKG/shopDetail/api'
import { features } from './server'
import { productOf } from './shop/products'
import { products, stores } from './world'

/** The calls of a product's page, besides the product itself. */
export default [
  // Some merchants write a label before each phone number.
  features.post<{ phone?: string[] }, { id: string }>('/product/base/customerMchInfo', ({ params }) => {
    const phone = stores.find(({ subMchId }) => subMchId === productOf(`${params.id}`).saleSubMchId)?.phone ?? []
    return phone.length > 1
      ? { phone: phone.map((number, index) => `${['售前咨询', '售后服务'][index]} ${number}`) }
      : { phone }
  }),
  features.post<{ list: StoreGoods[]; total: number }, { subMchId: string; pageSize: number }>(
    '/product/base/queryForListBySubMchId',
    ({ params }) => {
      const sold = products
        .filter(({ saleSubMchId }) => saleSubMchId === `${params.subMchId}`)
        .map(({ id }) => productOf(id))
        .filter(({ status }) => status === 1)
        .sort((a, b) => (b.purchasedNumber ?? 0) - (a.purchasedNumber ?? 0))
      const list = sold
        .slice(0, params.pageSize)
        .map(({ id, saleMerchantId, name, productCoverUrl, currentPrice }) => ({
          id,
          saleMerchantId,
          name,
          currentPrice,
          indexCoverUrl: productCoverUrl,
        }))
      return { list, total: sold.length }
    },
  ),
]
