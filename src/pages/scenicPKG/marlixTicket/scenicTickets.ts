import { settings } from '@/settings'
import { config } from '@/utils/marlix/client'
import { $http } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'
import { listOf } from '@/utils/requests/oddAnswers'
import { fetchProducts } from './api'
import type { TicketProduct } from './types'

/** A ticket in the operator's list for a scenic area, with the vendor's price for today. */
export interface ScenicTicket extends Pick<TicketProduct, 'realPrice' | 'cancelCondition' | 'productCode'> {
  name: string
  goodsCode: string
  scenicSpotCode?: string | null
}

/** Loads the tickets of an area, by the vendor's code for it: those that the operator lists and the vendor sells. */
export async function fetchScenicTickets(scenicCode: string): Promise<ScenicTicket[]> {
  const products = await fetchProducts({ scenicCode, hotelCode: config.hotelCode, pageSize: 100 })
  const byGoods = new Map(products.map((product) => [product.ticketGoodsCode, product]))
  if (!byGoods.size) return []
  const query = { pageNo: 1, pageSize: 100, scenicCode, goodsCodeList: [...byGoods.keys()] }
  const listed = await $http.ask<Page<ScenicTicket>>(`${settings.TQV_API}/marlix/ticket/queryForPage`, query)
  return listOf(listed).flatMap((ticket) => {
    const product = byGoods.get(ticket.goodsCode)
    if (!product) return []
    const { realPrice, cancelCondition, productCode } = product
    return [{ ...ticket, realPrice, cancelCondition, productCode }]
  })
}
