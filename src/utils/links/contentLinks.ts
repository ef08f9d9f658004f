import { open, prepare, replace, switchTab } from '@/kit/nav'
import { decodeQuery, withQuery } from '@/kit/query'
import type { Query } from '@/kit/query'
import { getStorage } from '@/kit/storage'
import { withTimeout } from '@/kit/turns'
import { showToast } from '@/kit/ui'
import { settings } from '@/settings'
import { useStore } from '@/store'
import { citiesOf, cityFromArea, fetchAreas } from '../globalMethods/cities'
import type { AreasWithWeather } from '../globalMethods/cities'
import { $jumpMp } from '../globalMethods/miniProgram'
import { whileHere } from '../globalMethods/pages'
import { $goHotelDetail, $productDetail } from '../globalMethods/products'
import { $http, asPrefetch, RequestFailure } from '../requests/http'
import { setPhoneStorage } from '../visitor/visitorStorage'

/**
 * Opens the operator's links. Banners, cards, search results, notifications and texts link to other content by its kind
 * and a query, which is nearly always "id=" and the id.
 */

interface Link {
  id: string
  /** The caller's query, unchanged. */
  query: string
}

const withId = (route: string, key = 'id') => (({ id }) => withQuery(route, { [key]: id })) satisfies Target
const withAll = (route: string) => (({ query }) => `${route}?${query}`) satisfies Target
/** The article page, which loads its content from the given path of the back end. */
const asArticle = (url: string, keys: { nameKey?: string; contentKey?: string }) =>
  (({ id }) => withQuery('/pages/article/main', { url, ...keys, detailId: id })) satisfies Target

type Target = (link: Link) => string

// A `Map`, as the types come from outside: a plain object would also have names such as "constructor".
const targets = new Map<string, Target>(
  Object.entries({
    food: withAll('/pages/indexPKG/foodsDetail/main'),
    entertainment: withAll('/pages/indexPKG/recreationDetail/main'),
    shopping: withAll('/pages/indexPKG/shopingDetail/main'),
    hotel_text: withAll('/pages/indexPKG/hotelDetail/main'),
    trip: withAll('/pages/indexPKG/tripDetail/main'),
    travel_agency: withAll('/pages/indexPKG/travelDetail/main'),
    strategy: withAll('/pages/indexPKG/strategyDetail/main'),
    delicious_food: withAll('/pages/indexPKG/pmsDetail/main'),
    food_suggestion: asArticle('/foodSuggestion/queryForDetail', { nameKey: 'name', contentKey: 'richText' }),
    venue: withId('/pages/scenic/main'),
    scenic: withId('/pages/scenic/main'),
    scenic_merchant: withId('/pages/scenicPKG/shop/main'),
    article: withAll('/pages/article/main'),
    article_pdf: withAll('/pages/article/main'),
    local_activity: withId('/pages/indexPKG/festivalActivities/detail'),
    activity: withId('/pages/indexPKG/festivalActivities/detail'),
    country: withAll('/pages/playToolsPKG/xcyDetail/main'),
    area: withId('/pages/home/main', 'areaCode'),
    news: withId('/pages/playToolsPKG/dynamicDetail/main'),
    news_info: asArticle('/news-info/queryForDetail', { nameKey: 'name', contentKey: 'text' }),
    line_suggestion: withId('/pages/playToolsPKG/jpxlDetail/main', 'strategyId'),
    new_line_suggestion: withId('/pages/playToolsPKG/jpxlDetail/main', 'strategyId'),
    culture_content: asArticle('/culturalFestival/queryForDetail', {}),
    dress: asArticle('/dress/queryForDetail', { nameKey: 'name', contentKey: 'detail' }),
    merchant: withAll('/pages/shopPKG/storeDetail/main'),
    h5: ({ id, query }) => withQuery('/pages/webView/main', { url: findWebUrl(query) ?? id }),
    h5_project: withAll('/pages/h5PKG/h5Generator/main'),
    coupon_activity_group: withAll('/pages/couponPKG/coupon/main'),
    questionnaire: withAll('/pages/questionnairePKG/questionnaire/main'),
    'questionnaire-look': () => '/pages/questionnairePKG/look/main',
    lucky_draw: withId('/pages/luckyWheel/play'),
    plexa_wechat: withAll('/pages/plexa/pages/wechat'),
    plexa_questionnaire: withAll('/pages/plexa/pages/questionnaire'),
    marlix_goods: withId('/pages/shopPKG/marlix/detail'),
    marlix_goods_food: withId('/pages/shopPKG/marlix/detail'),
    marlix_hotel: ({ id }) =>
      withQuery('/pages/hotelPKG/hotelDetail/main', { hotelGroupCode: settings.LINK_HOTEL_GROUP_CODE, code: id }),
    marlix_ticket: withId('/pages/scenicPKG/marlixTicket/info', 'productCode'),
  }),
)

