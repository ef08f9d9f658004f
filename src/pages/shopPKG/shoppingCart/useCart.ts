import { reactive } from 'vue'
import { fetchCart } from '@/components/shop/cart'
import type { CartLine } from '@/components/shop/cart'
import { tellFailure } from '@/utils/requests/tellFailure'
import { useRequest } from '@/utils/requests/useRequest'
import { updateLine } from './api'

/**
 * The visitor's cart. A new quantity of a line is shown at once. The quantities of each line are sent in sequence, and
 * the last one wins. If it is refused, the last accepted one is restored, and the cart reloads.
 */
export function useCart() {
  /** How often the cart was changed. A response that was requested before the last change is outdated. */
  let changes = 0
  const {
    data: groups,
    error,
    loading,
    load,
  } = useRequest(async () => {
    for (;;) {
      const before = changes
      const response = await fetchCart()
      if (changes === before) return response
    }
  })

  /** Changes or removes lines. A store without lines is removed too. */
  function replaceLines(change: (line: CartLine) => CartLine | undefined): void {
    changes++
    groups.value = groups.value
      ?.map((group) => ({
        ...group,
        productList: group.productList.map(change).filter((line) => line !== undefined),
      }))
      .filter(({ productList }) => productList.length)
  }

  /** The quantities that the visitor has set and the back end hasn't confirmed, by the lines' ids. */
  const wanted = reactive(new Map<string, number>())
  const quantityOf = ({ id, quantity }: CartLine) => wanted.get(id) ?? quantity
  const sending = new Map<string, Promise<boolean>>()

  async function send(line: CartLine): Promise<boolean> {
    const { id } = line
    for (;;) {
      const quantity = wanted.get(id)!
      const isLast = () => wanted.get(id) === quantity
      try {
        await updateLine({ ...line, quantity })
        replaceLines((one) => (one.id === id ? { ...one, quantity } : one))
        if (!isLast()) continue
        wanted.delete(id)
        return true
      } catch (error) {
        if (!isLast()) continue
        wanted.delete(id)
        tellFailure(error)
        // The line may have been deleted on another phone, or its stock may have changed.
        void load()
        return false
      }
    }
  }

  function setQuantity(line: CartLine, quantity: number): void {
    if (quantity === quantityOf(line)) return
    wanted.set(line.id, quantity)
    if (!sending.has(line.id))
      sending.set(
        line.id,
        send(line).finally(() => sending.delete(line.id)),
      )
  }

  /** Waits for the quantities that are being sent. False if one of them was refused. */
  const waitForQuantities = async () => (await Promise.all(sending.values())).every(Boolean)

  return { groups, error, loading, load, replaceLines, quantityOf, setQuantity, waitForQuantities }
}
