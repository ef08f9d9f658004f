import type { Point } from '@/kit/location'
import { settings } from '@/settings'
import { isAmount } from '@/utils/filters'
import { $http } from '@/utils/http'
import { addOnce, matches } from '@/utils/lostAnswers'
import { listOf, recordOf } from '@/utils/oddAnswers'
import { Refusal } from '@/utils/tellFailure'
import type { PageQuery } from '@/utils/usePagedList'

/** Visitors publish photos and a few words at a sight, while they stand there. The operator reviews each post. */

/** A place to check in at. */
export interface CheckInPoint {
  positionId: string
  positionName: string
  /** Some have no place on the map yet. */
  latitude?: number | null
  longitude?: number | null
  address?: string
  coverImage?: string
  /** How many posts it has. */
  checkingNumber?: number
  /** Metres from the position that was sent with the question; missing without one. */
  distance?: number
  /** Metres: whoever is nearer may check in. */
  checkInRange: number
  /** Pictures, labels and HTML: only where a single point is asked for. */
  atlas?: string[]
  tags?: string[]
  description?: string
}

export interface CheckInPost {
  recordId: string
  positionName: string
  content: string
  images: string[]
  /** 0 waits for its review, 1 has passed, 2 was turned down. */
  audited: 0 | 1 | 2
  auditTime?: string
  auditRemark?: string
  createTime: string
  checkInTime: string
  avatar: string
  wechatName: string
  likeNum?: number
  /** 1: the visitor who asks likes it. */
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

/** The points of a scenic area; those of all where it has none. */
export async function fetchPoints(scenicId: string, visitor?: Point): Promise<CheckInPoint[]> {
  const query = { status: 1, ...from(visitor), scenicId }
  return listOf(await $http.ask<CheckInPoint[]>(path('position/queryRecommendPosition'), query))
}

export async function fetchPoint(positionId: string, visitor?: Point): Promise<CheckInPoint> {
  const answer = await $http.load<CheckInPoint>(path('position/queryForDetail'), { positionId, ...from(visitor) })
  return recordOf(answer) ?? fail('没有找到该打卡点')
}

/* ---------- posts ---------- */

/** The numbers that decide what shows also come as texts. */
const readPost = (post: CheckInPost): CheckInPost => ({
  ...post,
  audited: (Number(post.audited) || 0) as CheckInPost['audited'],
  isLike: Number(post.isLike) ? 1 : 0,
  likeNum: Number(post.likeNum) || 0,
})

/** The answer's total doesn't count: a page that isn't full is the last one. */
async function fetchPage(name: string, query: object, { pageNo, pageSize }: Pick<PageQuery, 'pageNo' | 'pageSize'>) {
  const answer = await $http.ask<{ records?: CheckInPost[] }>(path(name), { ...query, pageNo, pageSize })
  const records = listOf(answer).map(readPost)
  const isFull = (answer?.records?.length ?? 0) >= pageSize
  return { records, total: (pageNo - 1) * pageSize + records.length + (isFull ? 1 : 0) }
}

/** How many posts come at a time. */
export const PAGE_SIZE = 15

export const fetchPostsAt = (positionId: string, page: PageQuery) =>
  fetchPage('record/positionRecord/queryForPage', { positionId }, page)

/** The posts of somebody; of the visitor who asks where nobody is named. */
export const fetchPostsOf = (userId: string | undefined, page: Pick<PageQuery, 'pageNo' | 'pageSize'>) =>
  fetchPage('record/userRecord/queryForList', { userId }, page)

export async function fetchPost(recordId: string): Promise<CheckInPost> {
  const answer = await $http.load<CheckInPost>(path('record/queryForDetail'), { recordId })
  return readPost(recordOf(answer) ?? fail('没有找到该打卡记录'))
}

/** At how many places the visitor has published how many photos. */
export const fetchTotals = (): Promise<{ place: number; photos: number }> =>
  $http.load(path('record/userRecord/nums'), {})

/** Whether the visitor has published these photos. Each upload has an address of its own, so they tell posts apart. */
export async function isPublished({ images }: Pick<NewCheckIn, 'images'>): Promise<boolean> {
  if (!images.length) return false
  const { records } = await fetchPostsOf(undefined, { pageNo: 1, pageSize: PAGE_SIZE })
  return records.some((post) => matches(post, { images }))
}

/** Publishes the post, unless an earlier try has done so and only its answer was lost. */
export async function publish(post: NewCheckIn): Promise<void> {
  const create = () => $http.ask(path('record/create'), post).then(() => true)
  await addOnce(`checkIn/${post.images}`, create, async () => (await isPublished(post)) || undefined)
}

/* ---------- likes ---------- */

declare module '@/kit/events' {
  interface AppEvents {
    /** The visitor likes a post, or no longer does (0): whoever shows it follows. */
    likedSuccess: [recordId: string, like: 0 | 1]
  }
}

export const sendLike = (recordId: string, like: 0 | 1): Promise<unknown> =>
  $http.ask(path('record/like'), { recordId, like })

/** The post as it is after the visitor's like. */
export function withLike<Post extends CheckInPost>(post: Post, like: 0 | 1): Post {
  if (Number(post.isLike ?? 0) === like) return post
  return { ...post, isLike: like, likeNum: Math.max(0, (Number(post.likeNum) || 0) + (like ? 1 : -1)) }
}
