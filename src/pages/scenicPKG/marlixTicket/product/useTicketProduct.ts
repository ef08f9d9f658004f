import { computed, shallowRef } from 'vue'
import { fetchReviews } from '@/components/vendorReviews/api'
import { onNewDay } from '@/utils/dates'
import { useAnswer } from '@/utils/requests/useAnswer'
import { useRequest } from '@/utils/requests/useRequest'
import { fetchProducts, fetchTicket, fetchTicketCommon, memberCard } from '../api'
import type { TicketDetail, TicketProduct } from '../types'
import { fetchScene, readLink } from './link'

/** Loads what the page of a ticket shows. The rest is shown even if the reviews or the rules fail to load. */
export function useTicketProduct(query: Record<string, string>) {
  const link = shallowRef(readLink(query))
  const { scene } = query
  const scanned = useRequest(async () => {
    link.value = { ...link.value, ...(await fetchScene(scene!)) }
  })
  if (scene) void scanned.load()

  /** The prices depend on the member's card. */
  const ticketQuery = computed(() => (link.value.productCode ? { ...link.value, ...memberCard() } : undefined))
  const detail = useAnswer(() => ticketQuery.value, fetchTicket)
  /** The last prices stay while those for another card are loading. */
  const ticket = computed<TicketDetail | undefined>((before) => detail.data.value ?? before)

  const listed = useAnswer(
    () => ticketQuery.value,
    ({ productCode, scenicSpotCode, channel }) =>
      fetchProducts({ goodsCode: productCode, scenicSpotCode, goodsCategory: '', channel, clientChannel: channel }),
  )
  const product = computed<TicketProduct | undefined>((before) => listed.data.value?.[0] ?? before)

  const common = useAnswer(
    () => {
      const { productCode, goodsCode, channel } = link.value
      return productCode && !goodsCode ? { productCode, channel } : undefined
    },
    ({ productCode, channel }) => fetchTicketCommon(productCode, channel),
  )
  const reviews = useAnswer(
    () => common.data.value?.ticketGoodsCode,
    (goodsId) => fetchReviews({ commentSrc: 'TICKET', goodsId, channel: link.value.channel, isVisitor: 'T' }),
  )

  const error = computed(() => (ticket.value ? undefined : (detail.error.value ?? scanned.error.value)))
  function load() {
    if (scanned.error.value) void scanned.load()
    for (const request of [detail, listed, common]) void request.load()
  }
  // The price is today's.
  onNewDay(load)

  return { link, scanning: scanned.loading, ticket, product, common, reviews, error, load }
}
