import type { Strategy } from '@/components/cards/strategies'
import type { ScenicApplication, ScenicNotice, Spot } from '@/pages/scenicPKG/api'
import type { PlayProject, ScenicCulture, ScenicVideo } from '@/pages/scenicPKG/detail/api'
import type { ListedNotice } from '@/pages/indexPKG/notice/api'
import type { ColourLine } from '@/pages/indexPKG/scenicSpots/colourLine'
import type { HotGroup } from '@/pages/scenicPKG/hotScenic/api'
import type { ListedStream } from '@/pages/scenicPKG/live/api'
import type { MerchantLabel } from '@/pages/scenicPKG/records'
import type { PlayProjectDetail } from '@/pages/scenicPKG/secondSale/api'
import { guidesFor } from './guides'
import { applicationsOf, labelsOf, projects, spotsOf } from './scenic/offers'
import { culturesOf, lives, storyInFull, videosOf } from './scenic/stories'
import { app, features, page, picture, refuse, type PageQuery } from './server'
import { findScenicArea, moment, notices, placeOf, scenicAreas, withDistance, type Place } from './world'

/** The content of a scenic area's pages. */

interface AreaQuery {
  scenicId: string
}
interface Listed<T> {
  records: T[]
  total: number
}

/** The notices for an area, and those for all areas. */
const noticesOf = (scenicId: string) => notices().filter((notice) => !notice.scenicId || notice.scenicId === scenicId)

/** The groups of popular areas. */
const hotGroups = [
  { id: '5401', name: '必去', ids: ['1001', '1003', '1004', '1008'], img: 'view/1-ridges.jpg' },
  { id: '5402', name: '玩水', ids: ['1002', '1007', '1011', '1009'], img: 'view/2-waterfall.jpg' },
  { id: '5403', name: '夜游', ids: ['1008', '1003'], img: 'view/3-town.jpg' },
]

export default [
  app.post<HotGroup[], Partial<Place> & { pageSize: number }>('/corlorLine/queryForHotList', ({ params }) =>
    hotGroups.slice(0, params.pageSize).map(({ name, ids }) => ({
      name,
      scenicEntities: withDistance(
        scenicAreas.filter(({ id }) => ids.includes(id)),
        placeOf(params),
      ),
    })),
  ),

  app.post<ColourLine | null, { id: string }>('/corlorLine/queryForDetail', ({ params }) => {
    const line = hotGroups.find(({ id }) => id === `${params.id}`)
    if (!line) return null
    const found = scenicAreas.filter(({ id }) => line.ids.includes(id))
    // The areas have different numbers of pictures, and the last one is a draft without an id.
    const scenicEntities = found.map((area, index) => ({ ...area, imageList: area.imageList.slice(index % 4) }))
    return { name: line.name, img: picture(line.img), scenicEntities: [...scenicEntities, { name: '草稿' }] }
  }),

  features.post<Listed<ScenicApplication>, AreaQuery & PageQuery>(
    '/app/scenic-application/queryForPage',
    ({ params }) => page(applicationsOf(params.scenicId), params),
  ),
  features.post<ScenicNotice[], AreaQuery & { limit: number }>('/scenic/notice/latestList', ({ params }) =>
    noticesOf(params.scenicId)
      .slice(0, params.limit)
      .map(({ id, title, text }) => ({ noticeId: id, title, content: text })),
  ),
  features.post<Listed<ListedNotice>, AreaQuery & PageQuery>('/scenic/notice/list', ({ params }) =>
    page(
      noticesOf(params.scenicId).map(({ id, title, publisher, publishTime }) => ({
        noticeId: id,
        title,
        publisher,
        createTime: publishTime,
      })),
      params,
    ),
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
  features.post<ScenicVideo[], AreaQuery>('/scenic/video/queryForList', ({ params }) => videosOf(params.scenicId)),
  features.post<ScenicCulture[], AreaQuery>('/scenic/culture/queryForList', ({ params }) =>
    culturesOf(params.scenicId),
  ),
  features.post<ReturnType<typeof storyInFull>, { id: string }>('/scenic/culture/queryForDetail', ({ params }) =>
    storyInFull(`${params.id}`),
  ),
  features.post<{ detailPath: string[] }, AreaQuery>('/scenic/atlas/queryForList', ({ params }) => ({
    detailPath: findScenicArea(`${params.scenicId}`)?.imageList ?? [],
  })),
  app.post<ListedStream[], Partial<AreaQuery> & { appSearch?: string }>('/app/video/queryForList', ({ params }) =>
    lives().filter(
      ({ scenicId, title }) =>
        (!params.scenicId || scenicId === params.scenicId) && title.includes(params.appSearch ?? ''),
    ),
  ),
  app.post<ListedStream, { id: string }>(
    '/app/video/queryById',
    ({ params }) => lives().find(({ id }) => id === params.id) ?? refuse('直播不存在'),
  ),

  app.post<Listed<Strategy>, AreaQuery & PageQuery & { areaCode?: string }>(
    '/strategy/queryForScenicPage',
    ({ params, guest }) => page(guidesFor(guest, params.areaCode), params),
  ),
  features.post<Listed<PlayProject>, AreaQuery & PageQuery>('/scenic/secondSale/queryForPage', ({ params }) =>
    page(projects[params.scenicId] ?? [], params),
  ),
  features.post<PlayProjectDetail, { id: string }>('/scenic/secondSale/queryForDetail', ({ params }) => {
    const project = Object.values(projects)
      .flat()
      .find(({ id }) => id === params.id)
    if (!project) return refuse('项目不存在')
    const { name, cover, openTime, averagePrice } = project
    const texts = [`开放时间：${openTime}`, `参考价：${averagePrice}元/人`, '在景区内现场购票，请听从工作人员安排。']
    const description = `<p><img src="${cover}" alt="${name}"></p>${texts.map((text) => `<p>${text}</p>`).join('')}`
    return { name, createTime: moment(-40, '09:00:00'), description }
  }),
]
