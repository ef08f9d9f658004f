import { reactive } from 'vue'
import { fetchCart } from '@/components/shop/cart'
import type { CartLine } from '@/components/shop/cart'
import { tellFailure } from '@/utils/tellFailure'
import { useRequest } from '@/utils/useRequest'
import { updateLine } from './api'

/**
 * The visitor's cart. Another number of a line is on the screen at once. Numbers go out one after the other for each
 * line, and the last one wins; where it is refused, the one returns that was accepted last.
 */
export function useCart() {
  /** How often the cart was changed: an answer that was asked for before that is out of date. */
  let changes = 0
  const {
    data: groups,
    error,
    loading,
    load,
  } = useRequest(async () => {
    for (;;) {
      const before = changes
      const answer = await fetchCart()
      if (changes === before) return answer
    }
  })

  /** Changes lines, or takes them away. A store without lines goes, too. */
  function replaceLines(change: (line: CartLine) => CartLine | undefined): void {
    changes++
    groups.value = groups.value
      ?.map((group) => ({
        ...group,
        productList: group.productList.map(change).filter((line) => line !== undefined),
      }))
      .filter(({ productList }) => productList.length)
  }

  /** The numbers that the visitor has set and the back end hasn't confirmed, by the lines' ids. */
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

  /** Waits for the numbers that are on their way. False where one of them was refused. */
  const settle = async () => (await Promise.all(sending.values())).every(Boolean)

  return { groups, error, loading, load, replaceLines, quantityOf, setQuantity, settle }
}
