import { computed, ref, shallowRef } from 'vue'
import { open } from '@/kit/nav'
import { onEnter } from '@/kit/page'
import { useRequest } from '@/utils/requests/useRequest'
import { readTourDraft, writeTourDraft } from './drafts'
import type { TourDraft } from './drafts'
import type { RouteDay } from './records'

/**
 * The days of a tour, as loaded or as changed by the visitor. `draft` identifies the tour, as there may be several
 * unfinished ones.
 */
export function useTourDays(draft: string, fetchDays: () => Promise<RouteDay[]>) {
  const findEdited = () => {
    const found = readTourDraft(draft)
    return found?.edited ? found : undefined
  }
  const edited = shallowRef(findEdited())
  /** Whether the changes of an unfinished tour were restored. */
  const restored = ref(Boolean(edited.value))
  const { data, error, loading, load } = useRequest(fetchDays, { acceptEarlier: true })
  if (!edited.value) void load()
  // Read the changes made in the editor, however the visitor has left it.
  onEnter(() => (edited.value = findEdited() ?? edited.value))

  const days = computed<readonly RouteDay[]>(() => edited.value?.days ?? data.value ?? [])

  const change = (changes: Partial<TourDraft>) =>
    writeTourDraft(draft, { days: [...days.value], ...edited.value, ...changes })

  return {
    days,
    error,
    loading,
    restored,
    /** The name that the visitor has given the tour. */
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
    /** Discards the changes. */
    startOver() {
      writeTourDraft(draft)
      edited.value = undefined
      restored.value = false
      void load()
    },
    /** Deletes the draft of a saved tour, unless the visitor has left, come back and changed the tour again since. */
    forget() {
      if (JSON.stringify(findEdited()) === JSON.stringify(edited.value)) writeTourDraft(draft)
    },
  }
}
