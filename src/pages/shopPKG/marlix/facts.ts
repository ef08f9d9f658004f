import { destinationDate, destinationTime } from '@/utils/dates'
import { orDashes } from '@/utils/filters'
import { partsOf, textOf } from '@/utils/requests/oddAnswers'
import type { ShopGoods } from './records'

/** Facts about goods in a line or two. */

const dots = (time: unknown) => destinationDate(destinationTime(textOf(time))).replaceAll('-', '.')
const isDate = (time: unknown) => !Number.isNaN(destinationTime(textOf(time)))
/** Whether a time of the vendor's means "no end". */
const isEndless = (time: unknown) => textOf(time).startsWith('2099')

/** How long the goods can be used after a purchase. Empty if the vendor doesn't say. */
export function validityText({ vrDateType, vrStartDate, vrEndDate, vrBeginDay, vrValidDays }: ShopGoods): string {
  const delay = Number(vrBeginDay)
  if (vrDateType === 'byDate') {
    if (isEndless(vrEndDate)) return '长期有效'
    return isDate(vrStartDate) && isDate(vrEndDate) ? `${dots(vrStartDate)}-${dots(vrEndDate)}` : ''
  }
  if (vrDateType === '2') {
    if (!isDate(vrEndDate)) return ''
    return delay ? `购买后第${delay}天生效，有效期至${dots(vrEndDate)}` : `有效期至${dots(vrEndDate)}`
  }
  if (!vrValidDays) return ''
  return delay ? `购买后第${delay}天生效，有效期${vrValidDays}天` : `购买后${vrValidDays}天内有效`
}

/** The period in which the goods are sold. */
export function saleText({ shopGoodsConfig }: ShopGoods): string {
  const { preStartTime, preEndTime } = shopGoodsConfig ?? {}
  if (isEndless(preEndTime)) return '长期有效'
  return isDate(preStartTime) && isDate(preEndTime) ? `${dots(preStartTime)}-${dots(preEndTime)}` : ''
}

/** The ways in which goods can be handed over, in the order shown. */
export const deliveriesOf = ({ deliveryLimit }: ShopGoods): { id: '1' | '2'; name: string }[] =>
  (
    [
      { id: '1', name: '物流配送' },
      { id: '2', name: '自提' },
    ] as const
  ).filter(({ id }) => partsOf(deliveryLimit).includes(id))

/** Whether goods can only be sent: there are no stores for buyers to go to. */
export const isOnlySent = ({ deliveryLimit }: ShopGoods): boolean => partsOf(deliveryLimit).join() === '1'

/** The price: money, points, or both. */
export function costText(
  { price, credit }: { price?: number | string | null; credit?: unknown },
  sign: '¥' | '￥' = '¥',
): string {
  const points = Number(credit) > 0 ? `${credit}积分` : ''
  if (points && !(Number(price) > 0)) return points
  return [`${sign}${orDashes(price)}`, points].filter(Boolean).join('+')
}
