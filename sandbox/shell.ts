import type { TabItem } from '@/store/types'
import type { AreasWithWeather } from '@/utils/globalMethods/cities'
import { app, features, hotels, refuse } from './server'
import { areaOf, areas, destination, nearestArea, placeOf, properties } from './world'

interface Property {
  propName: string
  propValue: string
}

/** A tab with the app's own pictures, which are green when it is open. */
const tab = (type: string, name: string): TabItem => ({
  type,
  name,
  pickIcon: '',
  notPickIcon: '',
  pickColor: '#22b938',
  notPickColor: '#9094a8',
})

/** The calls that the app sends at its start, and from many of its pages. */
export default [
  app.post<{ name: string; serviceTel: string }>('/app-config/queryConfig', () => ({
    name: 'Velmora旅游',
    serviceTel: '0850-5550000',
  })),

  app.post<{ serviceTel: string }[]>('/service-tel/queryForList', () => [
    { serviceTel: '0850-5550000' },
    { serviceTel: '0850-5550011' },
  ]),

  // Returns the properties in the order of the request, as callers rely on that.
  features.post<Property[], { propNames: string[] }>('/sys/other-config/list', ({ params }) =>
    params.propNames.flatMap((propName) => {
      const propValue = properties[propName]
      return propValue ? [{ propName, propValue }] : []
    }),
  ),
  app.post<string, { id: string }>('/property/getValue', ({ params }) => properties[params.id] ?? refuse('参数不存在')),

  app.post<AreasWithWeather, { cityCode?: string; latitude?: number; longitude?: number }>(
    '/areaInfo/queryForPageWithWeather',
    ({ params }) => {
      const place = placeOf(params)
      const inside = place && areaOf(place)
      const current = params.cityCode
        ? areas.findIndex(({ areaCode }) => areaCode === params.cityCode)
        : areas.indexOf(inside ?? (place ? nearestArea(place) : areas[0]!))
      return {
        areaWeatherVoList: areas.map(({ weather, ...areaInfoEntity }) => ({ ...weather, areaInfoEntity })),
        currentIndex: Math.max(0, current),
        locateOn: Boolean(inside),
      }
    },
  ),

  app.post<{ formatted_address: string }, { location: string }>('/amap/queryReGeo', ({ params }) => {
    const [longitude, latitude] = params.location.split(',')
    const area = areaOf(placeOf({ latitude, longitude }) ?? refuse('坐标有误'))
    return { formatted_address: area ? `${destination.fullName}${area.fullName}${area.town}` : '霁川市以外地区' }
  }),

  // The ids come from `pageLink`.
  app.post<{ path: string }, { id: string }>('/appletpath/queryPathById', ({ params }) => ({
    path: Buffer.from(params.id, 'base64url').toString(),
  })),

  /** The app reports every use of a keyword. Nothing reads these reports yet. */
  hotels.post('/hotel-search/kwHit', () => null),

  app.post<{ records: TabItem[]; total: number }>('/appHomePageIcon/queryForPage', () => ({
    records: [tab('page_home', '首页'), tab('page_serve', '服务'), tab('page_video', '视频'), tab('page_my', '我的')],
    total: 4,
  })),
  app.post<{ records: TabItem[]; total: number }>('/appScenicPageIcon/queryForPage', () => ({
    records: [
      tab('page_scenic', '名片'),
      tab('page_detail', '详情'),
      tab('page_h5-map', '导航'),
      tab('page_shop', '商城'),
      tab('page_my', '我的'),
    ],
    total: 5,
  })),
]
