import { createPinia, setActivePinia } from 'pinia'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { app, features, refuse } from '../../../sandbox/server'
import { answerFetch } from '../../../sandbox/server/testing'
import { getPages, open, relaunch } from '@/kit/nav'
import { shownUrl, startPages } from '@/kit/testing'
import { layer } from '@/kit/ui'
import { settings } from '@/settings'
import { useStore } from '@/store'
import type { City } from '@/store'
import { followLink, routeDrop } from './routeDrop'

beforeAll(() => {
  startPages()
  // Links that open nothing are logged there.
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})
beforeEach(async () => {
  localStorage.clear()
  setActivePinia(createPinia())
  await relaunch('/pages/home/main')
})

const web = encodeURIComponent('https://a.cn/x?b=1&c=2')
const article = '/pages/article/main?url='

it.each([
  ['food', '/pages/indexPKG/foodsDetail/main?id=7'],
  ['entertainment', '/pages/indexPKG/recreationDetail/main?id=7'],
  ['shopping', '/pages/indexPKG/shopingDetail/main?id=7'],
  ['hotel_text', '/pages/indexPKG/hotelDetail/main?id=7'],
  ['hotel', '/pages/indexPKG/hotelDetail/main?id=7'],
  ['trip', '/pages/indexPKG/tripDetail/main?id=7'],
  ['travel_agency', '/pages/indexPKG/travelDetail/main?id=7'],
  ['strategy', '/pages/indexPKG/strategyDetail/main?id=7'],
  ['delicious_food', '/pages/indexPKG/pmsDetail/main?id=7'],
  ['food_suggestion', `${article}%2FfoodSuggestion%2FqueryForDetail&nameKey=name&contentKey=richText&detailId=7`],
  ['venue', '/pages/scenic/main?id=7'],
  ['scenic', '/pages/scenic/main?id=7'],
  ['scenic_merchant', '/pages/scenicPKG/shop/main?id=7'],
  ['article', '/pages/article/main?id=7'],
  ['article_pdf', '/pages/article/main?id=7'],
  ['local_activity', '/pages/indexPKG/festivalActivities/detail?id=7'],
  ['activity', '/pages/indexPKG/festivalActivities/detail?id=7'],
  ['country', '/pages/playToolsPKG/xcyDetail/main?id=7'],
  ['news', '/pages/playToolsPKG/dynamicDetail/main?id=7'],
  ['news_info', `${article}%2Fnews-info%2FqueryForDetail&nameKey=name&contentKey=text&detailId=7`],
  ['line_suggestion', '/pages/playToolsPKG/jpxlDetail/main?strategyId=7'],
  ['new_line_suggestion', '/pages/playToolsPKG/jpxlDetail/main?strategyId=7'],
  ['culture_content', `${article}%2FculturalFestival%2FqueryForDetail&detailId=7`],
  ['dress', `${article}%2Fdress%2FqueryForDetail&nameKey=name&contentKey=detail&detailId=7`],
  ['merchant', '/pages/shopPKG/storeDetail/main?id=7'],
  ['h5_project', '/pages/h5PKG/h5Generator/main?id=7'],
  ['coupon_activity_group', '/pages/couponPKG/coupon/main?id=7'],
  ['questionnaire', '/pages/questionnairePKG/questionnaire/main?id=7'],
  ['questionnaire-look', '/pages/questionnairePKG/look/main'],
  ['lucky_draw', '/pages/luckyWheel/play?id=7'],
  ['plexa_wechat', '/pages/plexa/pages/wechat?id=7'],
  ['plexa_questionnaire', '/pages/plexa/pages/questionnaire?id=7'],
  ['marlix_goods', '/pages/shopPKG/marlix/detail?id=7'],
  ['marlix_goods_food', '/pages/shopPKG/marlix/detail?id=7'],
  ['marlix_hotel', `/pages/hotelPKG/hotelDetail/main?hotelGroupCode=${settings.LINK_HOTEL_GROUP_CODE}&code=7`],
  ['marlix_ticket', '/pages/scenicPKG/marlixTicket/info?productCode=7'],
  ['constructor', '/pages/home/main'],
])('a link of the type %s opens %s', async (type, url) => {
  await routeDrop(type, 'id=7')
  expect(shownUrl()).toBe(url)
})

