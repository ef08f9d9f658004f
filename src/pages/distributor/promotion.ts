import { withQuery } from '@/kit/query'
import { settings } from '@/settings'
import { useStore } from '@/store'
import { webAddress } from '@/utils/globalMethods/pages'
import { config, mxGet, mxPost } from '@/utils/marlix/client'
import { identity } from './api'
import type { Distributor } from './api'

/**
 * Links and codes by which a distributor promotes things and wins fans. Each names the distributor, who would earn
 * nothing by it otherwise: there is none until the vendor has told who they are.
 */

type Promoter = Partial<Pick<Distributor, 'id' | 'openid'>>

/** What a link carries for the distributor to be paid. Not all of them are known to the messaging platform. */
export const promoterQuery = ({ id, openid }: Promoter) =>
  id ? { distributorId: id, distributorOpenId: openid || undefined } : undefined

const codes = {
  goods: { path: 'shopDetailQRCode', key: 'id' },
  ticket: { path: 'ticketDetailQRCode', key: 'productCode' },
  package: { path: 'packDetailQRCode', key: 'productCode' },
  hotel: { path: 'hotelDetailQRCode', key: 'code' },
}
export type Promoted = keyof typeof codes

/** The link in a code that customers scan on the spot. The messaging platform knows which page each path opens. */
export function codeLink(kind: Promoted, id: string | number, distributor: Promoter): string | undefined {
  const promoter = promoterQuery(distributor)
  if (!id || !promoter) return undefined
  const { path, key } = codes[kind]
  // Absent for visitors whom the messaging platform doesn't know.
  const shareOpenId = kind === 'goods' ? useStore().userInfo.openId || undefined : undefined
  return withQuery(`${settings.SCAN_QRCODE_URL}/${path}`, { [key]: id, ...promoter, shareOpenId })
}

const pages = {
  goods: '/pages/shopPKG/marlix/detail',
  ticket: '/pages/scenicPKG/marlixTicket/info',
  package: '/pages/scenicPKG/marlixTicket/pack',
}

/** The page on which something is bought, with the distributor in its query: it can be shared from there. */
export function promotionPage(kind: keyof typeof pages, id: string | number, distributor: Promoter) {
  const promoter = promoterQuery(distributor)
  return id && promoter ? withQuery(pages[kind], { [codes[kind].key]: id, ...promoter }) : undefined
}

/**
 * Where visitors become the distributor's fans: the app's page, and its web address. `isDirect` is the switch
 * `isOpenDevelopedFansBeDistribotorDirectly`.
 */
export function fanInvitation({ id, appid }: Partial<Distributor>, isDirect = 'F') {
  if (!id) return undefined
  // The page takes the three apart at the commas, and the name is the vendor's, misspelt as it is.
  const page = `pages/distributor/becomeFans?isOpenDevelopedFansBeDistribotorDirectly=${isDirect || 'F'},${id},${appid ?? ''}`
  return { page: `/${page}`, link: webAddress(page) }
}

/** A short link that leads to the same place. Rejects where the vendor makes none, and has then told why. */
export async function shortenLink(longUrl: string): Promise<string> {
  const { appid, componentAppid } = config
  return (
    (await mxPost<string | null>('/api/wechat/platform/postShortUrl.json', { longUrl, appid, componentAppid })) ||
    longUrl
  )
}

export interface FanCode {
  /** The picture of a code by which visitors become the distributor's fans. */
  imageUrl?: string | null
  /** A link for a code of our own. */
  qcodeUrl?: string | null
}

export const fetchFanCode = ({ openid }: Promoter) =>
  mxGet<FanCode | null>('/api/distribution/weixinCode.json', { distributorOpenId: openid, ...identity })
