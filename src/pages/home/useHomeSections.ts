import { onScopeDispose, shallowReactive, shallowRef, watch } from 'vue'
import { useRetries } from '@/kit/retries'
import { nextTurn, sleep } from '@/kit/turns'
import { useStore } from '@/store'
import { destinationDate } from '@/utils/dates'
import { fetchSection } from './api'
import type { HomeData } from './api'
import { firstPictureUrl } from './firstPicture'
import { firstSections, homeRequests } from './requests'
import type { Section } from './requests'

/**
 * The shortest time between two loads. The watcher of the city, `AreaPicker` and `CheckCity` may all request the same
 * area at once.
 */
const MIN_INTERVAL_MS = 1000

/** How long a section waits for slow responses of those above it. */
const MAX_WAIT_MS = 3000

/** From top to bottom. */
const allSections = Object.keys(homeRequests) as Section[]

const emptySections = (): HomeData => ({
  noticeList: [],
  bgImgList: [],
  iconList: [],
  centerBannerGroupList: [],
  scenicList: [],
  hotelList: [],
  vmInfo: null,
  routeList: [],
  centerBannerList: [],
  productLabelList: [],
})

/** The data of the home tab's sections, which always end up showing the store's current city. */
export function useHomeSections() {
  const store = useStore()
  const data = shallowReactive<HomeData>({ ...emptySections(), iconList: undefined, vmInfo: undefined })
  if (firstPictureUrl) data.bgImgList = [{ name: '', filePath: firstPictureUrl }]
  /** Why a section of the current city failed to load. */
  const failed = shallowRef<unknown>()
  const failedSections = new Set<Section>()
  const { begin, retryLater } = useRetries()

  /** The sections that the visitor may see. */
  let sections = firstSections
  /** The area that each section shows. */
  const areas: Partial<Record<Section, string>> = {}
  /** Resolves when the section has been updated. */
  const drawn: Partial<Record<Section, Promise<void>>> = {}
  let newest = 0
  let newestArea: string | undefined
  let isRequested = false
  let pause: ReturnType<typeof setTimeout> | undefined

  function load(sections: readonly Section[]): void {
    const maxWait = sleep(MAX_WAIT_MS)
    for (const section of sections) drawn[section] = draw(section, newestArea, maxWait)
  }

  async function draw<S extends Section>(section: S, areaCode: string | undefined, maxWait: Promise<unknown>) {
    const mine = newest
    const set = (value: HomeData[S]) => (data[section] = value)
    let response: HomeData[S] | undefined
    let refused: unknown
    try {
      response = await fetchSection[section](areaCode)
    } catch (error) {
      refused = error
    }
    // A section that is already visible mustn't move under the finger: wait for those above it.
    const above = allSections.slice(0, allSections.indexOf(section))
    await Promise.race([maxWait, Promise.all(above.map((one) => drawn[one]))])
    // Each section is rendered in a separate frame, so that a slow phone reacts to taps in between.
    await nextTurn()
    if (mine !== newest) return
    if (refused) {
      failed.value = refused
      failedSections.add(section)
      retryLater(refused, retryFailed)
    }
    if (response !== undefined) set(response)
    // The data of another area mustn't stay.
    else if (areas[section] !== areaCode) set(emptySections()[section])
    if (!refused) areas[section] = areaCode
  }

  /**
   * Loads all sections. If the last load began less than a second ago, waits until that second is over. It then reloads
   * only if the last load has failed, or if the city has changed since.
   */
  function getData(): void {
    if (pause) return void (isRequested = true)
    pause = setTimeout(() => {
      pause = undefined
      if (isRequested && (failed.value || store.city.areaCode !== newestArea)) getData()
    }, MIN_INTERVAL_MS)
    isRequested = false
    begin()
    newest++
    newestArea = store.city.areaCode
    failed.value = undefined
    failedSections.clear()
    load(sections)
  }

  /** Reloads only what has failed: on a weak signal, a reload of all sections may lose another one. */
  function retryFailed(): void {
    begin()
    failed.value = undefined
    const again = [...failedSections]
    failedSections.clear()
    load(again)
  }

  /** Adds the sections below the first screen, which the visitor is about to see. */
  function addBelow(): void {
    const below = allSections.filter((section) => !sections.includes(section))
    sections = allSections
    if (newest) load(below)
  }

  // Phones keep the app open for days: yesterday's notices may say that an area is closed.
  watch([() => store.city, () => destinationDate()], getData)
  if (store.city.areaCode) getData()
  onScopeDispose(() => clearTimeout(pause))

  return { data, failed, getData, retryFailed, addBelow }
}
