import { computed, watch } from 'vue'
import { useEvent } from '@/kit/events'
import { useStore } from '@/store'
import { listOf } from '@/utils/requests/oddAnswers'
import { usePagedList } from '@/utils/requests/usePagedList'
import { useRequest } from '@/utils/requests/useRequest'
import { fetchAuthor, fetchNotes, fetchVideoNote, SHORT_VIDEO } from '../api'
import type { ContentNote } from '../api'
import { withLike } from '../marks'

export interface VideoNotesQuery {
  /** The video to begin with. */
  id?: string
  /**
   * "shortVideo": all others follow the video with this `id`. Otherwise it plays alone. Without an `id`: "myShortVideo"
   * plays the videos of `publisherId`, anything else all videos.
   */
  pageType?: string
  publisherId?: string
}

/** A single record has few details of its author, so load those too. */
async function fetchOpened(id: string): Promise<ContentNote> {
  const note = await fetchVideoNote(id)
  const author = await fetchAuthor(note.userId ?? '')
  return {
    ...note,
    publishUserId: author?.id ?? note.userId,
    publishUserNick: author?.nick,
    publishUserNvatar: author?.avatar,
    officialAccount: author?.officialAccount,
    subscribe: author?.subscribe,
  }
}

/** The videos in the player: the opened one, and those that follow it. */
export function useVideoNotes({ id, pageType, publisherId }: VideoNotesQuery) {
  const opened = useRequest(fetchOpened)
  const query = { dataType: SHORT_VIDEO, userId: pageType === 'myShortVideo' ? publisherId : undefined } as const
  const feed = usePagedList<ContentNote>((page) => fetchNotes(query, page), { ownScroller: true })
  const hasFeed = !id || pageType === 'shortVideo'

  const notes = computed(() => {
    const first = opened.data.value
    return first ? [first, ...feed.list.value.filter((note) => `${note.id}` !== `${first.id}`)] : feed.list.value
  })
  const loading = computed(() => opened.loading.value || feed.loading.value)
  const error = computed(() => opened.error.value ?? feed.error.value)

  const load = () => (id ? opened.load(id) : feed.reload())
  // Load the others only once the opened video is there.
  watch(opened.data, () => hasFeed && feed.reload(), { once: true })
  const loadMore = () => void (hasFeed && feed.loadMore())

  /** Applies `turn` to the opened video and to the feed. */
  function change(turn: (notes: readonly ContentNote[]) => ContentNote[]): void {
    if (opened.data.value) [opened.data.value] = turn([opened.data.value])
    feed.list.value = turn(feed.list.value)
  }

  // After a sign-in, show what the visitor has liked. The videos keep their order, whatever has been published since.
  const store = useStore()
  watch(
    () => store.token,
    async () => {
      // Reload the opened video on its own: the feed may have it on a page that isn't loaded yet.
      if (id) void opened.load(id)
      if (!hasFeed) return
      const response = await fetchNotes(query, { pageNo: 1, pageSize: feed.list.value.length || 10 }).catch(() => null)
      const fresh = new Map(listOf(response).map((note) => [`${note.id}`, note]))
      change((all) => all.map((note) => fresh.get(`${note.id}`) ?? note))
    },
  )

  useEvent('updateShortVideoLike', (like) => change((all) => withLike(all, like)))
  useEvent('updateShortVideoCollection', ({ id: collected, ...marks }) =>
    change((all) => all.map((note) => (`${note.id}` === `${collected}` ? { ...note, ...marks } : note))),
  )
  useEvent('updateShortVideoSubscribe', ({ userId, subscribe }) =>
    change((all) => all.map((note) => (`${note.publishUserId}` === `${userId}` ? { ...note, subscribe } : note))),
  )

  return { notes, loading, error, load, loadMore }
}
