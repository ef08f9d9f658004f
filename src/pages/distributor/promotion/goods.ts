import { mxGet, mxPost } from '@/utils/marlix/client'
import { listOf, partsOf, textOf } from '@/utils/requests/oddAnswers'
import type { PageResponse, PageQuery } from '@/utils/requests/usePagedList'
import { cutAmount } from '../amounts'
import { identity } from '../api'

/** The products that a distributor can promote besides rooms. Money is in yuan. */

type Amount = number | string | null

interface Rewarded {
  hotelName?: string | null
  price?: Amount
  /** The commissions for the distributor who sells it, and for the one who recruited them. */
  memberCommissions?: Amount
  commanderCommissions?: Amount
}

export interface GoodsRecord extends Rewarded {
  id: string | number
  name?: string | null
  logo?: string | null
  sold?: Amount
}

export interface TicketRecord extends Rewarded {
  productCode: string
  goodsName?: string | null
  /** One or more URLs, joined by ";". */
  picture?: string | null
  soldNum?: Amount
}

export interface PackageRecord {
  productCode: string
  descript?: string | null
  hotelName?: string | null
  /**
   * "fixed": `commissions` is an amount. "scale": it is a percentage of the price. The distributor who sells the
   * package gets the first rate of it, and the one who recruited them the second.
   */
  basicCommissionsType?: string | null
  commissions?: Amount
  /** In percent. */
  firstDistributorRate?: Amount
  secondDistributorRate?: Amount
  packProductDto?: { minPrice?: Amount; homePage?: string | null; allSoldNum?: Amount } | null
}

export type PromotedKind = 'ticket' | 'package' | 'goods'

/** A ticket, a package or goods, converted for the list. */
export interface Promotion {
  kind: PromotedKind
  id: string
  name: string
  picture: string
  store: string
  price: number
  sold: number
  memberCommissions: number
  commanderCommissions: number
  /** The sum of both commissions. */
  allCommissions: number
}

const numberOf = (value: unknown) => Number(value) || 0
/** Rounds the sum to two decimals. Half a fen is rounded up. */
const sumOf = (...amounts: number[]) =>
  Math.round(Number((amounts.reduce((sum, one) => sum + one, 0) * 100).toPrecision(14))) / 100

function rewards({ memberCommissions, commanderCommissions }: Rewarded) {
  const [first, second] = [numberOf(memberCommissions), numberOf(commanderCommissions)]
  return { memberCommissions: first, commanderCommissions: second, allCommissions: sumOf(first, second) }
}

/** Leaves out records without an id, as they can't be promoted. */
const readAll = <T>(records: readonly T[], read: (record: T) => Promotion) => records.map(read).filter(({ id }) => id)

const readGoods = (record: GoodsRecord): Promotion => ({
  kind: 'goods',
  id: textOf(record.id),
  name: textOf(record.name),
  picture: textOf(record.logo),
  store: textOf(record.hotelName),
  price: numberOf(record.price),
  sold: numberOf(record.sold),
  ...rewards(record),
})

const readTicket = (record: TicketRecord): Promotion => ({
  kind: 'ticket',
  id: textOf(record.productCode),
  name: textOf(record.goodsName),
  picture: partsOf(record.picture, ';')[0] ?? '',
  store: textOf(record.hotelName),
  price: numberOf(record.price),
  sold: numberOf(record.soldNum),
  ...rewards(record),
})

export function readPackage(record: PackageRecord): Promotion {
  const { basicCommissionsType: type, commissions, firstDistributorRate, secondDistributorRate } = record
  const { minPrice, homePage, allSoldNum } = record.packProductDto ?? {}
  const price = numberOf(minPrice)
  const base = { fixed: 1, scale: price / 100 }[textOf(type)] ?? 0
  const share = (rate: unknown) => cutAmount((base * numberOf(commissions) * numberOf(rate)) / 100)
  return {
    kind: 'package',
    id: textOf(record.productCode),
    name: textOf(record.descript),
    picture: textOf(homePage),
    store: textOf(record.hotelName),
    price,
    sold: numberOf(allSoldNum),
    ...rewards({
      memberCommissions: share(firstDistributorRate),
      commanderCommissions: share(secondDistributorRate),
    }),
  }
}

