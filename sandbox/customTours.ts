import type { CustomTour, RouteDay } from '@/pages/playToolsPKG/tours/records'
import type { SavedTour } from '@/pages/playToolsPKG/tours/api'
import { findRoute } from './routes'
import { app, page, refuse, state, type PageQuery } from './server'
import { findArea, scenicAreas } from './world'

/** The tours that visitors have saved. Only the names of their days can be loaded again, not the days themselves. */

interface Tour extends CustomTour {
  id: string
  visitorId: string
}

const MAX_TOURS = 30
const nextId = () => `${Math.max(9700, ...tours.value.map(({ id }) => Number(id))) + 1}`

/** The first visitor has saved two on another phone, one of them without a route. */
const tours = state<Tour[]>('customTours', () => [
  {
    id: '9701',
    visitorId: '1001',
    name: '和爸妈看云海',
    type: 1,
    strategyId: '9020',
    img: findRoute('9020')!.indexImg,
    dstName: '云隐',
    daysName: '2天',
    scenicName: ['云隐山', '雪见坪滑雪场'],
  },
  {
    id: '9702',
    visitorId: '1001',
    name: '竹海三天什么也不做',
    type: 1,
    strategyId: '',
    img: findArea('篁坪')!.coverUrl,
    dstName: '篁坪',
    daysName: '3天',
    scenicName: ['篁坪竹海'],
  },
])

const namesOf = (days: readonly Partial<RouteDay>[]) => [
  ...new Set(
    days
      .flatMap(({ scenicIds }) => scenicIds ?? [])
      .map((id) => scenicAreas.find((area) => area.id === `${id}`)?.name ?? refuse('景区不存在')),
  ),
]

export default [
  app.post<{ records: CustomTour[]; total: number }, PageQuery>(
    '/custom-travel/v2/queryForPage',
    ({ params, visitor }) =>
      page(
        tours.value.filter(({ visitorId }) => visitorId === visitor.id),
        params,
      ),
  ),
  app.post<null, SavedTour>('/customTravelMy/saveOrUpdateCustomTravel', ({ params, visitor }) => {
    const { id, name, strategyId, dtos } = params
    if (!name || !dtos.length) refuse('行程内容不能为空')
    const mine = tours.value.filter(({ visitorId }) => visitorId === visitor.id)
    const route = findRoute(strategyId)
    const common = { name, type: params.type, strategyId, daysName: `${dtos.length}天`, scenicName: namesOf(dtos) }
    if (id) {
      Object.assign(mine.find((tour) => tour.id === `${id}`) ?? refuse('定制游不存在'), common)
      return null
    }
    if (mine.length >= MAX_TOURS) refuse(`最多创建${MAX_TOURS}条`)
    tours.value.unshift({
      ...common,
      id: nextId(),
      visitorId: visitor.id,
      img: params.indexImg || route?.indexImg,
      dstName: findArea(params.dst ?? '')?.name ?? route?.originCityName,
    })
    return null
  }),
  app.post<null, { id: string }>('/custom-travel/v2/deteleCustomTravel', ({ params, visitor }) => {
    const left = tours.value.filter(({ id, visitorId }) => id !== `${params.id}` || visitorId !== visitor.id)
    if (left.length === tours.value.length) refuse('定制游不存在')
    tours.value = left
    return null
  }),
]
