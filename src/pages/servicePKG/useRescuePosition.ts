import { computed, ref, shallowRef } from 'vue'
import { isRough, pointOf } from '@/kit/location'
import { destinationMoment, serverNow } from '@/utils/dates'
import { findVisitor, findVisitorAnew } from '@/utils/findVisitor'
import type { Visitor } from '@/utils/findVisitor'
import { useRequest } from '@/utils/useRequest'

/** A position with the moment at which the phone told it, in ms. */
export type FoundPosition = Visitor & { foundAt: number }

/**
 * Where the visitor is, for those who will come to help: the phone itself is asked, as a minute on a motorway is far.
 * Where it doesn't answer, the last position found here stays, with its time. One without a time is of no use.
 */
export function useRescuePosition(handed?: Partial<FoundPosition> | null) {
  const found = shallowRef(pointOf(handed) && handed?.foundAt ? (handed as FoundPosition) : undefined)
  const isCurrent = ref(false)

  const { loading: locating, load } = useRequest(
    async (find: typeof findVisitor) => {
      const position = await find({ now: true })
      isCurrent.value = Boolean(position)
      if (position) found.value = { ...position, foundAt: serverNow() }
    },
    { autoRetry: true },
  )

  return {
    found,
    point: computed(() => pointOf(found.value)),
    isRough: computed(() => isRough(found.value ?? {})),
    locating,
    /** When the visitor was there, such as "14:05", unless they still are. */
    since: computed(() =>
      found.value && !isCurrent.value && !locating.value
        ? destinationMoment(found.value.foundAt).slice(11, 16)
        : undefined,
    ),
    locate: () => load(findVisitor),
    /** For a tap that asks for it. */
    locateAnew: () => load(findVisitorAnew),
  }
}
