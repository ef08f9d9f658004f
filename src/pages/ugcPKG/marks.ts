import { emit } from '@/kit/events'
import { showDialog, showToast } from '@/kit/ui'
import { collect, like } from '@/utils/visitor/collections'
import { isMarked, toggleMark } from '@/utils/visitor/toggleMark'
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

const keyOf = (kind: keyof typeof kinds, { dataType, id }: ContentNote) => `${kind}-${dataType}-${id}`

/** Whether a heart or star is filled. */
export const isNoteMarked = (kind: keyof typeof kinds, note: ContentNote): boolean =>
  isMarked(keyOf(kind, note), note[kinds[kind].mark])

async function toggle(kind: keyof typeof kinds, note: ContentNote) {
  const { mark, count, send, failed } = kinds[kind]
  const sendMark = (status: 0 | 1) => send(note.dataType, note.id, status)
  const status = await toggleMark(keyOf(kind, note), note[mark], sendMark, { failed })
  if (status === undefined) return
  return { status, total: Math.max(0, (Number(note[count]) || 0) + (status ? 1 : -1)) }
}

/**
 * Likes the note, or takes the like back, and emits the events in `events`. Resolves with what has changed, or with
 * `undefined` if nothing has.
 */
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

interface Author {
  id?: string
  subscribe?: 0 | 1 | null
}

/** Whether the visitor follows the author. */
export const isFollowed = ({ id, subscribe }: Author): boolean => isMarked(`follow-${id}`, subscribe)

/** Follows the author, or stops following them, after a confirmation. A `question` of `null` skips that. */
export async function toggleFollow(
  { id, subscribe: before }: Author & { id: string },
  question: string | null = `您确认${Number(before) ? '取消关注' : '关注'}吗？`,
): Promise<void> {
  const confirm = question ? () => showDialog({ title: '温馨提示', content: question }) : undefined
  const send = async (subscribe: 0 | 1) => {
    await sendFollow(id, subscribe)
    emit('updateShortVideoSubscribe', { userId: id, subscribe })
    showToast(subscribe ? '关注成功' : '取消成功')
  }
  await toggleMark(`follow-${id}`, before, send, { confirm })
}
