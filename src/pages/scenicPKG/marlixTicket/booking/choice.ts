import { destinationDate, destinationTime, serverNow } from '@/utils/dates'
import { textOf } from '@/utils/requests/oddAnswers'
import { purchaseLimits } from '../types'
import type {
  DailyTicket,
  SeatArea,
  SpecGroup,
  SpecPrices,
  Switch,
  TicketHolder,
  TicketProduct,
  TimeSlot,
} from '../types'
import type { TicketOnSale } from './product'

/**
 * What the visitor has chosen, as plain values that survive a reload. A choice that is missing, or no longer available,
 * is replaced by the first that can be bought.
 */
export interface Selection {
  /** Days from the calendar, which are shown instead of the next open ones. */
  days: DailyTicket[]
  date: string
  /** A slot's code. */
  slot: string
  /** A seat area's code. */
  area: string
  /** The chosen value of each group of specifications, by the group's key. */
  specs: Record<string, string>
  /** How many of each product, by its key. */
  counts: Record<string, number>
  /** The people who use the tickets, by the product's key. */
  holders: Record<string, TicketHolder[]>
}

/** Empty counts and holders. A new day, slot or specification resets them. */
export const nothingChosen = (): Pick<Selection, 'counts' | 'holders'> => ({ counts: {}, holders: {} })

/** How many of a product are ordered, and for whom. */
export interface HolderLine {
  key: string
  name: string
  number: number
  contactList: TicketHolder[]
}

/** A product that can be ordered. */
export interface OrderLine extends TicketProduct, HolderLine {
  /** The minimum that can be ordered. */
  least: number
  /** The product's specifications, joined by ",". */
  skuGroup?: string
  /** Specifications of which at least one must be ordered alongside, joined by ",". */
  joinSpecValue?: string | null
  openDiff?: Switch | null
}

export interface Slot extends TimeSlot {
  /** The slot as orders name it. */
  valueCode: string
}

/** A group of specifications of which the visitor has chosen one value. */
export interface ChosenSpec extends SpecGroup {
  chosen: string
}

/** What is on sale for a day, with the visitor's choices. */
export interface TicketChoice {
  date: string
  slots: Slot[]
  slot?: Slot
  areas: SeatArea[]
  area?: SeatArea
  specList: ChosenSpec[]
  products: OrderLine[]
}

/* ---------- slots ---------- */

/** The slots of a day. Those that are closed or over have nothing left. */
export function slotsOn(date: string, records: readonly TimeSlot[], now = serverNow()): Slot[] {
  const isToday = date === destinationDate(now)
  return records.map((slot) => {
    const { code, name, beginTime, endTime, latestRsvTime, isOpen, saleAmount } = slot
    const isOver = isToday && now > destinationTime(`${date} ${latestRsvTime || beginTime}`)
    return {
      ...slot,
      valueCode: [code, name, beginTime, endTime].join(';'),
      beginTime: textOf(beginTime).slice(0, 5),
      endTime: textOf(endTime).slice(0, 5),
      saleAmount: isOpen === 'T' && !isOver ? Number(saleAmount) || 0 : 0,
    }
  })
}

export const chosenSlot = (slots: readonly Slot[], code: string): Slot | undefined => {
  const left = slots.filter(({ saleAmount }) => saleAmount > 0)
  return left.find((slot) => slot.code === code) ?? left[0]
}

export const chosenArea = (areas: readonly SeatArea[], code: string): SeatArea | undefined => {
  const left = areas.filter(({ saleNum }) => saleNum > 0)
  return left.find((area) => area.subAreaCode === code) ?? left[0]
}

/* ---------- products ---------- */

type Chosen = Pick<Selection, 'specs' | 'counts' | 'holders'>

/**
 * How many of a product are left on its day. For a product with time slots, how many are left in the chosen slot: 0 if
 * the product doesn't name that slot. If the vendor gives no number, there is no limit.
 */
function leftOf({ timeFrameList, saleNum }: TicketProduct, slot?: Slot): number {
  const inSlots = slot?.linkThirdCode && timeFrameList?.length
  if (!inSlots) return Number(saleNum ?? Infinity)
  const frame = timeFrameList.find(({ linkThirdCode }) => linkThirdCode === slot.linkThirdCode)
  return frame ? Number(frame.saleNum ?? Infinity) : 0
}

