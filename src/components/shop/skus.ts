import type { Product, Sku } from '@/components/shop/products'

/** The specification for these values, one for each entry of the product's `specList`. */
export const skuOf = ({ skuList }: Pick<Product, 'skuList'>, values: readonly (string | undefined)[]) =>
  skuList.find(({ specIds }) => specIds === values.join('|'))

/** The remaining stock, or `Infinity` if it isn't counted. */
export const leftOf = ({ repertoryType, surplusNum }: Sku): number =>
  Number(repertoryType) === 1 ? Number(surplusNum ?? 0) : Infinity

/** How many of a product go into one order. `left` is the stock, which sets no limit if it is 0 or missing. */
export function quantityLimits(
  { purchaseQuantiyAtLeast, purchaseQuantiyAtMost }: Partial<Product>,
  left?: number | null,
): { least: number; most: number } {
  const most = Math.min(Number(left) || Infinity, Number(purchaseQuantiyAtMost) || Infinity)
  return { least: Number(purchaseQuantiyAtLeast) || 1, most: most === Infinity ? 999 : most }
}
