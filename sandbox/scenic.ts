import type { Strategy } from '@/components/strategies'
import type { ScenicApplication, ScenicNotice, Spot } from '@/pages/scenicPKG/api'
import type { LiveStream, PlayProject, ScenicCulture, ScenicVideo, Souvenir } from '@/pages/scenicPKG/detail/api'
import type { MerchantLabel } from '@/pages/scenicPKG/records'
import { guidesFor } from './home'
import { applicationsOf, labelsOf, projects, spotsOf } from './scenic/offers'
import { culturesOf, film, livesOf, videosOf } from './scenic/stories'
import { app, features, page, pictures, refuse, type PageQuery } from './server'
import { findScenicArea, notices, placeOf, products } from './world'

/** The pages of one scenic area. */

interface AreaQuery {
  scenicId: string
}
interface Listed<T> {
  records: T[]
  total: number
}

/** The notices that concern an area, and those that concern everybody. */
const noticesOf = (scenicId: string) => notices().filter((notice) => !notice.scenicId || notice.scenicId === scenicId)

export default [
  features.post<Listed<ScenicApplication>, AreaQuery & PageQuery>(
    '/app/scenic-application/queryForPage',
    ({ params }) => page(applicationsOf(params.scenicId), params),
  ),
  features.post<ScenicNotice[], AreaQuery & { limit: number }>('/scenic/notice/latestList', ({ params }) =>
    noticesOf(params.scenicId)
      .slice(0, params.limit)
      .map(({ id, title, text }) => ({ noticeId: id, title, content: text })),
  ),
  features.get<ScenicNotice, { noticeId: string }>('/scenic/notice/:noticeId', ({ params }) => {
    const { id, title, text } = notices().find((notice) => notice.id === params.noticeId) ?? refuse('公告不存在')
    return { noticeId: id, title, content: text }
  }),

  features.post<MerchantLabel[], AreaQuery>('/merchant/merchant-label-area/queryForListNoDefault', ({ params }) =>
    labelsOf(params.scenicId),
  ),
  features.post<Spot[], AreaQuery & { limit: number; location: object }>(
    '/scenic/spot/queryHomeSpotList',
    ({ params }) => spotsOf(params.scenicId, placeOf(params.location)).slice(0, params.limit),
  ),

  features.post<Spot[], AreaQuery & { limit: number }>('/scenic/spot/list', ({ params }) =>
    spotsOf(params.scenicId).slice(0, params.limit),
  ),

  features.post<Listed<ScenicVideo>, AreaQuery & PageQuery>('/scenic/video/queryForPage', ({ params }) =>
    page(videosOf(params.scenicId), params),
  ),
  features.post<Listed<ScenicCulture>, AreaQuery & PageQuery>('/scenic/culture/queryForPage', ({ params }) =>
    page(culturesOf(params.scenicId), params),
  ),
  app.post<LiveStream[], AreaQuery>('/app/video/queryForList', ({ params }) => livesOf(params.scenicId)),
  pictures.get('film/:name', () => new Response(film(), { headers: { 'Content-Type': 'video/webm' } })),

  app.post<Listed<Strategy>, AreaQuery & PageQuery & { areaCode?: string }>(
    '/strategy/queryForScenicPage',
    ({ params, guest }) => page(guidesFor(guest, params.areaCode), params),
  ),
  features.post<Listed<PlayProject>, AreaQuery & PageQuery>('/scenic/secondSale/queryForPage', ({ params }) =>
    page(projects[params.scenicId] ?? [], params),
  ),
  /** The goods of the stores in the area's county. */
  features.post<Listed<Souvenir>, AreaQuery & PageQuery & { businessTypeId?: string }>(
    '/product/base/queryForPageByScenicLabel',
    ({ params }) => {
      const found = products.filter(
        ({ areaCode, businessTypeId }) =>
          areaCode === findScenicArea(params.scenicId)?.areaCode &&
          (!params.businessTypeId || businessTypeId === params.businessTypeId),
      )
      const goods = found.map((product) => ({
        ...product,
        logo: product.productCoverUrl,
        price: product.currentPrice,
        proposedPrice: product.originalCost,
      }))
      return page(goods, params)
    },
  ),
]
