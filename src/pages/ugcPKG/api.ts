import { $http } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'
import type { PageQuery } from '@/utils/requests/usePagedList'

/** Travel notes: what visitors publish, and who follows whom. */

/** The kinds of notes. Likes and collections use the same numbers. */
export const STRATEGY = 14
export const SHORT_VIDEO = 15

/** The review of a note by the operator: its `auditStatus`. */
export const auditStates = { PENDING: 0, APPROVED: 1, REJECTED: 2 } as const

/** A note, in lists and as a single record. A missing number or flag counts as 0. */
export interface ContentNote {
  id: string
  /** 14 pictures with a text, 15 a short video. */
  dataType: typeof STRATEGY | typeof SHORT_VIDEO
  name?: string | null
  /** HTML with pictures, plain text with a video. */
  content?: string | null
  /** Shown on cards, and when a note with pictures is shared. */
  coverImg?: string | null
  /** Only in notes with pictures. */
  imgList?: string[] | null
  /** The cover of a video: as lists have it, and as it is published. */
  indexImg?: string | null
  imgUrl?: string | null
  videoUrl?: string | null
  scenicId?: string | null
  scenicName?: string | null
  labelId?: string | null
  labelName?: string | null
  auditStatus?: (typeof auditStates)[keyof typeof auditStates]
  /** Why the note was rejected. */
  reason?: string | null
  /** 1: shown to everyone, once it is approved. */
  status?: 0 | 1
  liked?: 0 | 1 | null
  thumbsUpNum?: number | null
  collected?: 0 | 1 | null
  collectionNum?: number | null
  /** The author, in lists. "Nvatar" is the back end's spelling. */
  publishUserId?: string
  publishUserNick?: string | null
  publishUserNvatar?: string | null
  /** 1: the author is an official account. */
  officialAccount?: 0 | 1 | null
  /** 1: the visitor follows the author. */
  subscribe?: 0 | 1 | null
  /** The author, in single records. */
  userId?: string
}

export interface AuthorProfile {
  id: string
  nick?: string | null
  avatar?: string | null
  officialAccount?: 0 | 1 | null
  /** 1: the visitor follows this author. */
  subscribe?: 0 | 1 | null
  /** 0 male, 1 female. */
  sex?: 0 | 1 | null
  /** 1: others may see the sex. */
  displaySexLabel?: 0 | 1 | null
  profile?: string | null
}

export interface AuthorStatistics {
  /** How many people the author follows. */
  subscribeNumber?: number | null
  fansNumber?: number | null
  /** Likes and collections received. */
  likedNum?: number | null
  collectedNum?: number | null
}

/** A person whom the visitor follows, or who follows the visitor. */
export interface FollowEntry {
  appUserId: string
  avatar?: string | null
  nick?: string | null
  subscribeTime?: string | null
  /** 1: the visitor follows this person. */
  subscribed?: 0 | 1 | null
}

/** Formats a count in units of ten thousand, with one decimal, rounded down: 9999, "1万", "1.2万". */
export function countFormat(count: number | string | null | undefined): string {
  const value = Number(count) || 0
  return value >= 10_000 ? `${Math.floor(value / 1000) / 10}万` : `${value}`
}

/** Whether a note is approved and shown to everyone. Then it can be liked, collected and shared. */
export const isPublic = (note: ContentNote): boolean =>
  Number(note.auditStatus) === auditStates.APPROVED && Number(note.status) === 1

/* ---------- notes ---------- */

const notes = (name: string) => `/ugc/ugcVideoAndStrategy/${name}`
const users = (name: string) => `/ugc/user-subscribe/${name}`
type PageOf = Pick<PageQuery, 'pageNo' | 'pageSize'>

interface FeedQuery {
  dataType: ContentNote['dataType']
  /** Text that the name contains. */
  name?: string
  areaCode?: string
  /** The notes of one author only. */
  userId?: string
}

/** Published notes. */
export const fetchNotes = (query: FeedQuery, { pageNo, pageSize }: PageOf) =>
  $http.ask<Page<ContentNote>>(notes('ugcIndexPage'), { ...query, pageNo, pageSize })

const lists = {
  /** The notes that an author has published. */
  author: 'userUgcPage',
  /** The visitor's own notes, in every state of their review, and the notes that the visitor has collected or liked. */
  own: 'myUgcPage',
  collected: 'myCollection',
  liked: 'myLiked',
}
export type NoteList = keyof typeof lists

export const fetchNotesOf = (list: NoteList, userId: string, { pageNo, pageSize }: PageOf) =>
  $http.ask<Page<ContentNote>>(notes(lists[list]), { pageNo, pageSize, userId })

export const fetchStrategyNote = (id: string) => $http.load<ContentNote>(notes('strategyDetail'), { id })
export const fetchVideoNote = (id: string) => $http.load<ContentNote>(notes('videoDetail'), { id })

/* ---------- authors ---------- */

export const fetchAuthor = (id: string) => $http.ask<AuthorProfile>(users('queryUgcUser'), { id })
export const fetchAuthorStatistics = (id: string) =>
  $http.ask<AuthorStatistics>(users('queryUgcUserStatistics'), { id })

/** Everyone whom the visitor follows, or all fans, filtered by nickname. */
export const fetchFollows = (kind: 'follows' | 'fans', nickName: string) =>
  $http.ask<Page<FollowEntry>>(users(kind === 'fans' ? 'queryForFansPage' : 'queryForSubscribePage'), {
    nickName,
    pageSize: 999,
  })

/** Follows a person (1), or stops following them (0). */
export const sendFollow = (subscribedUserId: string, subscribed: 0 | 1) =>
  $http.ask(users('updateSubscribeStatus'), { subscribed, subscribedUserId })
