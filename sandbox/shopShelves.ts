import type { ListedGoods } from '@/components/goods/listedGoods'
import type { ShopCategory } from '@/components/shop/categories'
import type { ShopLabel } from '@/components/shop/labels'
import type { ListedProduct } from '@/components/shop/products'
import type { AnyProduct, ProductQuery } from '@/pages/shopPKG/lists'
import type { FoundStore, HotProduct } from '@/pages/shopPKG/shopSearch/api'
import type { StoreCategory } from '@/pages/shopPKG/storeCategories'
import { features, page, type PageQuery } from './server'
import { categoriesOf, categoryTree, idsIn } from './shop/categories'
import { activities, takes } from './shop/coupons'
import { productOf } from './shop/products'
import { findArea, findScenicArea, goods, products, stores } from './world'

/** The labels, categories, lists and searches of the operator's shop. */

interface Listed<T> {
  records: T[]
  total: number
}

/* ---------- labels ---------- */

/** Areas list the products of all stores. Scenic areas do, too, but under labels of their own. */
const areaLabels = [
  { id: '5501', name: '霁川好物', types: ['5'] },
  { id: '5502', name: '去玩去体验', types: ['1', '3', '8'] },
  { id: '5503', name: '当季热卖', types: ['1', '3', '4', '5', '8'] },
]
const scenicLabels = [
  { id: '5601', name: '伴手礼', types: ['5'] },
  { id: '5602', name: '去玩', types: ['1', '3'] },
  { id: '5603', name: '住下', types: ['4'] },
  { id: '5604', name: '研学', types: ['8'] },
]
const memberLabels = [
  { id: '5701', name: '积分兑好礼', delivered: true },
  { id: '5702', name: '积分抵现', delivered: false },
  { id: '5703', name: '会员专享', delivered: undefined },
]

/** This area has no shop of its own yet. */
const withoutLabels = findArea('月汀')!.areaCode

function labelsFor({ labelType, areaCode }: { labelType: number | string; areaCode?: string }) {
  if (Number(labelType) === 3) return memberLabels
  if (Number(labelType) === 2) return scenicLabels
  return areaCode === withoutLabels ? [] : areaLabels
}

/* ---------- lists ---------- */

/** Scenic areas request their own tickets by ids and stores. */
type Chosen = ProductQuery & { ids?: string[]; subMchIds?: string[]; couponActivityId?: string }

/** The current records of all products on sale. */
export const onSale = () => products.map(({ id }) => productOf(id)).filter(({ status }) => status === 1)

const recommended = ['3006', '3010', '3005', '3013']
const columns = { recommend: ({ id }: { id: string }) => Number(recommended.includes(id)) }

/** Converts a product for the lists under labels, which have other names for the picture and the price. */
const asGoods = ({ id, name, saleMerchantId, productCoverUrl, currentPrice, originalCost }: ListedProduct) => ({
  id,
  name,
  saleMerchantId,
  logo: productCoverUrl,
  price: currentPrice,
  proposedPrice: originalCost,
})

const asVendorGoods = ({ id, goodsId, name, logo, price, credit, proposedPrice }: (typeof goods)[0]): ListedGoods => ({
  id,
  goodsId,
  name,
  logo,
  credit: credit * 100,
  price: price * 100,
  proposedPrice: proposedPrice * 100,
})

/** The vendor's offers for cyclists, which are listed among the tour buses. */
const bikes = goods.filter(({ name }) => name.includes('骑行'))

type LabelQuery = PageQuery & { merchantLabelId?: string }

function underLabel({ merchantLabelId, ...query }: LabelQuery): Listed<ListedGoods> {
  const { types } = [...areaLabels, ...scenicLabels].find(({ id }) => id === merchantLabelId)!
  const { records, total } = page(
    onSale().filter(({ businessTypeId, category }) => types.includes(businessTypeId) && category !== '08'),
    query,
  )
  return { records: records.map(asGoods), total }
}

