import { computed, reactive, shallowRef, watch } from 'vue'
import { useEvent } from '@/kit/events'
import { useIsOpen } from '@/kit/page'
import { showToast } from '@/kit/ui'
import { destinationDate, onNewDay } from '@/utils/dates'
import { useDraft } from '@/utils/forms/useDraft'
import { useRequest } from '@/utils/requests/useRequest'
import { bareDays, changeDays, fetchComingDays, fetchPastDays, updateDays } from './api'
import type { TripCard, TripDay } from './api'
import { fillIn, isSameTrip, joinNews, moveCard, removeCard, withoutPast } from './moves'
import type { MovedDays } from './moves'

/** The visitor's days: the coming ones, which can be rearranged, and past ones, which are loaded batch by batch. */
export function useTrip() {
  const coming = shallowRef<TripDay[]>([])
  const past = shallowRef<TripDay[]>([])
  /** Changes that aren't stored yet. */
  const form = reactive<{ moved: MovedDays | null }>({ moved: null })
  const { restored, startOver, forget } = useDraft('movedDays', form)
  const isOpen = useIsOpen()
  const changed = computed(() => Boolean(form.moved))
  let batches = 0
  let stored: TripDay[] = []

  const { data, error, loading, load } = useRequest(fetchComingDays)
  watch(
    data,
    (days = [], before) => {
      // Leave the page as it is if nothing has changed: its pictures would flicker, and past days would disappear.
      if (before && JSON.stringify(days) === JSON.stringify(stored)) return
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
  // Yesterday has become a past day.
  onNewDay(() => data.value && load())

  async function loadPast(): Promise<void> {
    const shown = past.value
    const days = await fetchPastDays(batches + 1)
    // The days were reloaded in the meantime.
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

  /**
   * Stores the changes. Rejects if that fails, or if the page closes before they are sent: everything then stays as the
   * visitor has arranged it.
   */
  const save = async () => void (changed.value && (await changeDays(store)))

  async function store(): Promise<void> {
    // `coming` is only updated while the page is open: places added since would be lost. The draft keeps the changes.
    if (!isOpen()) return Promise.reject()
    // Reload first: places added elsewhere must be sent along, and those removed elsewhere must not.
    if (!(await load())) throw error.value
    // An earlier attempt has stored the changes, and only its response was lost.
    if (!form.moved) return
    await updateDays(coming.value)
    stored = coming.value
    dropChanges()
    // The draft is only updated while the page is open, so delete it here.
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
    /** Whether unsaved changes were restored. */
    restored,
    dropChanges,
    forget,
    /** `undefined` until the coming days have loaded for the first time. */
    loaded: data,
    load,
    move: (day: number, index: number, step: -1 | 1) => change(moveCard(coming.value, day, index, step)),
    remove: (date: string, card: TripCard) => change(removeCard(coming.value, date, card)),
  }
}
