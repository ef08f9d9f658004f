import { currentCancelRows } from '@/utils/marlix/cancelRules'
import type { CancelRow, CancelRule } from '@/utils/marlix/cancelRules'
import { listOf } from '@/utils/requests/oddAnswers'
import type { ComboItem, HotelRecord, RateProduct, RoomRecord } from './records'

/** Reads the vendor's switches for rooms and their rates. */

export const isFull = ({ isFull }: RoomRecord): boolean => `${isFull}` === 'true'

export const isOnSale = (room: RoomRecord, { bookAble, hasCloseFlag }: RateProduct): boolean =>
  bookAble === 'T' && hasCloseFlag === 'F' && !isFull(room)

/** Whether hardly any rooms are left at the rate. */
export const isTight = ({ minSaleNum }: RateProduct): boolean => Number(minSaleNum) >= 1 && Number(minSaleNum) <= 3

/** What a rate includes in addition to the room. */
export const comboOf = ({ productComboList }: HotelRecord, { productType }: RateProduct): ComboItem[] =>
  productType ? listOf(listOf(productComboList).find((one) => one.productType === productType)?.comboList) : []

/** The hours of cancel rules count from noon of the day of arrival. */
export const cancelBase = (startDate: string): string => startDate && `${startDate.slice(0, 10)} 12:00:00`

/** What a cancel rule says for now, as a line: "05月01日 18:00前 可免费取消". */
export function cancelLine(rule: CancelRule, startDate: string): string {
  const [row] = currentCancelRows(rule, cancelBase(startDate))
  return row ? lineOf(row) : ''
}
const lineOf = ({ time, discountDesc }: CancelRow) => `${time} ${discountDesc}`.trim()

export const isPaidAhead = ({ payMethod }: RateProduct): boolean => ['PP', 'SCORE_PP', 'SVP'].includes(payMethod ?? '')
