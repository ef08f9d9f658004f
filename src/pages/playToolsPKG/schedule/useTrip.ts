import { ref, shallowRef, watch } from 'vue'
import { useEvent } from '@/kit/events'
import { showToast } from '@/kit/ui'
import { useRequest } from '@/utils/useRequest'
import { fetchComingDays, fetchPastDays, updateDays } from './api'
import type { TripDay } from './api'
import { joinNews, moveCard, removeCard } from './moves'

/** The visitor's days: the coming ones, which can be rearranged, and past ones, which come batch by batch. */
export function useTrip() {
  const coming = shallowRef<TripDay[]>([])
  const past = shallowRef<TripDay[]>([])
  /** Something was moved or removed, and isn't stored yet. */
  const changed = ref(false)
  let batches = 0
  let stored: TripDay[] = []

  const { data, error, loading, load } = useRequest(fetchComingDays)
  watch(
    data,
    (days = []) => {
      coming.value = changed.value ? joinNews(coming.value, stored, days) : days
      stored = days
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
    changed.value = true
  }

  /** Stores what was changed. Rejects where that fails, and everything stays as the visitor has arranged it. */
  async function save(): Promise<void> {
    if (!changed.value) return
    // What has come to these days elsewhere must be among them.
    if (error.value) await load()
    if (error.value) throw error.value
    await updateDays(coming.value)
    stored = coming.value
    changed.value = false
    await load()
  }

  return {
    ...{ coming, past, changed, loading, error, save, loadPast },
    /** The days have been there once. */
    loaded: data,
    load,
    move: (day: number, index: number, step: -1 | 1) => change(moveCard(coming.value, day, index, step)),
    remove: (day: number, index: number) => change(removeCard(coming.value, day, index)),
  }
}
