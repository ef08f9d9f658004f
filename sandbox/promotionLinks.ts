import { toString } from 'qrcode'
import type { FanCode } from '@/pages/distributor/promotion'
import { distributorOf, findDistributor, recordOf, visitorBy } from './distribution/members'
import { address, refuse, state, vendor, web } from './server'

/** The links and codes with which distributors promote products and win fans. */

/** Opens the app's page for a scanned code, with the whole link under `q`. */
const scanned = (path: string, page: string) =>
  web.get(path, ({ request }) =>
    Response.redirect(`${new URL('/', request.url)}#${page}?q=${encodeURIComponent(request.url)}`),
  )

/** The long links, in the order in which they were sent. */
const shortLinks = state<string[]>('shortLinks', () => [])

export default [
  scanned('shopDetailQRCode', '/pages/shopPKG/marlix/detail'),
  scanned('ticketDetailQRCode', '/pages/scenicPKG/marlixTicket/info'),
  scanned('packDetailQRCode', '/pages/scenicPKG/marlixTicket/pack'),
  scanned('hotelDetailQRCode', '/pages/hotelPKG/hotelDetail/main'),

  /** The app on the web. Browsers keep the part after "#" when they are redirected. */
  web.get('', ({ request }) => Response.redirect(new URL('/', request.url).href)),

  vendor.post<string, { longUrl: string }>('/api/wechat/platform/postShortUrl.json', ({ params: { longUrl } }) => {
    if (!shortLinks.value.includes(longUrl)) shortLinks.value.push(longUrl)
    return address(`s/${shortLinks.value.indexOf(longUrl)}`)
  }),
  web.get<never, { number: string }>('s/:number', ({ params }) =>
    Response.redirect(shortLinks.value[Number(params.number)] ?? refuse('链接已失效')),
  ),

  vendor.get<FanCode, { distributorOpenId: string }>('/api/distribution/weixinCode.json', ({ params }) => {
    const visitor = visitorBy(params.distributorOpenId)
    const { id } = (visitor && findDistributor(visitor)) ?? refuse('分销员不存在')
    return { imageUrl: address(`vendor/static/fans/${id}.svg`), qcodeUrl: address(`fans/${id}`) }
  }),
  web.get<never, { file: string }>('vendor/static/fans/:file', async ({ params, request }) => {
    const link = new URL(`../../fans/${params.file.replace('.svg', '')}`, request.url)
    return new Response(await toString(link.href, { type: 'svg' }), { headers: { 'Content-Type': 'image/svg+xml' } })
  }),
  web.get<never, { distributorId: string }>('fans/:distributorId', ({ params, request }) => {
    const { id, appid } = recordOf(distributorOf(params), 0).distributorBase!
    const value = `F,${id},${appid}`
    return Response.redirect(
      `${new URL('/', request.url)}#/pages/distributor/becomeFans?isOpenDevelopedFansBeDistribotorDirectly=${value}`,
    )
  }),
]
