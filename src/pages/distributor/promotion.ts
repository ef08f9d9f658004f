import { withQuery } from '@/kit/query'
import { settings } from '@/settings'
import { useStore } from '@/store'
import { webUrl } from '@/utils/globalMethods/pages'
import { config, mxGet, mxPost } from '@/utils/marlix/client'
import { identity } from './api'
import type { Distributor } from './api'

/**
 * Links and codes by which a distributor promotes things and wins fans. Each contains the distributor's id, as they
 * would earn nothing by it otherwise. So there is no link until the vendor has returned the id.
 */

type Promoter = Partial<Pick<Distributor, 'id' | 'openid'>>

/**
 * The parameters that credit purchases to a distributor. Some distributors have no account on the messaging platform.
 */
export const promoterQuery = ({ id, openid }: Promoter) =>
  id ? { distributorId: id, distributorOpenId: openid || undefined } : undefined

const codes = {
  goods: { path: 'shopDetailQRCode', key: 'id' },
  ticket: { path: 'ticketDetailQRCode', key: 'productCode' },
  package: { path: 'packDetailQRCode', key: 'productCode' },
  hotel: { path: 'hotelDetailQRCode', key: 'code' },
}
export type Promoted = keyof typeof codes

/** Returns the link in a QR code to scan on the spot. The messaging platform knows which page each path opens. */
export function codeLink(kind: Promoted, id: string | number, distributor: Promoter): string | undefined {
  const promoter = promoterQuery(distributor)
  if (!id || !promoter) return undefined
  const { path, key } = codes[kind]
  // Missing for visitors whom the messaging platform doesn't know.
  const shareOpenId = kind === 'goods' ? useStore().userInfo.openId || undefined : undefined
  return withQuery(`${settings.SCAN_QRCODE_URL}/${path}`, { [key]: id, ...promoter, shareOpenId })
}

const pages = {
  goods: '/pages/shopPKG/marlix/detail',
  ticket: '/pages/scenicPKG/marlixTicket/info',
  package: '/pages/scenicPKG/marlixTicket/pack',
}

/** Returns the page that sells a product, with the distributor in its query. It can be shared from there. */
export function promotionPage(kind: keyof typeof pages, id: string | number, distributor: Promoter) {
  const promoter = promoterQuery(distributor)
  return id && promoter ? withQuery(pages[kind], { [codes[kind].key]: id, ...promoter }) : undefined
}

/**
 * Returns a distributor's invitation to become a fan: the app's page, and its URL on the web. `isDirect` is the switch
 * `isOpenDevelopedFansBeDistribotorDirectly`.
 */
export function fanInvitation({ id, appid }: Partial<Distributor>, isDirect = 'F') {
  if (!id) return undefined
  // The page splits the value at the commas. The vendor has misspelt the parameter's name.
  const page = `pages/distributor/becomeFans?isOpenDevelopedFansBeDistribotorDirectly=${isDirect || 'F'},${id},${appid ?? ''}`
  return { page: `/${page}`, link: webUrl(page) }
}

/** Returns a short link to the same page. Rejects if the vendor refuses, after showing the visitor its message. */
export async function shortenLink(longUrl: string): Promise<string> {
  const { appid, componentAppid } = config
  return (
    (await mxPost<string | null>('/api/wechat/platform/postShortUrl.json', { longUrl, appid, componentAppid })) ||
    longUrl
  )
}

export interface FanCode {
  /** The URL of a picture of the code by which visitors become the distributor's fans. */
  imageUrl?: string | null
  /** The link for a code that the app draws itself. */
  qcodeUrl?: string | null
}

export const fetchFanCode = ({ openid }: Promoter) =>
  mxGet<FanCode | null>('/api/distribution/weixinCode.json', { distributorOpenId: openid, ...identity })
