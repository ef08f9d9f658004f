import { shallowReactive } from 'vue'
import { emit } from '@/kit/events'
import { showDialog, showToast } from '@/kit/ui'
import { useStore } from '@/store'
import { $goLogin } from '@/utils/globalMethods/account'
import { $http } from '@/utils/http'
import { tellFailure } from '@/utils/tellFailure'
import { sendFollow } from './api'
import type { ContentNote } from './api'

/** What visitors do with the notes and authors that they like, and how other pages learn of it. */

/** A note's like as it is now. */
export type NoteLike = Required<Pick<ContentNote, 'id'>> & { liked: 0 | 1; thumbsUpNum: number }

declare module '@/kit/events' {
  interface AppEvents {
    /** For the notes home; for the visitor's own notes; for an author's home; for the player. */
    thumbsUp: [like: NoteLike]
    myThumbsUp: [like: NoteLike]
    myPageThumbsUp: [like: NoteLike]
    updateShortVideoLike: [like: NoteLike]
    /** The visitor follows the author, or no longer (0). */
    updateShortVideoSubscribe: [follow: { userId: string; subscribe: 0 | 1 }]
    /** One of the visitor's own notes was saved. */
    myResetData: []
  }
}

export type LikeEvent = 'thumbsUp' | 'myThumbsUp' | 'myPageThumbsUp' | 'updateShortVideoLike'

/** The notes with the like taken over by the one that it belongs to. The back end sends ids as numbers too. */
export const withLike = <Note extends ContentNote>(notes: readonly Note[], like: NoteLike): Note[] =>
  notes.map((note) => (`${note.id}` === `${like.id}` ? { ...note, ...like, id: note.id } : note))

const kinds = {
  like: { mark: 'liked', count: 'thumbsUpNum', failed: '点赞失败' },
  collect: { mark: 'collected', count: 'collectionNum', failed: '收藏失败' },
} as const

/** What is on its way to the back end, as "like-15-8901". */
const underWay = shallowReactive(new Set<string>())
const keyOf = (kind: keyof typeof kinds, { dataType, id }: ContentNote) => `${kind}-${dataType}-${id}`

/** Whether a heart or star is filled: at once after a tap, and for good when the back end has taken it. */
export const isMarked = (kind: keyof typeof kinds, note: ContentNote): boolean =>
  Boolean(Number(note[kinds[kind].mark])) !== underWay.has(keyOf(kind, note))

/** Sends the opposite of what the note has now. Nothing comes back where it wasn't taken, or a tap came too early. */
async function toggle(kind: keyof typeof kinds, note: ContentNote) {
  if (!useStore().token) return void $goLogin()
  const key = keyOf(kind, note)
  if (underWay.has(key)) return
  underWay.add(key)
  const { mark, count, failed } = kinds[kind]
  const status = Number(note[mark]) ? 0 : 1
  try {
    await $http.ask(`/collection/${kind}`, { type: note.dataType, sourceId: note.id, status })
    return { status, total: Math.max(0, (Number(note[count]) || 0) + (status ? 1 : -1)) } as const
  } catch (error) {
    tellFailure(error, failed)
  } finally {
    underWay.delete(key)
  }
}

/** Likes the note, or takes the like back, and tells the pages that show it too. Resolves with what has changed. */
export async function toggleLike(note: ContentNote, ...tell: LikeEvent[]): Promise<NoteLike | undefined> {
  const done = await toggle('like', note)
  if (!done) return
  const like = { id: note.id, liked: done.status, thumbsUpNum: done.total }
  for (const event of tell) emit(event, like)
  return like
}

/** The same for the visitor's collection, of which no other page needs to know. */
export async function toggleCollection(note: ContentNote) {
  const done = await toggle('collect', note)
  return done && { collected: done.status, collectionNum: done.total }
}

/**
 * Follows the author, or no longer, once the visitor has confirmed it; null asks nothing. Resolves with the new state
 * where it has changed.
 */
export async function toggleFollow(
  author: { id: string; subscribe?: 0 | 1 | null },
  question: string | null = `您确认${Number(author.subscribe) ? '取消关注' : '关注'}吗？`,
): Promise<0 | 1 | undefined> {
  if (!useStore().token) return void $goLogin()
  const key = `follow-${author.id}`
  if (underWay.has(key)) return
  underWay.add(key)
  const subscribe = Number(author.subscribe) ? 0 : 1
  try {
    if (question && !(await showDialog({ title: '温馨提示', content: question }))) return
    await sendFollow(author.id, subscribe)
    showToast(subscribe ? '关注成功' : '取消成功')
    return subscribe
  } catch (error) {
    tellFailure(error)
  } finally {
    underWay.delete(key)
  }
}
