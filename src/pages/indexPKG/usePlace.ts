import { watch } from 'vue'
import type { Point } from '@/kit/location'
import { onShow, usePage } from '@/kit/page'
import { useStore } from '@/store'
import { $getLocation } from '@/utils/globalMethods/phone'
import { useGone } from '@/utils/useGone'
import { useRequest } from '@/utils/useRequest'
import { fetchPlace } from './places'
import type { PlaceKind } from './places'

/** The place whose page this is, with its distance from where the visitor is now, each time they come to the page. */
export function usePlace(kind: PlaceKind) {
  const page = usePage()
  const store = useStore()
  const { id = '' } = page.options
  const { data: place, error, load: ask } = useRequest(() => fetchPlace(kind, id, store.cLocation))

  /** Nobody waits for the phone to be located: it is asked for with the last known position. */
  async function load(): Promise<void> {
    const known = store.cLocation
    void ask()
    const found = await $getLocation().catch(() => undefined)
    if (found?.latitude && !isNear(known, found)) void ask()
  }
  onShow(load)

  const tellGone = useGone('该商家已下架')
  watch(place, (found) => {
    if (found) page.title = found.title
    else if (found === null) void tellGone()
  })

  return { place, error, load }
}

/** Within a hundred metres or so: the distances stay what they are. */
const isNear = (a: Partial<Point>, b: Partial<Point>) =>
  (['latitude', 'longitude'] as const).every((key) => Math.abs((a[key] ?? NaN) - (b[key] ?? NaN)) < 0.001)
