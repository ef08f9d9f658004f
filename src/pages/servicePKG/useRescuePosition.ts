import { computed, ref, shallowRef } from 'vue'
import { isRough, pointOf } from '@/kit/location'
import { destinationMoment, serverNow } from '@/utils/dates'
import { useRequest } from '@/utils/requests/useRequest'
import { findVisitor, findVisitorAnew } from '@/utils/visitor/findVisitor'
import type { VisitorPosition } from '@/utils/visitor/findVisitor'

const MINUTE = 60_000

/** A position with the time at which the phone reported it, in ms. */
export type FoundPosition = VisitorPosition & { foundAt: number }

/**
 * The visitor's position, for the people who will come to help. The phone is always asked for a new one: on a motorway,
 * a visitor is far away after a minute. If the phone finds none, the last position found here stays, with its time. A
 * position without a time is ignored.
 */
export function useRescuePosition(handed?: Partial<FoundPosition> | null) {
  const found = shallowRef(pointOf(handed) && handed?.foundAt ? (handed as FoundPosition) : undefined)
  const isCurrent = ref(false)

  const { loading: locating, load } = useRequest(
    async (find: typeof findVisitor) => {
      const position = await find({ now: true })
      const age = position?.age ?? 0
      isCurrent.value = Boolean(position) && age < MINUTE
      const foundAt = serverNow() - age
      // The phone may only have a position that is older than the one found here.
      if (position && foundAt >= (found.value?.foundAt ?? 0)) found.value = { ...position, foundAt }
    },
    { autoRetry: true },
  )

  return {
    found,
    point: computed(() => pointOf(found.value)),
    isRough: computed(() => isRough(found.value ?? {})),
    locating,
    /** When the visitor was at `point`, such as "14:05". `undefined` if they still are. */
    since: computed(() =>
      found.value && !isCurrent.value && !locating.value
        ? destinationMoment(found.value.foundAt).slice(11, 16)
        : undefined,
    ),
    locate: () => load(findVisitor),
    /** For a visitor who taps to be located. */
    locateAnew: () => load(findVisitorAnew),
  }
}
