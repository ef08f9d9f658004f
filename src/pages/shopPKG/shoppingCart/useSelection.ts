import { computed, reactive, ref } from 'vue'
import { lineStates } from '@/components/shop/cart'
import type { CartGroup, CartLine } from '@/components/shop/cart'

/** A line with its store's `mchType`, which decides whether it can be paid together with others. */
export interface ChosenLine extends CartLine {
  mchType: number
}

const ALONE = 1
const TOGETHER = 2

/** The marked lines of the cart: to be paid or, while the cart is edited, to be deleted. */
export function useSelection(groups: () => readonly CartGroup[], quantityOf: (line: CartLine) => number) {
  const isEdit = ref(false)
  /** The ids of the marked lines. */
  const marks = reactive(new Set<string>())

  /** The marked lines that count: only those that can be bought, but all of them while the cart is edited. */
  const selectList = computed(() =>
    groups().flatMap(({ mchType, productList }) =>
      productList
        .filter(({ id, status }) => marks.has(id) && (status === lineStates.READY || isEdit.value))
        .map((line): ChosenLine => ({ ...line, mchType, quantity: quantityOf(line) })),
    ),
  )
  const totalPrice = computed(() =>
    selectList.value.reduce((sum, { currentPrice, quantity }) => sum + currentPrice * quantity, 0),
  )

  /** Whether a merchant's goods can be paid together with the first marked line. */
  function fits(merchantId: string, mchType: number): boolean {
    const [first] = selectList.value
    if (isEdit.value || !first || first.merchantId === merchantId) return true
    return Number(first.mchType) === TOGETHER && Number(mchType) !== ALONE
  }
  const canMark = (line: CartLine, { mchType }: CartGroup) =>
    isEdit.value || (line.status === lineStates.READY && fits(line.merchantId, mchType))
  const canMarkAll = ({ merchantId, mchType, productList }: CartGroup) =>
    isEdit.value || (productList.some(({ status }) => status === lineStates.READY) && fits(merchantId, mchType))

  const isMarked = ({ id }: CartLine) => marks.has(id)
  const isAllMarked = ({ productList }: CartGroup) => productList.every(isMarked)

  function toggle(line: CartLine): void {
    if (!marks.delete(line.id)) marks.add(line.id)
  }
  /** Also marks lines that can't be bought: they count once the cart is edited. */
  function toggleAll(group: CartGroup): void {
    const change = isAllMarked(group) ? 'delete' : 'add'
    for (const { id } of group.productList) marks[change](id)
  }

  function toggleEdit(): void {
    isEdit.value = !isEdit.value
    if (!isEdit.value) marks.clear()
  }

  return {
    isEdit,
    toggleEdit,
    selectList,
    totalPrice,
    clear: () => marks.clear(),
    canMark,
    canMarkAll,
    isMarked,
    isAllMarked,
    toggle,
    toggleAll,
  }
}