it.each([
  ['hotel', 'code=H1&hotelGroupCode=G&id=7', '/pages/hotelPKG/hotelDetail/main?code=H1&hotelGroupCode=G'],
  ['h5', 'id=https://a.cn/x?b=1&c=2', `/pages/webView/main?url=${web}`],
  ['h5', `id=${web}`, `/pages/webView/main?url=${web}`],
  ['scenic', 'id=a%26b&x=1', '/pages/scenic/main?id=a%26b'],
  ['scenic', '', '/pages/home/main'],
])('%s with "%s" opens %s', async (type, query, url) => {
  await routeDrop(type, query)
  expect(shownUrl()).toBe(url)
})

it('replaces the current page when asked to, and shows the home tab for an area', async () => {
  await open('/pages/serve/main')
  await open('/pages/login/main')
  await routeDrop('scenic', 'id=7', false)
  expect(getPages().map(({ route }) => route)).toEqual(['pages/serve/main', 'pages/scenic/main'])
  await routeDrop('area', 'id=529901000000')
  expect(getPages().map(({ route }) => route)).toEqual(['pages/home/main'])
})

it('looks up a product’s shop before it opens the product', async () => {
  answerFetch(
    features.post<object, { id: string }>('/product/base/selectOneById', ({ params }) =>
      params.id === '7' ? { id: '7', businessTypeId: 5, saleMerchantId: 'm', saleSubMchId: 's' } : refuse('商品已下架'),
    ),
  )
  await routeDrop('product', 'id=8')
  expect([shownUrl(), layer.loadings.length]).toEqual(['/pages/home/main', 0])
  await routeDrop('product', 'id=7')
  expect(shownUrl()).toBe('/pages/shopPKG/shopDetail/main?businessTypeId=5&mchId=m&subMchId=s&id=7')
})

it('shows an error if a link can’t be opened, and nothing if there is no link', async () => {
  layer.toast.value = undefined
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('offline')))
  await followLink({ type: 'scenic', sourceId: null })
  await followLink(null)
  expect([shownUrl(), layer.toast.value]).toEqual(['/pages/home/main', undefined])
  for (const type of ['product', 'applet_path']) {
    layer.toast.value = undefined
    await followLink({ type, sourceId: '7' })
    expect(layer.toast.value).toMatchObject({ message: '网络不给力，请稍后再试' })
  }
  vi.unstubAllGlobals()
})

it('opens a configured path that was found before, even if the network has failed since', async () => {
  answerFetch(app.post<{ path: string }>('/appletpath/queryPathById', () => ({ path: '/pages/my/main' })))
  await routeDrop('applet_path', 'id=1')
  await relaunch('/pages/home/main')
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('offline')))
  await routeDrop('applet_path', 'id=1')
  expect(shownUrl()).toBe('/pages/my/main')
  vi.unstubAllGlobals()
})

it('opens only the link that was tapped last if the code for links loads slowly', async () => {
  await Promise.all([routeDrop('scenic', 'id=7'), routeDrop('shopping', 'id=8')])
  expect(getPages().map(({ route }) => route)).toEqual(['pages/home/main', 'pages/indexPKG/shopingDetail/main'])
})

it('opens nothing if the visitor has gone back in the meantime', async () => {
  answerFetch(
    app.post<{ path: string }>('/appletpath/queryPathById', () => ({ path: '/pages/my/main' })),
    features.post<object>('/product/base/selectOneById', () => ({ id: '7' })),
  )
  await open('/pages/article/main')
  const opened = [routeDrop('applet_path', 'id=1'), routeDrop('product', 'id=7')]
  await relaunch('/pages/home/main')
  await Promise.all(opened)
  expect(shownUrl()).toBe('/pages/home/main')
})

const areas = ['529901000000', '529902000000'].map((areaCode, index) => ({
  condCode: '101',
  tmpMax: '20',
  tmpMin: '10',
  areaInfoEntity: { areaCode, name: `区${index}`, id: `${index}`, latitude: 27, longitude: 109, coverUrl: '' },
}))

