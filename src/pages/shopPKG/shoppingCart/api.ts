import { fetchCart } from '@/components/shop/cart'
import type { CartLine, ChosenProduct } from '@/components/shop/cart'
import { settings } from '@/settings'
import { $http } from '@/utils/requests/http'
import { recoverIfLost } from '@/utils/requests/lostAnswers'

/** Changes to the cart. If a response is lost, the cart itself shows whether the change was made. */

const change = (path: string, body: object, isMade: (lines: readonly CartLine[]) => boolean) =>
  recoverIfLost<unknown>(
    async () => (await $http.ask(`${settings.TQV_API}/shopCard/${path}`, body)) ?? true,
    async () => isMade((await fetchCart()).flatMap(({ productList }) => productList)) || undefined,
  )

const areGone = (gone: readonly CartLine[]) => (left: readonly CartLine[]) =>
  !left.some(({ id }) => gone.some((line) => line.id === id))

/** Changes the quantity or the specification of a line, which is identified by its own id. */
export const updateLine = ({ id, productId, skuId, quantity }: ChosenProduct & { id: string }) =>
  change('updateShoppingCard', { productId, quantity, id, skuId }, (lines) =>
    lines.some((line) => line.id === id && line.quantity === quantity && (line.skuId || '') === (skuId || '')),
  )

export const deleteLine = (line: CartLine) =>
  change('delete', { productId: line.productId, skuId: line.skuId }, areGone([line]))

export const deleteLines = (lines: readonly CartLine[]) =>
  change('deleteBatch', { shopCardDeleteList: lines }, areGone(lines))
