import type { CartLine, ChosenProduct } from '@/components/shop/cart'
import { settings } from '@/settings'
import { $http } from '@/utils/http'

const cart = (path: string) => `${settings.TQV_API}/shopCard/${path}`

/** Gives a line of the cart, known by its own id, another number or specification. */
export const updateLine = ({ id, productId, skuId, quantity }: ChosenProduct & { id: string }) =>
  $http.ask(cart('updateShoppingCard'), { productId, quantity, id, skuId })

export const deleteLine = ({ productId, skuId }: CartLine) => $http.ask(cart('delete'), { productId, skuId })

export const deleteLines = (shopCardDeleteList: readonly CartLine[]) =>
  $http.ask(cart('deleteBatch'), { shopCardDeleteList })