/* ---------- requests ---------- */

export type Order = 'newest' | 'sold' | 'reward'

/** What the distributor searches for. */
export interface Wish {
  order: Order
  words: string
  /** Only for goods; empty for all hotels. */
  hotelCode: string
}

/** The total if the vendor doesn't return one. The list then grows until a page is empty. */
const MANY = 999

const goodsOrders = { newest: 'time', sold: 'sold', reward: 'commissions' }

async function fetchGoods({ order, words, hotelCode }: Wish, { firstResult, pageSize }: PageQuery) {
  const response = await mxGet<{ datas?: GoodsRecord[] | null; totalRows?: number | null } | null>(
    '/api/distribution/getGoodsListByOrderCondition.json',
    { ...identity, orderCondition: goodsOrders[order], firstResult, pageSize, name: words, hotelCode },
  )
  return { records: readAll(listOf(response), readGoods), total: numberOf(response?.totalRows) || MANY }
}

const ticketOrders = { newest: 'create_datetime desc', sold: 'sold_num desc', reward: 'member_commissions desc' }

async function fetchTickets({ order, words }: Wish, { firstResult, pageSize }: PageQuery) {
  const response = await mxPost<{ shopTicketList?: TicketRecord[] | null; total?: number | null } | null>(
    '/api/hotel/pageTicketList.json',
    { ...identity, orderBy: ticketOrders[order], firstResult, pageSize, goodsName: words, isHalt: 'F' },
  )
  return { records: readAll(listOf(response?.shopTicketList), readTicket), total: numberOf(response?.total) || MANY }
}

async function fetchPackages(): Promise<Promotion[]> {
  const { appid, componentAppid, hotelCode, hotelGroupCode } = identity
  const response = await mxGet<PackageRecord[] | null>('/api/distribution/findCombinationProductCommissionsList.json', {
    appid,
    componentAppid,
    hotelCode,
    hotelGroupCode,
  })
  return readAll(listOf(response), readPackage)
}

const packageOrders: Record<Order, (one: Promotion) => number> = {
  newest: () => 0,
  sold: ({ sold }) => sold,
  reward: ({ commanderCommissions }) => commanderCommissions,
}

/** Returns the packages that can be bought and match the search. `newest` keeps the vendor's order. */
export const choosePackages = (all: readonly Promotion[], { order, words }: Wish): Promotion[] =>
  all
    .filter(({ price, name }) => price && name.includes(words))
    .sort((a, b) => packageOrders[order](b) - packageOrders[order](a))

/** The request for each kind. All packages arrive in one response, so they are requested only once. */
export function promotionLists(): Record<
  PromotedKind,
  (wish: Wish, page: PageQuery) => Promise<PageResponse<Promotion>>
> {
  let packages: Promise<Promotion[]> | undefined
  return {
    ticket: fetchTickets,
    goods: fetchGoods,
    async package(wish) {
      packages ??= fetchPackages()
      try {
        const records = choosePackages(await packages, wish)
        return { records, total: records.length }
      } catch (error) {
        packages = undefined
        throw error
      }
    },
  }
}

/* ---------- mini programs ---------- */

/** A mini program of the vendor's that can be promoted. */
export interface MiniProgram {
  uuid: string
  appid: string
  appidName?: string | null
}

export async function fetchMiniPrograms(): Promise<MiniProgram[]> {
  const { hotelGroupCode, appid } = identity
  return listOf(
    await mxPost<MiniProgram[] | null>('/api/distribution/queryWechatMiniBindOpenList', { hotelGroupCode, appid }),
  )
}
