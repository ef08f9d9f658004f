import { computed, ref, shallowRef, watch } from 'vue'
import type { LocateOptions, Point } from '@/kit/location'
import { onLoad, onUnload, useCovered } from '@/kit/page'
import { withTimeout } from '@/kit/turns'
import { showToast } from '@/kit/ui'
import { useStore } from '@/store'
import { filterNulls, inYuan } from '@/utils/filters'
import { $getLocation } from '@/utils/globalMethods/phone'
import { findHotels } from '@/utils/marlix/hotels'
import type { FoundHotel, HotelQuery } from '@/utils/marlix/hotels'
import { listOf } from '@/utils/requests/oddAnswers'
import { useAnswer } from '@/utils/requests/useAnswer'
import { usePagedList } from '@/utils/requests/usePagedList'
import { onMoved } from '@/utils/visitor/onMoved'
import { fetchCityParts } from './api'
import type { CityPart } from './api'

const BY_DISTANCE = 5
export const sorts: { text: string; value: number; query: HotelQuery }[] = [
  { text: '综合排序', value: 1, query: {} },
  { text: '好评优先', value: 2, query: { orderEvaluate: 'desc' } },
  { text: '低价优先', value: 3, query: { orderPrice: 'asc' } },
  { text: '高价优先', value: 4, query: { orderPrice: 'desc' } },
  { text: '距离优先', value: BY_DISTANCE, query: { orderDistance: 'asc' } },
]

/** A place that the hotels must be near: the visitor's position, within `radius` metres, or a part of the city. */
export interface NearChoice {
  id: string
  text: string
  radius?: number
}
export interface NearGroup {
  text: string
  children: NearChoice[]
}

const within = (text: string, radius: number): NearChoice => ({ id: `${radius}m`, text, radius })
const distances: NearGroup = {
  text: '距离',
  children: [
    within('500米内', 500),
    within('1公里内', 1000),
    within('2公里内', 2000),
    within('3公里内', 3000),
    within('4公里内', 4000),
    within('8公里内', 8000),
    within('10公里内', 10_000),
    { id: '', text: '不限' },
  ],
}

/** Loads the parts of a city, each with its own parts. Leaves out those that fail to load. */
async function fetchNearGroups(city: string): Promise<NearGroup[]> {
  const toChoice = ({ code, descript }: CityPart): NearChoice => ({ id: code, text: descript })
  const groups = (await fetchCityParts(city)).map(async ({ code, descript }) => ({
    text: descript,
    children: (await fetchCityParts(city, code).catch(() => [])).map(toChoice),
  }))
  return (await Promise.all(groups)).filter(({ children }) => children.length)
}

/** Finds the hotels with rooms for the chosen stay. They reload when any choice changes, here or on another page. */
export function useHotelSearch() {
  const store = useStore()

  /** The keyword that was last submitted. */
  const keyword = ref(store.searchData.title ?? '')
  const sort = ref(1)
  const near = shallowRef<NearChoice>(distances.children.at(-1)!)
  const position = shallowRef<Partial<Point>>({})

  const { data: parts } = useAnswer(() => store.hotelCity.code || undefined, fetchNearGroups)
  const nearGroups = computed(() => [distances, ...(parts.value ?? [])])

  /** The visitor's card, on which prices depend. */
  const card = computed((): HotelQuery => {
    const { cardLevel, cardType } = store.mxUserInfo
    return filterNulls({ cardLevel, cardType })
  })
  const question = computed((): HotelQuery => {
    const { star, min, max, brand } = store.levelPrice
    return {
      fromDate: store.calendar.startDate,
      toDate: store.calendar.endDate,
      city: store.hotelCity.code,
      ...sorts.find(({ value }) => value === sort.value)?.query,
      ...(star?.length && { starLevel: star.join() }),
      radius: near.value.radius ?? '',
      priceStart: min === undefined ? null : inYuan(min),
      priceEnd: typeof max === 'number' ? inYuan(max) : null,
      keyWord: keyword.value,
      brand: brand?.id,
    }
  })

  const hotels = usePagedList<FoundHotel>(
    async ({ firstResult, pageSize }) => {
      const { latitude = store.hotelCity.latitude, longitude = store.hotelCity.longitude } = position.value
      const response = await findHotels({
        ...card.value,
        ...question.value,
        clientLatitude: latitude,
        clientLongitude: longitude,
        firstResult,
        pageSize,
      })
      return { datas: listOf(response?.resultInfos), totalRows: response?.totalRows }
    },
    { pageSize: 20 },
  )

  /* ---------- the visitor's position ---------- */

  let isOpen = false
  async function locate(options?: LocateOptions) {
    position.value = await $getLocation(options).catch(() => ({}))
    if (isOpen && position.value.latitude) void hotels.refresh()
  }
  onLoad(async () => {
    await withTimeout(locate())
    isOpen = true
    await hotels.restart()
  })
  // A visitor who returns from elsewhere looks for hotels near them, not near the place where they opened the page.
  onMoved(locate)
  const covered = useCovered()
  watch([sort, near], async () => {
    if ((sort.value !== BY_DISTANCE && !near.value.radius) || position.value.latitude) return
    await locate({ tapped: true })
    if (position.value.latitude || covered.value) return
    showToast(store.hotelCity.latitude ? '未能获取您的位置，按市中心计算距离' : '未能获取您的位置，无法按距离查找')
  })

  /* ---------- the search ---------- */

  watch(() => JSON.stringify(question.value), hotels.restart)
  // A guest who signs in to book a hotel of the list finds the list where they left it.
  watch(() => JSON.stringify(card.value), hotels.refresh)

  // A keyword or a part of one city means nothing in another.
  watch(
    () => store.hotelCity.code,
    () => {
      keyword.value = ''
      near.value = distances.children.at(-1)!
      store.clearSearchData()
    },
    // Runs before the hotels of the new city are requested.
    { flush: 'sync' },
  )
  onUnload(store.clearSearchData)

  /** Limits the search to a distance from the visitor, or to a part of the city, whose name becomes the keyword. */
  function chooseNear(choice: NearChoice) {
    near.value = choice
    keyword.value = choice.radius || !choice.id ? '' : choice.text
  }

  /** Searches for a typed text. This resets the choice of `chooseNear`. */
  function searchFor(text: string) {
    if (text === keyword.value) return
    near.value = distances.children.at(-1)!
    keyword.value = text
  }

  return { ...hotels, keyword, sort, near, nearGroups, chooseNear, searchFor }
}