it.each([
  ['pages/ my/main', '/pages/my/main'],
  ['/pages/webView/main?url=https://a.cn/x?b=1&c=2', `/pages/webView/main?url=${web}`],
  ['/pages/playToolsPKG/around/main', '/pages/playToolsPKG/around/main?boundaryStatus=1'],
  ['/pages/playToolsPKG/around/main?type=2', '/pages/playToolsPKG/around/main?type=2&boundaryStatus=1'],
  ['/pages/shop/main', '/pages/shop/main'],
  ['/pages/nowhere/main', '/pages/home/main'],
  ['null', '/pages/home/main'],
])('the configured path "%s" opens %s', async (path, url) => {
  useStore().setCity({ areaCode: '529901000000', boundaryStatus: 1 } as City)
  answerFetch(app.post<{ path: string }>('/appletpath/queryPathById', () => ({ path })))
  await routeDrop('applet_path', 'id=1')
  expect(shownUrl()).toBe(url)
  expect(useStore().city.areaCode).toBe('529901000000')
})

it('opens the shop, in the city that the link names if that is found', async () => {
  const path = '/pages/shop/main?cityCode=529902000000'
  const lookUp = app.post<{ path: string }>('/appletpath/queryPathById', () => ({ path }))
  answerFetch(lookUp)
  await routeDrop('applet_path', 'id=1')
  expect([shownUrl(), useStore().city]).toEqual(['/pages/shop/main', {}])

  answerFetch(
    lookUp,
    app.post<object, { cityCode: string }>('/areaInfo/queryForPageWithWeather', ({ params }) => ({
      areaWeatherVoList: areas,
      currentIndex: areas.findIndex(({ areaInfoEntity }) => areaInfoEntity.areaCode === params.cityCode),
    })),
  )
  await relaunch('/pages/home/main')
  await routeDrop('applet_path', 'id=1')
  expect(getPages().map(({ route }) => route)).toEqual(['pages/home/main', 'pages/shop/main'])
  expect(useStore().city).toMatchObject({ name: '区1', value: '1', weatherIcon: expect.stringMatching('/weather/101') })

  // A visitor who opens another page while the city is looked up stays there, in the city that they have chosen.
  const leave = async () => {
    await open('/pages/article/main')
    return { areaWeatherVoList: areas, currentIndex: 0 }
  }
  answerFetch(lookUp, app.post<object>('/areaInfo/queryForPageWithWeather', leave))
  await routeDrop('applet_path', 'id=1')
  expect([shownUrl(), useStore().city.name]).toEqual(['/pages/article/main', '区1'])
})

it.each([
  ['area_info', '529902000000', '/pages/home/main', '区1', undefined],
  ['area_info', '1', '/pages/home/main', '区1', undefined],
  ['area_info', '9', '/pages/serve/main', undefined, '没有找到该区域'],
  ['backpacker', '1', '/pages/serve/main', undefined, '该内容暂时无法查看'],
])('a link to %s %s opens %s, in the area %s', async (type, id, url, name, told) => {
  answerFetch(app.post<object>('/areaInfo/queryForPageWithWeather', () => ({ areaWeatherVoList: areas })))
  layer.toast.value = undefined
  await relaunch('/pages/serve/main')
  await routeDrop(type, `id=${id}`)
  const message = () => layer.toast.value?.message
  expect([shownUrl(), useStore().city.name, message()]).toEqual([url, name, told])
})

it('opens pages of other mini programs through the operator’s own', async () => {
  const path = 'pages/pay?appid=wx1&x=1'
  answerFetch(app.post<{ path: string }>('/appletpath/queryPathById', () => ({ path })))
  const done = routeDrop('applet_path', 'id=1')
  await vi.waitFor(() => expect(layer.dialogs[0]?.options.title).toBe('跳转微信小程序说明'))
  layer.dialogs[0]!.answer(false)
  await done
  expect(shownUrl()).toBe('/pages/home/main')
})