/** Why a product isn't available, as a message for the visitor. */
export function whyNone(product: TicketProduct, slot?: Slot): string | undefined {
  if (product.isClosed === 'T') return '该日期不可购买'
  return leftOf(product, slot) > 0 ? undefined : '已售罄'
}

/**
 * The products of a day, unless they are sold by specification. `reserved` is how many the visitor has already bought
 * of a single product: they can't change that number.
 */
export function productLines(
  products: readonly TicketProduct[],
  { counts, holders }: Chosen,
  reserved?: number,
  slot?: Slot,
): OrderLine[] {
  const first = products.length === 1 ? reserved : undefined
  return products.map((product) => {
    const key = product.productCode
    // A product that isn't available mustn't prevent an order for the others.
    const isGone = Boolean(whyNone(product, slot))
    const least = !isGone && product.purchaseLimit === purchaseLimits.PER_ORDER ? product.resrvNumMin || 0 : 0
    const number = first ?? (isGone ? 0 : (counts[key] ?? Math.max(least, 1)))
    return { ...product, key, least, number, contactList: holders[key] ?? [] }
  })
}

const split = (values?: string | null) => (values ? values.split(',') : [])

/**
 * The combinations of a product that is sold by specification. With companions the visitor first chooses one value of
 * each ordinary group, and then the number of each companion: two adults and a child for "日场".
 */
export function specLines(
  { skuList, specList }: SpecPrices,
  { hasCompanions }: Pick<TicketOnSale, 'hasCompanions'>,
  { specs, counts, holders }: Chosen,
  slot?: Slot,
): Pick<TicketChoice, 'specList' | 'products'> {
  const groups = specList ?? []
  const choosesFirst = hasCompanions && groups.length !== 1
  const isCompanion = ({ isOpenSingularDiff }: SpecGroup) => isOpenSingularDiff === 'T'
  const companions = choosesFirst ? groups.filter(isCompanion).flatMap(({ specArgs }) => specArgs) : []
  const ordinary = choosesFirst ? groups.filter((group) => !isCompanion(group)) : []
  const chosenSpecs = ordinary.map((group): ChosenSpec => {
    const values = group.specArgs.map(({ specValue }) => specValue)
    return { ...group, chosen: values.find((value) => value === specs[group.key]) ?? values[0] ?? '' }
  })
  const chosen = chosenSpecs.map((group) => group.chosen)

  const products = (skuList ?? [])
    .filter(({ skuGroup }) => chosen.every((value) => split(skuGroup).includes(value)))
    .map((sku): OrderLine => {
      const key = sku.skuGroup
      const values = split(key)
      const companion = companions.filter(({ specValue }) => values.includes(specValue)).pop()
      return {
        ...sku,
        key,
        name: values.filter((value) => !chosen.includes(value)).join(',') || key,
        least: 0,
        number: whyNone(sku, slot) ? 0 : (counts[key] ?? 0),
        contactList: holders[key] ?? [],
        ...(choosesFirst && { joinSpecValue: companion?.joinSpecValue ?? '', openDiff: companion?.openDiff ?? 'T' }),
      }
    })
  return { specList: chosenSpecs, products }
}

/* ---------- how many ---------- */

/** Why the visitor can't order one more, as a message for them. */
export function whyNotMore(line: OrderLine, { slots, slot, areas, area }: TicketChoice): string | undefined {
  const { number, isClosed, resrvNumMax } = line
  if (isClosed === 'T') return '该日期不可购买'
  if (resrvNumMax && number >= resrvNumMax) return `当前产品每人限购${resrvNumMax}张`
  if (number >= leftOf(line, slot)) return '当前产品已经达到可售数量'
  const left = areas.length ? (area?.saleNum ?? 0) : slots.length ? (slot?.saleAmount ?? 0) : Infinity
  return number >= left ? '已超过可售数量' : undefined
}

export function whyNotFewer({ number, isClosed, least }: OrderLine): string | undefined {
  if (isClosed === 'T') return '该日期不可购买'
  return least && number <= least ? `最少购买${least}张` : undefined
}
