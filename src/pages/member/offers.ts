import type { Block } from '@/components/goods/memberGoods'
import { useStore } from '@/store'
import { destinationDate } from '@/utils/dates'
import { mxGet, mxPost } from '@/utils/marlix/client'
import { findHotelsTonight } from '@/utils/marlix/hotels'
import { RequestFailure } from '@/utils/requests/http'
import { listOf, partsOf } from '@/utils/requests/oddAnswers'

/**
 * Special offers for members: goods, tickets, packages and hotels that the operator has put on a page of the vendor's
 * shop.
 */

export interface OfferIds {
  goods: string[]
  tickets: string[]
  packages: string[]
  hotels: string[]
}

/** The ids of a page's offers, by service. The last of several lists belongs to the exchange for points. */
export function offersOn(blocks: readonly Block[]): OfferIds | undefined {
  const lists = blocks.filter(({ type }) => type === 'goodList')
  const entries = (lists.length > 1 ? lists.slice(0, -1) : lists).flatMap(({ items }) => listOf(items))
  if (!entries.length) return undefined
  const idsOf = (kind: string) => entries.filter(({ sourceType }) => sourceType === kind).map(({ id }) => `${id}`)
  const groups = listOf(blocks.find(({ type }) => type === 'groupList')?.items).map(({ goodsId }) => `${goodsId}`)
  return {
    goods: [...idsOf('mall'), ...groups],
    tickets: idsOf('ticket'),
    packages: idsOf('combination'),
    hotels: idsOf('hotel'),
  }
}

export interface Offer {
  kind: 'goods' | 'ticket' | 'pack' | 'hotel'
  /** Identifies the offer on its own page. */
  code: string
  hotelGroupCode?: string
  picture?: string
  name?: string | null
  line?: string | null
  /** In yuan. For a hotel, the lowest price of a night: -1 if it is full, `undefined` if the vendor gives none. */
  price?: number | string
  /** Points that are needed in addition. */
  credit?: number | null
}

/** The fields that the vendor's goods, tickets and packages have in common. */
interface Sold {
  name?: string | null
  secondTitle?: string | null
  scenicSpotDesc?: string | null
  price?: number | string | null
  realPrice?: number | string | null
  credit?: number | null
}

const offerFields = ({ name, secondTitle, scenicSpotDesc, price, realPrice, credit }: Sold) => ({
  name,
  line: secondTitle || scenicSpotDesc,
  price: price || (realPrice ?? price ?? (credit ? 0 : undefined)),
  credit,
})

type Buyer = Record<'cardLevel' | 'cardType' | 'memberId', string>

async function fetchGoods(ids: string[], { cardLevel, memberId }: Buyer): Promise<Offer[]> {
  const query = { channel: 'wechat', cardLevel, memberId, goodsIds: ids.join() }
  const goods = await mxGet<(Sold & { id: string | number; logo?: string | null })[] | null>(
    '/api/shop/shopGoodsTemplate',
    query,
    true,
  )
  return listOf(goods).map((one) => ({
    ...offerFields(one),
    kind: 'goods',
    code: `${one.id}`,
    picture: one.logo ?? undefined,
  }))
}

async function fetchTickets(goodsCodes: string[], { cardLevel, cardType }: Buyer): Promise<Offer[]> {
  const response = await mxPost<{
    resultInfo?: (Sold & { productCode: string; pictureUrl?: string | null })[] | null
  } | null>('/api/hotel/listProductByGoodsCode.json', {
    clientChannel: 'WECHAT',
    channel: 'WECHAT',
    cardLevel,
    cardType,
    goodsCodes,
    occDate: destinationDate(),
  })
  return listOf(response?.resultInfo).map((one) => ({
    ...offerFields(one),
    kind: 'ticket',
    code: one.productCode,
    picture: partsOf(one.pictureUrl, ';')[0],
  }))
}

async function fetchPackages(codes: string[], { cardLevel, cardType }: Buyer): Promise<Offer[]> {
  const packages = await mxGet<
    (Sold & { productCode: string; descript?: string | null; pictureList?: string[] | null })[] | null
  >('/api/hotel/queryPackDailyDetailForHomePage.json', { cardLevel, cardType, productCodes: codes.join() }, true)
  return listOf(packages).map((one) => ({
    ...offerFields(one),
    kind: 'pack',
    code: one.productCode,
    name: one.descript,
    picture: partsOf(one.pictureList)[0],
  }))
}

async function fetchHotels(codes: string[], { cardLevel, cardType }: Buyer): Promise<Offer[]> {
  const hotels = await findHotelsTonight({
    cardLevel,
    cardType,
    hotelCodes: codes.join(),
    // Not sent, as full hotels are offered, too.
    hotelWithProductOnly: undefined,
  })
  return hotels.map(({ code, hotelGroupCode, descript, extraLogo, pictures, priceMin }) => ({
    kind: 'hotel',
    code,
    hotelGroupCode,
    name: descript,
    picture: extraLogo || partsOf(pictures, ';')[0],
    price: priceMin ?? undefined,
  }))
}

/**
 * Loads all offers, the goods first. The requests run in sequence, as these are the vendor's slowest services. A
 * service may refuse a whole request because a single offer is gone: the other services' offers are still returned.
 * Rejects if there are none.
 */
export async function fetchOffers({ goods, tickets, packages, hotels }: OfferIds): Promise<Offer[]> {
  const { cardLevel = '', cardType = '', memberId = '' } = useStore().mxUserInfo
  const buyer = { cardLevel, cardType, memberId }
  const offers: Offer[] = []
  let refused: unknown
  const add = async (ids: string[], fetchKind: typeof fetchGoods) => {
    if (!ids.length) return
    try {
      offers.push(...(await fetchKind(ids, buyer)))
    } catch (error) {
      // If the network failed, reject: a retry can still load the offers.
      if (error instanceof RequestFailure) throw error
      refused ??= error
    }
  }
  await add(goods, fetchGoods)
  await add(tickets, fetchTickets)
  await add(packages, fetchPackages)
  await add(hotels, fetchHotels)
  if (refused && !offers.length) throw refused
  return offers
}
