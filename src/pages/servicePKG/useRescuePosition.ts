import { computed, shallowRef } from 'vue'
import { EXACT_M, isRough, pointOf } from '@/kit/location'
import type { Point } from '@/kit/location'
import { useStore } from '@/store'
import { destinationDate, destinationMoment, isRecent, serverNow } from '@/utils/dates'
import { useRequest } from '@/utils/requests/useRequest'
import { useNow } from '@/utils/useNow'
import { findVisitor, findVisitorAnew } from '@/utils/visitor/findVisitor'
import type { VisitorPosition } from '@/utils/visitor/findVisitor'

const MINUTE = 60_000
/** How long an exact position counts more than a rough one that may be the same place. */
const EXACT_MS = 5 * MINUTE
/** How long a position that another page has found may still help. */
const KNOWN_MS = 60 * MINUTE

/** A position with the time at which the phone was there, in ms by the phone's clock. */
export type FoundPosition = VisitorPosition & { foundAt: number }

const DEGREE_M = 111_000
const metresBetween = (a: Point, b: Point) =>
  DEGREE_M * Math.hypot(a.latitude - b.latitude, (a.longitude - b.longitude) * Math.cos((a.latitude * Math.PI) / 180))

/** Whether a position says more about where the visitor is than the last one. */
function isBetter(position: FoundPosition, last: FoundPosition | undefined): boolean {
  if (!last) return true
  // The phone may only have an old position.
  if (position.age && position.foundAt < last.foundAt) return false
  // The visitor may be reading out the exact address on the phone. Keep it, unless they have gone elsewhere since.
  const wasExact = !isRough(last) && position.foundAt - last.foundAt < EXACT_MS
  return !(wasExact && isRough(position)) || metresBetween(position, last) > position.accuracy!
}

/** The last position that any page has found. */
function findKnown(): FoundPosition | undefined {
  const { createTime = 0, age = 0, accuracy, ...record } = useStore().cLocation
  const point = pointOf(record)
  const foundAt = createTime - age
  return point && isRecent(foundAt, KNOWN_MS) ? { ...point, accuracy, age: Date.now() - foundAt, foundAt } : undefined
}

/**
 * The visitor's position, for the people who will come to help. The phone is always asked for a new one: on a motorway,
 * a visitor is far away after a minute. If the phone finds none, the last known position counts, with its time. A
 * position without a time is ignored.
 */
export function useRescuePosition(handed?: Partial<FoundPosition> | null) {
  const found = shallowRef(pointOf(handed) && handed?.foundAt ? (handed as FoundPosition) : undefined)

  const {
    /** `null` if the phone has found no position. */
    data: latest,
    loading: locating,
    load,
  } = useRequest(async (find: typeof findVisitor) => {
    // Read it first: the new position replaces it in the store.
    const known = findKnown()
    const position = await find({ now: true })
    const current = position && { ...position, foundAt: Date.now() - (position.age ?? 0) }
    for (const one of [known, current]) if (one && isBetter(one, found.value)) found.value = one
    return position ?? null
  })

  /** An iPhone that found only a rough position before returns one soon. Then the search for an exact one goes on. */
  async function locate(): Promise<void> {
    if ((await load(findVisitor)) && (latest.value?.accuracy ?? 0) > EXACT_M) await load(findVisitorAnew)
  }

  const now = useNow()
  /** When the visitor was at `point`, such as "14:05", or "12-24 14:05" on another day. `undefined` if they still are. */
  const since = computed(() => {
    // Check again every second.
    void now.value
    if (!found.value || (latest.value !== null && isRecent(found.value.foundAt, MINUTE))) return undefined
    const moment = destinationMoment(found.value.foundAt + serverNow() - Date.now())
    return moment.slice(moment.startsWith(destinationDate()) ? 11 : 5, 16)
  })

  return {
    found,
    point: computed(() => pointOf(found.value)),
    isRough: computed(() => isRough(found.value ?? {})),
    locating,
    since,
    locate,
    /** For a visitor who taps to be located. */
    locateAnew: () => load(findVisitorAnew),
  }
}
