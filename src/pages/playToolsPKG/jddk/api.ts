import type { Point } from '@/kit/location'
import { settings } from '@/settings'
import { isAmount } from '@/utils/filters'
import { $http } from '@/utils/requests/http'
import { addOnce, matches } from '@/utils/requests/lostAnswers'
import { listOf, recordOf } from '@/utils/requests/oddAnswers'
import { Refusal } from '@/utils/requests/tellFailure'
import type { PageQuery } from '@/utils/requests/usePagedList'

/** Check-in at scenic spots: visitors who are there publish photos with a text. The operator reviews each post. */

/** A place to check in at. */
export interface CheckInPoint {
  positionId: string
  positionName: string
  /** Missing if the point has no place on the map yet. */
  latitude?: number | null
  longitude?: number | null
  address?: string
  coverImage?: string
  /** The number of its posts. */
  checkingNumber?: number
  /** In metres, from the position that was sent with the request. Missing if there was none. */
  distance?: number
  /** In metres: visitors who are at most this far away may check in. */
  checkInRange: number
  /** Pictures, labels and HTML. Only `fetchPoint` returns these three. */
  atlas?: string[]
  tags?: string[]
  description?: string
}

export interface CheckInPost {
  recordId: string
  positionName: string
  content: string
  images: string[]
  /** 0: awaiting its review, 1: approved, 2: rejected. */
  audited: 0 | 1 | 2
  auditTime?: string
  auditRemark?: string
  createTime: string
  checkInTime: string
  avatar: string
  wechatName: string
  likeNum?: number
  /** 1 if the signed-in visitor likes the post. */
  isLike?: 0 | 1
}

export interface NewCheckIn extends Partial<Point> {
  source: 1
  positionId: string
  content: string
  images: string[]
  address?: string
}

const path = (name: string) => `${settings.TQV_API}/checkin/${name}`
function fail(message: string): never {
  throw new Refusal(message)
}

/* ---------- points ---------- */

/** A point whose distance isn't known counts as out of range. */
export const isInRange = ({ distance, checkInRange }: CheckInPoint): boolean =>
  isAmount(distance) && Number(distance) <= Number(checkInRange)

const from = (visitor: Point | undefined) => ({
  latitude: visitor?.latitude ?? '',
  longitude: visitor?.longitude ?? '',
})

/** Loads the points of a scenic area, or of all areas if it has none. */
export async function fetchPoints(scenicId: string, visitor?: Point): Promise<CheckInPoint[]> {
  const query = { status: 1, ...from(visitor), scenicId }
  return listOf(await $http.ask<CheckInPoint[]>(path('position/queryRecommendPosition'), query))
}

export async function fetchPoint(positionId: string, visitor?: Point): Promise<CheckInPoint> {
  const response = await $http.load<CheckInPoint>(path('position/queryForDetail'), { positionId, ...from(visitor) })
  return recordOf(response) ?? fail('没有找到该打卡点')
}

/* ---------- posts ---------- */

/** The back end may also send these numbers as strings. */
const readPost = (post: CheckInPost): CheckInPost => ({
  ...post,
  audited: (Number(post.audited) || 0) as CheckInPost['audited'],
  isLike: Number(post.isLike) ? 1 : 0,
  likeNum: Number(post.likeNum) || 0,
})

/** Loads a page of posts. Ignores the response's total: a page that isn't full is the last one. */
async function fetchPage(name: string, query: object, { pageNo, pageSize }: Pick<PageQuery, 'pageNo' | 'pageSize'>) {
  const response = await $http.ask<{ records?: CheckInPost[] }>(path(name), { ...query, pageNo, pageSize })
  const records = listOf(response).map(readPost)
  const isFull = (response?.records?.length ?? 0) >= pageSize
  return { records, total: (pageNo - 1) * pageSize + records.length + (isFull ? 1 : 0) }
}

/** The number of posts on a page. */
export const PAGE_SIZE = 15

export const fetchPostsAt = (positionId: string, page: PageQuery) =>
  fetchPage('record/positionRecord/queryForPage', { positionId }, page)

/** Loads the posts of the visitor with this id, or the signed-in visitor's own if there is none. */
export const fetchPostsOf = (userId: string | undefined, page: Pick<PageQuery, 'pageNo' | 'pageSize'>) =>
  fetchPage('record/userRecord/queryForList', { userId }, page)

export async function fetchPost(recordId: string): Promise<CheckInPost> {
  const response = await $http.load<CheckInPost>(path('record/queryForDetail'), { recordId })
  return readPost(recordOf(response) ?? fail('没有找到该打卡记录'))
}

/** Loads how many places and photos the visitor's posts have. */
export const fetchTotals = (): Promise<{ place: number; photos: number }> =>
  $http.load(path('record/userRecord/nums'), {})

/** Whether the visitor has published these photos. Each upload has its own URL, so the URLs identify the post. */
export async function isPublished({ images }: Pick<NewCheckIn, 'images'>): Promise<boolean> {
  if (!images.length) return false
  const { records } = await fetchPostsOf(undefined, { pageNo: 1, pageSize: PAGE_SIZE })
  return records.some((post) => matches(post, { images }))
}

/** Publishes the post, unless an earlier attempt has done so and only its response was lost. */
export async function publish(post: NewCheckIn): Promise<void> {
  const create = () => $http.ask(path('record/create'), post).then(() => true)
  await addOnce(`checkIn/${post.images}`, create, async () => (await isPublished(post)) || undefined)
}

/* ---------- likes ---------- */

declare module '@/kit/events' {
  interface AppEvents {
    /** The visitor has liked a post, or taken that back (0). Pages that show the post update it. */
    likedSuccess: [recordId: string, like: 0 | 1]
  }
}

export const sendLike = (recordId: string, like: 0 | 1): Promise<unknown> =>
  $http.ask(path('record/like'), { recordId, like })

/** The post after the visitor has liked it, or taken that back. */
export function withLike<Post extends CheckInPost>(post: Post, like: 0 | 1): Post {
  if (Number(post.isLike ?? 0) === like) return post
  return { ...post, isLike: like, likeNum: Math.max(0, (Number(post.likeNum) || 0) + (like ? 1 : -1)) }
}
