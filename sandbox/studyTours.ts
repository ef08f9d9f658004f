/*
 * Answers queries about study tours, drawing on the products on sale, a fixed list of categories,
 * and institutions made from some of the stores. Tours are filtered anew for each request, while
 * categories and institutions, with their product counts, are built once when the module loads.
 * The search and the calendar both take their days from `usableDates`, so they agree on when a
 * tour runs.
 */
import { productKinds } from '@/components/shop/orderDictionary'
import type { ListedProduct } from '@/components/shop/products'
import type { Institution, StudyBanner, StudyCategory } from '@/pages/indexPKG/education/api'
import { html } from './reading/html'
import { features, page, picture, type PageQuery } from './server'
import { usableDates } from './shop/products'
import { onSale } from './shopShelves'
import { days, stores } from './world'

/** Study tours of the operator's shop: their categories, the days on which they take place, and who offers them. */

const studyTours = () => onSale().filter(({ businessTypeId }) => businessTypeId === productKinds.TOUR)
/**
 * One usable day within the period is enough, and both ends belong to it. The dates are compared
 * as text, which works only while they are written as year, month and day with leading zeros.
 */
const runsBetween = (id: string, from: string, to: string) =>
  usableDates(id).some(({ canUseDate }) => from <= canUseDate && canUseDate <= to)

/**
 * `more` is spread last so that it can replace what the other arguments set: the winter camp swaps
 * its icon address for null this way.
 */
const category = (
  id: string,
  name: string,
  icon: string,
  productList: string[] | null,
  more: Partial<StudyCategory> = {},
): StudyCategory => ({ id, name, iconUrl: picture(`icon/${icon}.png`), productList, ...more })

/**
 * A `productList` of null means that the category names no products, so a search within it finds
 * nothing.
 */
const categories = [
  category('5801', '自然探索', 'mountain-green', ['3012', '3031', '3035']),
  // This category has a page of its own, and the category page leaves it out.
  category('5802', '节气活动', 'lantern-red', null, { path: '/pages/indexPKG/festivalActivities/main' }),
  category('5803', '非遗手作', 'edit-gold', ['3029', '3033', '3034', '3037']),
  category('5804', '农耕茶山', 'tea-teal', ['3011', '3030']),
  category('5805', '历史文博', 'museum-violet', ['3032', '3036']),
  category('5806', '冬令营', 'snow-blue', null, { iconUrl: null }),
]

/**
 * `filter` makes a new array, so `reverse` leaves the shared `stores` in order. The ids and the
 * gaps depend on the position after reversing: the last matching store becomes 5901, the second
 * has no intro and the third no logo. The list of contacts has five names, one for each store id
 * above.
 */
const institutions = stores
  .filter(({ subMchId }) => ['901', '902', '903', '904', '905'].includes(subMchId))
  .reverse()
  .map(({ subMchId, name, logo, address, phone }, index): Institution => ({
    id: `${5901 + index}`,
    name,
    subMerchantId: subMchId,
    subMerchantAddress: address,
    subMerchantLogo: index === 2 ? null : logo,
    productCount: onSale().filter(({ saleSubMchId }) => saleSubMchId === subMchId).length,
    intro: index === 1 ? null : '带队老师都是本地人，一半当过乡村教师。每班二十个孩子，配两位老师和一位安全员。',
    detail: html(
      '我们相信手比书先学会。',
      `view/${81 + index}-terraces.jpg`,
      '每次出发前一周开家长会，讲清楚住在哪里、吃什么。',
    ),
    contacts: ['吴老师', '龙老师', '杨老师', '石老师', '田老师'][index],
    contactPhone: phone[0],
  }))

interface TourQuery extends PageQuery {
  name?: string
  ids?: string[]
  eduCategoryId?: string
  eduStartTime?: string
  eduEndTime?: string
}

export default [
  features.post<StudyBanner[]>('/education-banner/queryForList', () => [
    { imgUrl: picture('banner/91-terraces.jpg'), type: 'product', sourceId: '3011' },
    { imgUrl: picture('banner/92-karst.jpg'), type: 'product', sourceId: '3012' },
    { imgUrl: picture('banner/93-bridge.jpg'), type: 'article', sourceId: '8206' },
  ]),
  features.post<StudyCategory[], { categoryId?: string }>('/education-category/queryForList', ({ params }) =>
    params.categoryId ? categories.filter(({ path }) => !path) : categories,
  ),
  // The ids of articles, one of which has been withdrawn.
  features.post<string[]>('/education-category/queryProductList', () => ['8204', '8205', '8302', '8206']),

  features.post<{ records: ListedProduct[]; total: number }, TourQuery>(
    '/product/education/queryForPage',
    ({ params }) => {
      const { name = '', ids, eduCategoryId, eduStartTime, eduEndTime } = params
      // Without a category id `own` stays falsy and the filter below lets every tour pass. An
      // unknown category, or one with a null list, gives an empty array, which is truthy and so
      // matches nothing: 5802 finds no tours, 5803 at most the four it lists.
      const own = eduCategoryId && (categories.find(({ id }) => id === eduCategoryId)?.productList ?? [])
      // A condition whose parameter is missing passes. The period counts only if both ends are
      // given, and their first ten characters cut off the time of day. An empty `ids` array,
      // unlike a missing one, matches nothing.
      const found = studyTours().filter(
        (one) =>
          one.name.includes(name) &&
          (!ids || ids.includes(one.id)) &&
          (!own || own.includes(one.id)) &&
          (!eduStartTime || !eduEndTime || runsBetween(one.id, eduStartTime.slice(0, 10), eduEndTime.slice(0, 10))),
      )
      return page(found, params)
    },
  ),
  // Days without study tours are left out.
  features.post<{ date: string; count: number }[], { eduStartTime: string; eduEndTime: string }>(
    '/product/education/queryForDateCount',
    ({ params }) => {
      // A day appears here once for each usable entry of each tour, so two tours on the same day
      // give that day a count of 2.
      const dates = studyTours().flatMap(({ id }) => usableDates(id).map(({ canUseDate }) => canUseDate))
      return days(params.eduStartTime, params.eduEndTime).flatMap((date) => {
        const count = dates.filter((one) => one === date).length
        return count ? { date, count } : []
      })
    },
  ),

  features.post<{ records: Institution[]; total: number }, PageQuery & { name?: string }>(
    '/education-institution/queryForAppPage',
    ({ params }) =>
      page(
        institutions.filter(({ name }) => name.includes(params.name ?? '')),
        params,
      ),
  ),
  features.post<Institution | null, { id: string }>(
    '/education-institution/queryForDetail',
    ({ params }) => institutions.find(({ id }) => id === `${params.id}`) ?? null,
  ),
]