/** Returns a web address that was not encoded. It runs to the end of the query, as "&" belongs to it. */
const findWebUrl = (query: string) => /(?:^|&)id=(https?:\/\/.*)$/i.exec(query)?.[1]

/** Returns the page that a link opens, or `undefined` if the link's kind alone doesn't determine it. */
export function linkPage(type: string, query: string): string | undefined {
  if (type === 'product') return '/pages/shopPKG/shopDetail/main'
  const id = decodeQuery(query).id ?? ''
  return targets.get(type === 'hotel' ? 'hotel_text' : type)?.({ id, query })
}

/** Fetches the code and the first data of the page that a link opens. */
export async function prepareLink(type: string, query: string): Promise<void> {
  const { id = '' } = decodeQuery(query)
  const path = type === 'applet_path' ? await asPrefetch(() => findPath(id)) : linkPage(type, query)
  if (!path) return
  const page = await prepare(path)
  asPrefetch(() => page.prefetch?.(decodeQuery(path.split('?')[1] ?? '')))
}

export async function openLink(type: string, query: string, push: boolean): Promise<void> {
  const record = decodeQuery(query)
  const id = record.id ?? ''
  switch (type) {
    case 'applet_path':
      return openConfiguredPath(id, push)
    case 'product':
      return $productDetail({ id }, push)
    case 'hotel':
      // Many of these links have only the hotel's id: they are for hotels of the operator's own list.
      if (record.code) return $goHotelDetail(record)
      return navigate(targets.get('hotel_text')?.({ id, query }), push)
    case 'area_info':
      return openArea(id)
    case 'backpacker':
      return showToast('该内容暂时无法查看')
    default:
      return navigate(targets.get(type)?.({ id, query }), push)
  }
}

/** Shows the home tab of an area, which the link names by its code or by its id. */
async function openArea(idOrCode: string): Promise<void> {
  const areas = await whileHere(fetchAreas())
  if (!areas) return
  const city = citiesOf(areas).find(({ areaCode, id }) => [areaCode, id].some((one) => `${one}` === idOrCode))
  if (!city) return showToast('没有找到该区域')
  useStore().setCity(city)
  await switchTab('/pages/home/main')
}

/** On the phone: the paths that were found earlier, by id. */
const PATHS = 'linkPaths'
const knownPaths = () => getStorage<Record<string, string>>(PATHS) ?? {}

/** Finds a path by its id. A weak signal gets a short wait, then the path of the last time counts. */
async function findPath(id: string): Promise<string | undefined> {
  const known = knownPaths()[id]
  const found = $http.load<{ path: string }>('/appletpath/queryPathById', { id }).then(({ path }) => {
    if (path !== known) setPhoneStorage(PATHS, { ...knownPaths(), [id]: path })
    return path
  })
  if (!known) return found
  const orKnown = found.catch((error) => (error instanceof RequestFailure ? known : Promise.reject(error)))
  return (await withTimeout(orKnown)) ?? known
}

/** Opens a path that the operator's editors have entered in full. It may belong to another mini program. */
async function openConfiguredPath(id: string, push: boolean): Promise<void> {
  const path = await whileHere(findPath(id))
  if (path?.includes('appid=')) {
    await $jumpMp({ url: withQuery('/pages/h5PKG/transfer', { type: 'miniprogram', path }) })
  } else {
    await navigate(path, push)
  }
}

async function navigate(path: string | null | undefined, push: boolean): Promise<void> {
  if (!path || path === 'null') return
  const url = encodeInnerAddress(path.replace(/ /g, '').replace(/^(?!\/)/, '/'))
  const [route = '', query] = url.split('?')
  const show = (target: string, more?: Query) =>
    (push ? open : replace)(target, more).catch((error) => console.warn('Not opened:', target, error))

  if (route === '/pages/shop/main') {
    if (!query || (await chooseCity(decodeQuery(query).cityCode))) await show(route)
  } else if (route.includes('pages/playToolsPKG/around/main')) {
    await show(url, { boundaryStatus: useStore().city.boundaryStatus })
  } else {
    await show(url)
  }
}

/** Encodes the web address after `url=`, which runs to the end. Otherwise it would be cut off at its own query. */
function encodeInnerAddress(url: string): string {
  const start = url.indexOf('url=') + 4
  if (start < 4 || url.split('?').length < 3) return url
  return url.slice(0, start) + encodeURIComponent(url.slice(start))
}

/**
 * Makes an area the current city. If it isn't found, the city stays. Resolves with false if the visitor has left the
 * page.
 */
async function chooseCity(cityCode: string | undefined): Promise<boolean> {
  const areas = await whileHere(fetchAreas({ cityCode }).catch((): Partial<AreasWithWeather> => ({})))
  const area = areas?.areaWeatherVoList?.[areas.currentIndex ?? -1]
  if (area) {
    const city = cityFromArea(area)
    useStore().setCity({ ...city, value: city.id })
  }
  return Boolean(areas)
}
