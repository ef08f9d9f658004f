import { shallowRef } from 'vue'
import { useEvent } from '@/kit/events'
import { useStore } from '@/store'
import { tellFailure } from '@/utils/requests/tellFailure'
import { useRequest } from '@/utils/requests/useRequest'
import { fetchAuthor, fetchAuthorStatistics } from './api'
import type { AuthorProfile, AuthorStatistics } from './api'

/** An author's profile, with the numbers of their followers and likes. */
export type Author = Partial<AuthorProfile & AuthorStatistics>

/** Numbers that are missing in a response are 0. Until it arrives, they are unknown. */
const none = { subscribeNumber: 0, fansNumber: 0, likedNum: 0, collectedNum: 0 }

/**
 * Loads an author, and retries what the network has lost. If a reload fails, the earlier data stay. Without `numbers`,
 * only the profile is loaded.
 */
export function useAuthor(id: () => string | undefined, { numbers = true } = {}) {
  const author = shallowRef<Author>({})
  let changes = 0

  const merge = (news: Author | null | undefined) => (author.value = { ...author.value, ...news })
  /** Shows what the visitor has changed here. Ignores a profile that is still loading, as it may lack the change. */
  function change(news: Author) {
    changes++
    merge(news)
  }

  const {
    error,
    loading,
    load: request,
  } = useRequest(async () => {
    const of = id()
    if (!of) return
    const before = changes
    const profile = fetchAuthor(of).then((news) => before === changes && merge(news))
    const statistics = numbers && fetchAuthorStatistics(of).then((news) => merge({ ...none, ...news }))
    await Promise.all([profile, statistics])
  })
  const load = async () => void ((await request()) || tellFailure(error.value, '接口异常'))

  const store = useStore()
  useEvent('updateShortVideoSubscribe', ({ userId, subscribe }) => {
    if (`${userId}` !== `${id()}`) {
      // On the visitor's own profile, the number of people whom they follow has changed.
      if (numbers && `${store.userInfo.id}` === `${id()}`) void request()
      return
    }
    const { subscribe: before, fansNumber } = author.value
    const isNew = fansNumber !== undefined && Number(before ?? 0) !== subscribe
    change({ subscribe, ...(isNew && { fansNumber: Math.max(0, Number(fansNumber) + (subscribe ? 1 : -1)) }) })
    // The visitor may have followed the author on the page before, and the data may have been loaded before that.
    if (!author.value.id || loading.value) void load()
  })

  return { author, error, load, change }
}
