import { destinationDate, destinationTime } from '@/utils/dates'
import { partsOf, textOf } from '@/utils/oddAnswers'
import type { ShopGoods } from './records'

/** What there is to say of goods in a line or two. */

const dots = (time: unknown) => destinationDate(destinationTime(textOf(time))).replaceAll('-', '.')
const isDate = (time: unknown) => !Number.isNaN(destinationTime(textOf(time)))
/** The vendor's way to say that something doesn't end. */
const isEndless = (time: unknown) => textOf(time).startsWith('2099')

/** How long what was bought can be used; nothing where the vendor doesn't say. */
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

/** From when to when it is sold. */
export function saleText({ shopGoodsConfig }: ShopGoods): string {
  const { preStartTime, preEndTime } = shopGoodsConfig ?? {}
  if (isEndless(preEndTime)) return '长期有效'
  return isDate(preStartTime) && isDate(preEndTime) ? `${dots(preStartTime)}-${dots(preEndTime)}` : ''
}

/** How goods can be handed over, in the order in which they are offered. */
export const deliveriesOf = ({ deliveryLimit }: ShopGoods): { id: '1' | '2'; name: string }[] =>
  (
    [
      { id: '1', name: '物流配送' },
      { id: '2', name: '自提' },
    ] as const
  ).filter(({ id }) => partsOf(deliveryLimit).includes(id))

/** It is only sent: there are no stores to which buyers can go. */
export const isOnlySent = ({ deliveryLimit }: ShopGoods): boolean => partsOf(deliveryLimit).join() === '1'

/** What is paid: money, points, or both. */
export function costText({ price, credit }: { price?: unknown; credit?: unknown }): string {
  const points = Number(credit) > 0 ? `${credit}积分` : ''
  if (points && !(Number(price) > 0)) return points
  return [`¥${price ?? 0}`, points].filter(Boolean).join('+')
}
