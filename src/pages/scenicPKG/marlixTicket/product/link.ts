import { $getPageQRCode } from '@/utils/globalMethods/pages'
import { fetchCodeParams } from '@/utils/links/miniProgramCode'
import { CHANNEL } from '../api'

const defaults = {
  productCode: '',
  scenicSpotCode: '',
  /** The product's goods. If set, the page shows only the product itself: the rest is on the page with the goods. */
  goodsCode: '',
  qcodeUuid: '',
  /** Set by partners' links: the page then says how early to book, and leaves out the itinerary and the reviews. */
  channelType: '',
  couponNo: '',
  /** The person who has passed the link on, and the distributor who is paid for that. */
  distributorId: '',
  distributorOpenId: '',
  shareOpenid: '',
}

/** The parameters of a link to a ticket. */
export interface TicketLink extends Readonly<typeof defaults> {
  /** The vendor's name for the channel through which the ticket is sold. */
  channel: string
}

/** Picks the known parameters that have a value. */
function pickKnown(given: Record<string, unknown>): Partial<TicketLink> {
  // Shared cards spell the parameter `shareOpenId`, everything else `shareOpenid`.
  const all: Record<string, unknown> = { ...given, shareOpenid: given.shareOpenid || given.shareOpenId }
  const keys = Object.keys(defaults).filter((key) => all[key])
  return Object.fromEntries(keys.map((key) => [key, `${all[key]}`]))
}

/** Reads the page's query. A scanned link arrives as a whole in `q`, and then nothing else counts. */
export function readLink(query: Record<string, string>): TicketLink {
  const given = query.q ? $getPageQRCode(query.q) : query
  const { orderType, otaChannel } = given
  const channel = orderType === 'reservation' && otaChannel ? otaChannel.toUpperCase() : CHANNEL
  return { ...defaults, ...pickKnown(given), channel }
}

/** Loads the parameters that the vendor has stored for a scanned mini-program code. */
export const fetchScene = async (scene: string): Promise<Partial<TicketLink>> => pickKnown(await fetchCodeParams(scene))
