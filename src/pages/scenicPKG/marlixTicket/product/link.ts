import { $getPageQRCode } from '@/utils/globalMethods/pages'
import { fetchCodeParams } from '@/utils/miniProgramCode'
import { CHANNEL } from '../api'

const nothing = {
  productCode: '',
  scenicSpotCode: '',
  /** The page then only shows the product itself: its goods tell about the rest elsewhere. */
  goodsCode: '',
  qcodeUuid: '',
  /** Set by partners' links: the page tells how early to book, and leaves out the itinerary and the reviews. */
  channelType: '',
  couponNo: '',
  /** Who has passed the link on, and who is paid for that. */
  distributorId: '',
  distributorOpenId: '',
  shareOpenid: '',
}

/** What a link to a ticket says. */
export interface TicketLink extends Readonly<typeof nothing> {
  /** The vendor's name for the channel through which it is sold. */
  channel: string
}

/** What a link knows how to say, as far as it is there. */
function take(given: Record<string, unknown>): Partial<TicketLink> {
  // Shared cards write it with a capital, everything else without.
  const all: Record<string, unknown> = { ...given, shareOpenid: given.shareOpenid || given.shareOpenId }
  const keys = Object.keys(nothing).filter((key) => all[key])
  return Object.fromEntries(keys.map((key) => [key, `${all[key]}`]))
}

/** Reads the page's query. A scanned link comes whole, under `q`, and then nothing else counts. */
export function readLink(query: Record<string, string>): TicketLink {
  const given = query.q ? $getPageQRCode(query.q) : query
  const { orderType, otaChannel } = given
  const channel = orderType === 'reservation' && otaChannel ? otaChannel.toUpperCase() : CHANNEL
  return { ...nothing, ...take(given), channel }
}

/** What the vendor has remembered for a mini-program code that was scanned. */
export const fetchScene = async (scene: string): Promise<Partial<TicketLink>> => take(await fetchCodeParams(scene))