export default [
  features.post<ShopCategory[]>('/product/front-category/queryFrontCategoryTree', () => categoryTree),
  features.post<StoreCategory[], { subMchId: string; parentId?: string }>(
    '/product/category/queryForList',
    ({ params: { subMchId, parentId } }) => categoriesOf(subMchId, parentId),
  ),
  features.post<ShopLabel[], { labelType: number; areaCode?: string }>(
    '/merchant/merchant-label-area/queryForList',
    ({ params }) => labelsFor(params).map(({ id, name }) => ({ id, name })),
  ),

  features.post<Listed<ListedGoods>, LabelQuery>('/product/base/queryForPageByAreaLabel', ({ params }) =>
    underLabel(params),
  ),
  // The pages of scenic areas request the products of their county, without a label.
  features.post<Listed<ListedGoods>, LabelQuery & { scenicId: string; businessTypeId?: string }>(
    '/product/base/queryForPageByScenicLabel',
    ({ params: { scenicId, businessTypeId, ...query } }) => {
      if (query.merchantLabelId) return underLabel(query)
      const { areaCode } = findScenicArea(scenicId) ?? {}
      const near = products.filter((one) => one.areaCode === areaCode && one.businessTypeId === businessTypeId)
      return page(near.map(asGoods), query)
    },
  ),
  features.post<Listed<ListedGoods>, PageQuery & { merchantLabelId: string; name?: string }>(
    '/product/base/queryForPageByMemberLabel',
    ({ params: { merchantLabelId, name = '', ...query } }) => {
      const { delivered } = memberLabels.find(({ id }) => id === merchantLabelId)!
      const found = [
        ...goods.filter((one) => delivered === undefined || one.delivered === delivered).map(asVendorGoods),
        ...(delivered === undefined ? onSale().slice(0, 6).map(asGoods) : []),
      ]
      return page(
        found.filter((one) => one.name.includes(name)),
        query,
      )
    },
  ),

  features.post<Listed<AnyProduct>, PageQuery & Chosen>('/product/base/queryForPage', ({ params }) => {
    const { name = '', subMchId, businessTypeId, category, placeCode, ids: chosen, subMchIds, ...query } = params
    const coupon = activities().find(({ id }) => id === query.couponActivityId)
    const ids = [query.categoryId, query.frontCategoryId].filter(Boolean).map((id) => idsIn(id!))
    const found: AnyProduct[] = onSale().filter(
      (one) =>
        one.name.includes(name) &&
        ids.every((some) => some.includes(one.id)) &&
        (!chosen || chosen.includes(one.id)) &&
        (!coupon || takes(coupon, one.id)) &&
        (!subMchIds || subMchIds.includes(one.saleSubMchId!)) &&
        (!subMchId || one.saleSubMchId === subMchId) &&
        (!businessTypeId || Number(one.businessTypeId) === Number(businessTypeId)) &&
        (!category || one.category === category) &&
        (!placeCode || products.find(({ id }) => id === one.id)!.areaCode === placeCode),
    )
    const vendors = category === '03' ? bikes.map(asVendorGoods) : []
    const all = [...found, ...(vendors as AnyProduct[])].map((one) => ({
      ...one,
      saleSubMchName: stores.find(({ subMchId: id }) => id === one.saleSubMchId)?.name,
    }))
    return page(all, query, columns)
  }),
  // Recommendations for a reservation. Not every area has any.
  features.post<Listed<ListedGoods>, PageQuery & { scenicId: string }>(
    '/product/base/queryPageForScenicReservation',
    ({ params }) => page(params.scenicId === '1005' ? [] : goods.slice(0, 6).map(asVendorGoods), params),
  ),

  features.post<HotProduct[]>('/product/base/queryHotSearch', () =>
    onSale()
      .sort((a, b) => b.purchasedNumber! - a.purchasedNumber!)
      .slice(0, 8)
      .map(({ id, name, saleMerchantId, productCoverUrl, purchasedNumber }, index) => ({
        id,
        name,
        saleMerchantId,
        productCoverUrl,
        score: index === 7 ? null : purchasedNumber,
      })),
  ),
  // Stores are also found by their products. A store that has been stopped is still found.
  features.post<Listed<FoundStore>, PageQuery & { name?: string }>(
    '/product/base/queryForSubMerchant',
    ({ params: { name = '', ...query } }) => {
      const found = stores.map(({ subMchId, name: subMchName, logo }, index): FoundStore & { fits: boolean } => {
        const sold = onSale().filter(({ saleSubMchId }) => saleSubMchId === subMchId)
        const productInfos = sold
          .slice(0, 3)
          .map(({ name: product, productCoverUrl }) => ({ name: product, indexImg: productCoverUrl }))
        const fits = [subMchName, ...sold.map((product) => product.name)].some((text) => text.includes(name))
        return { subMchId, subMchName, productInfos, logo: index === 3 ? null : logo, fits }
      })
      return page(
        found.filter(({ fits }) => fits),
        query,
      )
    },
  ),
]
