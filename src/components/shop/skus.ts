import type { Product, Sku } from '@/components/shop/products'

/** The specification for these values, one for each entry of the product's `specList`. */
export const skuOf = ({ skuList }: Pick<Product, 'skuList'>, values: readonly (string | undefined)[]) =>
  skuList.find(({ specIds }) => specIds === values.join('|'))

/** The remaining stock, or `Infinity` if it isn't counted. */
export const leftOf = ({ repertoryType, surplusNum }: Sku): number =>
  Number(repertoryType) === 1 ? Number(surplusNum ?? 0) : Infinity

/** How many of a product, in one of its specifications, go into one order. */
export function quantityLimits(
  { purchaseQuantiyAtLeast, purchaseQuantiyAtMost }: Partial<Product>,
  sku?: Sku,
): { least: number; most: number } {
  const left = (sku && leftOf(sku)) || Infinity
  const most = Math.min(left, Number(purchaseQuantiyAtMost) || Infinity)
  return { least: Number(purchaseQuantiyAtLeast) || 1, most: most === Infinity ? 999 : most }
}
