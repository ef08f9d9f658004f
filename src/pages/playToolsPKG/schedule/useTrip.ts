import { computed, reactive, shallowRef, watch } from 'vue'
import { useEvent } from '@/kit/events'
import { useIsOpen } from '@/kit/page'
import { showToast } from '@/kit/ui'
import { destinationDate } from '@/utils/dates'
import { useDraft } from '@/utils/useDraft'
import { useRequest } from '@/utils/useRequest'
import { bareDays, changeDays, fetchComingDays, fetchPastDays, updateDays } from './api'
import type { TripDay } from './api'
import { fillIn, isSameTrip, joinNews, moveCard, removeCard, withoutPast } from './moves'
import type { MovedDays } from './moves'

/** The visitor's days: the coming ones, which can be rearranged, and past ones, which come batch by batch. */
export function useTrip() {
  const coming = shallowRef<TripDay[]>([])
  const past = shallowRef<TripDay[]>([])
  /** What was moved or removed, and isn't stored yet. */
  const form = reactive<{ moved: MovedDays | null }>({ moved: null })
  const { restored, startOver, forget } = useDraft('movedDays', form)
  const isOpen = useIsOpen()
  const changed = computed(() => Boolean(form.moved))
  let batches = 0
  let stored: TripDay[] = []

  const { data, error, loading, load } = useRequest(fetchComingDays)
  watch(
    data,
    (days = []) => {
      stored = days
      const moved = form.moved && withoutPast(form.moved, destinationDate())
      const joined = moved ? joinNews(moved.edited, moved.before, days) : days
      if (isSameTrip(joined, days)) dropChanges()
      else change(fillIn(joined, days))
      past.value = []
      batches = 0
    },
    { flush: 'sync' },
  )
  useEvent('refreshSchedule', () => void load())

  async function loadPast(): Promise<void> {
    const shown = past.value
    const days = await fetchPastDays(batches + 1)
    // The list has begun anew meanwhile.
    if (past.value !== shown) return
    batches++
    past.value = [...days, ...shown]
    if (!days.length) showToast('没有找到更早的行程')
  }

  function change(days: TripDay[]): void {
    coming.value = days
    form.moved = { edited: bareDays(days), before: bareDays(stored) }
  }

  function dropChanges(): void {
    startOver()
    coming.value = stored
  }

  /** Stores what was changed. Rejects where that fails, and everything stays as the visitor has arranged it. */
  const save = async () => void (changed.value && (await changeDays(store)))

  async function store(): Promise<void> {
    // What has come to these days elsewhere must be among them, and nothing that has gone there.
    if (!(await load())) throw error.value
    // An earlier try has stored them, and only its answer was lost.
    if (!form.moved) return
    await updateDays(coming.value)
    stored = coming.value
    dropChanges()
    // The draft follows the form only while the page is open.
    if (!isOpen()) return forget()
    await load()
  }

  return {
    coming,
    past,
    changed,
    loading,
    error,
    save,
    loadPast,
    /** Changes from before have come back. */
    restored,
    dropChanges,
    forget,
    /** The days have been there once. */
    loaded: data,
    load,
    move: (day: number, index: number, step: -1 | 1) => change(moveCard(coming.value, day, index, step)),
    remove: (day: number, index: number) => change(removeCard(coming.value, day, index)),
  }
}
