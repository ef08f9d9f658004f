import { reactive } from 'vue'
import { pointOf } from '@/kit/location'
import { useStore } from '@/store'
import { useRequest } from '@/utils/requests/useRequest'
import { onceLocated } from '@/utils/visitor/onceLocated'
import { fetchAuthor } from '../api'
import { fetchLabels, fetchNoteAreas } from './api'

/** The scenic areas and labels for both kinds of notes, and the author of the notes. */
export type Choices = ReturnType<typeof useChoices>

export function useChoices() {
  const store = useStore()
  const scenic = useRequest(() => fetchNoteAreas(pointOf(store.cLocation)), { acceptEarlier: true })
  const label = useRequest(fetchLabels)
  const author = useRequest(() => fetchAuthor(store.userInfo.id ?? ''))

  function load(): void {
    for (const request of [scenic, label, author]) void request.load()
    void onceLocated(scenic.load)
  }

  return reactive({ scenic, label, author, load })
}
