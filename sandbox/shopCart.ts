import type { CartGroup, CartLine, ChosenProduct } from '@/components/shop/cart'
import { features, refuse, state, type Visitor } from './server'
import { productOf } from './shop/products'
import { merchantId, stores } from './world'

/** The carts of the operator's shop. */

interface Kept extends ChosenProduct {
  id: string
}

/** The first visitor's cart has a choice that has sold out since, and a product that no longer exists. */
const carts = state<Record<string, Kept[]>>('shopCarts', () => ({
  1001: [
    { id: '9101', productId: '3001', skuId: '1', quantity: 2 },
    { id: '9102', productId: '3003', skuId: '', quantity: 2 },
    { id: '9103', productId: '3006', skuId: '2', quantity: 1 },
    { id: '9104', productId: '3018', skuId: '', quantity: 1 },
    { id: '9105', productId: '3021', skuId: '', quantity: 1 },
  ],
}))

const cartOf = ({ id }: Visitor) => (carts.value[id] ??= [])

const same = (a: ChosenProduct, b: Pick<ChosenProduct, 'productId' | 'skuId'>) =>
  a.productId === b.productId && (a.skuId || '') === (b.skuId || '')

function lineOf({ id, productId, skuId, quantity }: Kept): CartLine {
  const product = productOf(productId)
  const sku = product.skuList.find((one) => one.skuId === skuId)
  const choiceGone = product.specType === 2 && (!sku || sku.surplusNum === 0)
  return {
    id,
    productId,
    skuId,
    quantity,
    merchantId: product.saleMerchantId,
    subMchId: product.saleSubMchId!,
    productName: product.name,
    skuName: sku?.skuName,
    coverUrl: sku?.specImage ?? product.coverUrl,
    currentPrice: (sku ?? product).currentPrice,
    status: product.status === 0 || product.surplusNum === '0' ? 0 : choiceGone ? 2 : 1,
    purchaseQuantiyAtLeast: product.purchaseQuantiyAtLeast,
    purchaseQuantiyAtMost: product.purchaseQuantiyAtMost,
    remainStock: sku ? sku.surplusNum : Math.max(0, Number(product.surplusNum)),
    freeShipping: product.freeShipping,
  }
}

/** Groups the products by store, in the order in which they were added. */
function grouped(lines: readonly CartLine[]): CartGroup[] {
  return [...new Set(lines.map(({ subMchId }) => subMchId))].map((subMchId) => {
    const store = stores.find((one) => one.subMchId === subMchId)!
    return {
      merchantId: store.merchantId,
      mchType: store.merchantId === merchantId ? 2 : 1,
      subMchId,
      subMchName: store.name,
      productList: lines.filter((line) => line.subMchId === subMchId),
    }
  })
}

function check({ productId, skuId, quantity }: ChosenProduct) {
  const { status, remainStock, purchaseQuantiyAtMost } = lineOf({ id: '', productId, skuId, quantity })
  if (status !== 1) refuse(status ? '所选规格已售罄' : '商品已失效')
  if (!(quantity > 0)) refuse('数量有误')
  if (remainStock && quantity > remainStock) refuse(`库存仅剩${remainStock}件`)
  if (purchaseQuantiyAtMost && quantity > purchaseQuantiyAtMost) refuse(`每单限购${purchaseQuantiyAtMost}件`)
}

/** Removes the products that were bought or deleted. */
export function dropFromCart(visitor: Visitor, gone: readonly Pick<ChosenProduct, 'productId' | 'skuId'>[]): void {
  carts.value[visitor.id] = cartOf(visitor).filter((line) => !gone.some((one) => same(line, one)))
}

export default [
  features.post<CartGroup[], { productList?: ChosenProduct[] }>(
    '/shopCard/queryProductShopList',
    ({ params: { productList }, visitor }) => {
      const cart = cartOf(visitor)
      const lines = productList
        ? productList.map((chosen) => ({ id: cart.find((line) => same(line, chosen))?.id ?? '', ...chosen }))
        : cart
      return grouped(lines.map(lineOf))
    },
  ),
  features.post<number>('/shopCard/queryProductNumber', ({ visitor }) => cartOf(visitor).length),
  features.post<null, ChosenProduct>('/shopCard/addToShoppingCard', ({ params, visitor }) => {
    const { productId, skuId } = params
    const cart = cartOf(visitor)
    const before = cart.find((line) => same(line, params))
    const quantity = Number(params.quantity) + (before?.quantity ?? 0)
    check({ productId, skuId, quantity })
    if (before) before.quantity = quantity
    else cart.push({ id: `${Date.now()}`, productId, skuId, quantity })
    return null
  }),
  features.post<null, Kept>('/shopCard/updateShoppingCard', ({ params, visitor }) => {
    const { id, productId, skuId, quantity } = params
    const line = cartOf(visitor).find((one) => one.id === id) ?? refuse('购物车中没有该商品')
    check({ productId, skuId, quantity: Number(quantity) })
    // Two lines with the same choice become one.
    const others = cartOf(visitor).filter((one) => one === line || !same(one, { productId, skuId }))
    Object.assign(line, { productId, skuId, quantity: Number(quantity) })
    carts.value[visitor.id] = others
    return null
  }),
  features.post<null, ChosenProduct>('/shopCard/delete', ({ params, visitor }) => {
    dropFromCart(visitor, [params])
    return null
  }),
  features.post<null, { shopCardDeleteList: ChosenProduct[] }>('/shopCard/deleteBatch', ({ params, visitor }) => {
    dropFromCart(visitor, params.shopCardDeleteList)
    return null
  }),
]
