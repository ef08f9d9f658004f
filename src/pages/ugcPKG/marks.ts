import { shallowReactive } from 'vue'
import { emit } from '@/kit/events'
import { showDialog, showToast } from '@/kit/ui'
import { useStore } from '@/store'
import { $goLogin } from '@/utils/globalMethods/account'
import { tellFailure } from '@/utils/requests/tellFailure'
import { collect, like } from '@/utils/visitor/collections'
import { sendFollow } from './api'
import type { ContentNote } from './api'

/** Likes, collections and follows, and the events that report them to other pages. */

/** The current state of a note's like. */
export type NoteLike = Required<Pick<ContentNote, 'id'>> & { liked: 0 | 1; thumbsUpNum: number }

/** Whether the visitor has collected a note, and how many visitors have. */
export type NoteCollection = Required<Pick<ContentNote, 'id'>> & { collected: 0 | 1; collectionNum: number }

declare module '@/kit/events' {
  interface AppEvents {
    /** A like, for the notes home, the visitor's own notes, an author's home and the player, in this order. */
    thumbsUp: [like: NoteLike]
    myThumbsUp: [like: NoteLike]
    myPageThumbsUp: [like: NoteLike]
    updateShortVideoLike: [like: NoteLike]
    /** For the player: the visitor has collected a note, or removed it from their collection. */
    updateShortVideoCollection: [collection: NoteCollection]
    /** For all pages that show the author: the visitor has followed one (1), or stopped following them (0). */
    updateShortVideoSubscribe: [follow: { userId: string; subscribe: 0 | 1 }]
    /** The visitor has saved one of their own notes. */
    myResetData: []
  }
}

export type LikeEvent = 'thumbsUp' | 'myThumbsUp' | 'myPageThumbsUp' | 'updateShortVideoLike'

/** Updates the note that a like belongs to. The back end may send ids as numbers too. */
export const withLike = <Note extends ContentNote>(notes: readonly Note[], like: NoteLike): Note[] =>
  notes.map((note) => (`${note.id}` === `${like.id}` ? { ...note, ...like, id: note.id } : note))

const kinds = {
  like: { mark: 'liked', count: 'thumbsUpNum', send: like, failed: '点赞失败' },
  collect: { mark: 'collected', count: 'collectionNum', send: collect, failed: '收藏失败' },
} as const

/** The requests in flight, such as "like-15-8901". */
const pending = shallowReactive(new Set<string>())
const keyOf = (kind: keyof typeof kinds, { dataType, id }: ContentNote) => `${kind}-${dataType}-${id}`

/** Whether a heart or star is filled: at once after a tap, and permanently once the back end has accepted it. */
export const isMarked = (kind: keyof typeof kinds, note: ContentNote): boolean =>
  Boolean(Number(note[kinds[kind].mark])) !== pending.has(keyOf(kind, note))

/**
 * Sends the opposite of the note's state. Resolves with `undefined` if that fails, or if an earlier tap is still
 * pending.
 */
async function toggle(kind: keyof typeof kinds, note: ContentNote) {
  if (!useStore().token) return void $goLogin()
  const key = keyOf(kind, note)
  if (pending.has(key)) return
  pending.add(key)
  const { mark, count, send, failed } = kinds[kind]
  const status = Number(note[mark]) ? 0 : 1
  try {
    await send(note.dataType, note.id, status)
    return { status, total: Math.max(0, (Number(note[count]) || 0) + (status ? 1 : -1)) } as const
  } catch (error) {
    tellFailure(error, failed)
  } finally {
    pending.delete(key)
  }
}

/** Likes the note, or takes the like back, and emits the events in `events`. Resolves with what has changed. */
export async function toggleLike(note: ContentNote, ...events: LikeEvent[]): Promise<NoteLike | undefined> {
  const done = await toggle('like', note)
  if (!done) return
  const like = { id: note.id, liked: done.status, thumbsUpNum: done.total }
  for (const event of events) emit(event, like)
  return like
}

/** Like `toggleLike`, for the visitor's collection. Always updates the player. */
export async function toggleCollection(note: ContentNote): Promise<NoteCollection | undefined> {
  const done = await toggle('collect', note)
  if (!done) return
  const collection = { id: note.id, collected: done.status, collectionNum: done.total }
  emit('updateShortVideoCollection', collection)
  return collection
}

/** By the author's id: the state that the back end has been asked for, but hasn't accepted yet. */
const requestedFollows = shallowReactive(new Map<string, 0 | 1>())

/** Whether the visitor follows the author: changes at once after a tap, and permanently once the back end has accepted it. */
export const isFollowed = ({ id, subscribe }: { id?: string; subscribe?: 0 | 1 | null }): boolean =>
  Boolean(Number(requestedFollows.get(`${id}`) ?? subscribe))

/**
 * Follows the author, or stops following them, after a confirmation. A `question` of `null` skips that. Resolves with
 * the new state, or `undefined` if it hasn't changed.
 */
export async function toggleFollow(
  author: { id: string; subscribe?: 0 | 1 | null },
  question: string | null = `您确认${Number(author.subscribe) ? '取消关注' : '关注'}吗？`,
): Promise<0 | 1 | undefined> {
  if (!useStore().token) return void $goLogin()
  const key = `follow-${author.id}`
  if (pending.has(key)) return
  pending.add(key)
  const subscribe = Number(author.subscribe) ? 0 : 1
  try {
    if (question && !(await showDialog({ title: '温馨提示', content: question }))) return
    requestedFollows.set(`${author.id}`, subscribe)
    await sendFollow(author.id, subscribe)
    emit('updateShortVideoSubscribe', { userId: author.id, subscribe })
    showToast(subscribe ? '关注成功' : '取消成功')
    return subscribe
  } catch (error) {
    tellFailure(error)
  } finally {
    requestedFollows.delete(`${author.id}`)
    pending.delete(key)
  }
}
