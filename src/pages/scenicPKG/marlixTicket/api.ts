import { destinationDate } from '@/utils/dates'
import { config, mxGet, mxPost } from '@/utils/marlix/client'
import { getCurrentCard } from '@/utils/marlix/member'
import { listOf } from '@/utils/requests/oddAnswers'
import { withNumbers } from './numbers'
import type { TicketResponse, TicketCommonDetail, TicketDetail, TicketListResponse, TicketProduct } from './types'

export type * from './types'

/** The channel through which this app sells. */
export const CHANNEL = 'WECHAT'

/** The level and type of the member's chosen card, on which prices depend. Empty strings if there is no card. */
export function memberCard(): { cardLevel: string; cardType: string } {
  const { cardLevel, cardType } = getCurrentCard() ?? {}
  return cardType ? { cardLevel: cardLevel ?? '', cardType } : { cardLevel: '', cardType: '' }
}

export interface TicketQuery {
  productCode: string
  scenicSpotCode?: string
  distributorId?: string
  channel?: string
}

export async function fetchTicket({
  productCode,
  scenicSpotCode = '',
  distributorId = '',
  channel = CHANNEL,
}: TicketQuery): Promise<TicketDetail> {
  const response = await mxGet<{ ticket?: TicketDetail | null } | null>('/api/hotel/queryTicketDetail.json', {
    productCode,
    scenicSpotCode,
    distributorId,
    ...memberCard(),
    hotelGroupCode: config.hotelGroupCode,
    channel,
    clientChannel: channel,
  })
  if (!response?.ticket) throw new Error(`The vendor has no ticket ${productCode}`)
  return withNumbers(response.ticket)
}

/** Loads the rules of a ticket. They are empty if the vendor has none: then nothing limits its sale. */
export async function fetchTicketCommon(productCode: string, channel = CHANNEL): Promise<TicketCommonDetail> {
  const { resultInfo } = await mxGet<TicketResponse<TicketCommonDetail>>('/api/hotel/queryTicketDetailCommon.json', {
    productCode,
    clientChannel: channel,
    hotelGroupCode: config.hotelGroupCode,
  })
  return withNumbers(resultInfo ?? {})
}

export interface ProductsQuery {
  /** Today by default. */
  occDate?: string
  /** The code of a product, or of its goods. */
  goodsCode?: string
  [parameter: string]: unknown
}

/** Loads the products that match, with their prices and stock for one day. */
export async function fetchProducts(query: ProductsQuery): Promise<TicketProduct[]> {
  const { appid, componentAppid, hotelGroupCode } = config
  const response = await mxPost<TicketListResponse<TicketProduct>>('/api/hotel/listProducts.json', {
    currentPage: 1,
    pageSize: 20,
    occDate: destinationDate(),
    hotelCode: CHANNEL,
    ...memberCard(),
    appid,
    componentAppid,
    hotelGroupCode,
    channel: CHANNEL,
    clientChannel: CHANNEL,
    ...query,
  })
  if (Number(response.resultCode) !== 0) throw new Error(response.resultMessage ?? 'The vendor lists no products')
  return withNumbers(listOf(response.resultInfos))
}
