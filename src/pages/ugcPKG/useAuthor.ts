import { shallowRef } from 'vue'
import { tellFailure } from '@/utils/tellFailure'
import { fetchAuthor, fetchAuthorStatistics } from './api'
import type { AuthorProfile, AuthorStatistics } from './api'

/** Who an author is, and how many follow them and like what they publish. */
export type Author = Partial<AuthorProfile & AuthorStatistics>

/** Numbers that an answer lacks are 0; until it is there they aren't known. */
const none = { subscribeNumber: 0, fansNumber: 0, likedNum: 0, collectedNum: 0 }

/** What is shown of an author stays when loading it anew fails. Without `numbers` only who they are is asked for. */
export function useAuthor(id: () => string | undefined, { numbers = true } = {}) {
  const author = shallowRef<Author>({})
  const error = shallowRef<unknown>()
  let changes = 0

  const merge = (news: Author | null | undefined) => (author.value = { ...author.value, ...news })
  /** What the visitor has changed here. A profile that was asked for before doesn't know of it. */
  function change(news: Author) {
    changes++
    merge(news)
  }

  async function load(): Promise<void> {
    const of = id()
    if (!of) return
    const before = changes
    error.value = undefined
    const profile = fetchAuthor(of).then((news) => before === changes && merge(news))
    const statistics = numbers && fetchAuthorStatistics(of).then((news) => merge({ ...none, ...news }))
    try {
      await Promise.all([profile, statistics])
    } catch (cause) {
      error.value = cause
      tellFailure(cause, '接口异常')
    }
  }

  return { author, error, load, change }
}
