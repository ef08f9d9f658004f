import { watch } from 'vue'
import { useClose } from '@/kit/page'
import { useStore } from '@/store'
import type { PhoneLocation } from '@/store'
import { $getLocation } from '@/utils/globalMethods/phone'
import { $fmtMxScenic } from '@/utils/globalMethods/scenic'
import { useRequest } from '@/utils/requests/useRequest'
import { fetchAreaAt, fetchScenic } from '../api'
import type { ScenicRecord } from '../records'
import { isStopped } from '../scenicFacts'
import { useStopped } from '../useStopped'

/** The scenic area of a page. Loads it with the last known position instead of waiting for the phone to be located. */
export function useScenic(id: string) {
  const store = useStore()
  const close = useClose()
  const tellStopped = useStopped()
  const {
    data: scenic,
    error,
    load,
  } = useRequest(
    async (position: Partial<PhoneLocation>): Promise<ScenicRecord | null> => {
      const record = await fetchScenic(id, position)
      return record ? $fmtMxScenic(record) : null
    },
    { acceptEarlier: true },
  )

  watch(scenic, (record) => {
    if (record === null) void close()
    else if (record && isStopped(record)) void tellStopped()
  })

  async function locate(): Promise<void> {
    const known = store.cLocation
    const position = await $getLocation().catch(() => undefined)
    if (!position?.latitude) return
    // The back end can't calculate the distance without a position.
    if (!known.latitude) void load(position)
    const area = await fetchAreaAt(position).catch(() => null)
    if (area !== null) store.setInScenic(area === id)
  }

  function getDetail(): void {
    void load(store.cLocation)
    void locate()
  }

  return { scenic, error, getDetail }
}
