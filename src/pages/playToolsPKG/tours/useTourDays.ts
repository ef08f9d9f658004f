import { computed, ref, shallowRef } from 'vue'
import { open } from '@/kit/nav'
import { onEnter } from '@/kit/page'
import { useRequest } from '@/utils/useRequest'
import { readTourDraft, writeTourDraft } from './drafts'
import type { TourDraft } from './drafts'
import type { RouteDay } from './records'

/**
 * The days of a tour: as they were loaded, or as the visitor has changed them. `draft` names the tour, as two of them may
 * be under way.
 */
export function useTourDays(draft: string, fetchDays: () => Promise<RouteDay[]>) {
  const findEdited = () => {
    const found = readTourDraft(draft)
    return found?.edited ? found : undefined
  }
  const edited = shallowRef(findEdited())
  /** The visitor has come back to an unfinished tour. */
  const restored = ref(Boolean(edited.value))
  const { data, error, loading, load } = useRequest(fetchDays)
  if (!edited.value) void load()
  // Whichever way they have left the editor.
  onEnter(() => (edited.value = findEdited() ?? edited.value))

  const days = computed<readonly RouteDay[]>(() => edited.value?.days ?? data.value ?? [])

  const change = (changes: Partial<TourDraft>) =>
    writeTourDraft(draft, { days: [...days.value], ...edited.value, ...changes })

  return {
    days,
    error,
    loading,
    restored,
    /** The name that the visitor has given it. */
    name: computed(() => edited.value?.name),
    load,
    /** Opens the editor on one of the days. */
    edit(dayIndex: number) {
      change({})
      void open('/pages/playToolsPKG/schedule/dzySelect', { days: days.value.length, draft, day: dayIndex })
    },
    setName(name: string) {
      change({ name, edited: true })
      edited.value = findEdited()
    },
    /** Drops what was changed. */
    startOver() {
      writeTourDraft(draft)
      edited.value = undefined
      restored.value = false
      void load()
    },
    /** The tour is saved. Who has left meanwhile, and come back, may have changed it anew. */
    forget() {
      if (JSON.stringify(findEdited()) === JSON.stringify(edited.value)) writeTourDraft(draft)
    },
  }
}
