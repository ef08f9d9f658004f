import type { CheckInPoint, CheckInPost, NewCheckIn } from '@/pages/playToolsPKG/jddk/api'
import { features, page, picture, refuse, state, visitors, web, type PageQuery, type Visitor } from './server'
import { distance, findScenicArea, here, minutes, moment, placeOf, scenicAreas } from './world'

/** Check-in at scenic spots: the points, and what visitors have posted there. */

/* ---------- the points ---------- */

interface Spot extends CheckInPoint {
  scenicId: string
}

/** The position `north` and `east` metres away from a place. */
const beside = ({ latitude, longitude }: { latitude: number; longitude: number }, north: number, east: number) => ({
  latitude: Number((latitude + north / 111_195).toFixed(6)),
  longitude: Number((longitude + east / 98_430).toFixed(6)),
})

const spot = (positionId: string, scenicId: string, facts: Partial<Spot> & { positionName: string }): Spot => {
  const area = findScenicArea(scenicId)!
  const view = (number: number) => picture(`checkin/${positionId}-${number}.jpg`)
  return {
    positionId,
    scenicId,
    ...beside(area, 0, 0),
    address: area.detailArea,
    coverImage: view(0),
    checkInRange: 200,
    atlas: [0, 1, 2].map(view),
    tags: ['拍照好去处'],
    description: `<p>${facts.positionName}是${area.name}最受欢迎的取景处之一。</p><p><img src="${view(3)}" alt=""></p><p>早上九点前光线柔和，人也少。</p>`,
    ...facts,
  }
}

/** The sandbox's visitor is in the old town, within range of two of its points. */
const spots: Spot[] = [
  spot('7301', '1008', {
    ...beside(here, 120, 60),
    positionName: '临江水榭',
    checkInRange: 200,
    tags: ['江景', '日落', '汉服拍照'],
  }),
  spot('7302', '1008', {
    ...beside(here, -330, 380),
    positionName: '古城北门城楼观景台',
    checkInRange: 600,
    tags: ['登高', '夜景'],
  }),
  spot('7303', '1008', {
    ...beside(here, -260, -620),
    positionName: '百年老戏台',
    atlas: [picture('checkin/7303.jpg')],
  }),
  spot('7304', '1008', { ...beside(here, 700, -180), positionName: '风雨桥头', coverImage: '', tags: [] }),
  // Listed, but without a position yet.
  spot('7305', '1008', {
    latitude: null,
    longitude: null,
    positionName: '新码头（筹备中）',
    atlas: [],
    description: '',
  }),
  ...scenicAreas
    .filter(({ id, status }) => status === 1 && id !== '1008')
    .flatMap((area) => [
      spot(`${area.id}1`, area.id, { positionName: `${area.name}入口石刻` }),
      spot(`${area.id}2`, area.id, { ...beside(area, 500, 380), positionName: `${area.name}最佳观景平台` }),
    ]),
]

const findSpot = (id: string) => spots.find(({ positionId }) => positionId === id) ?? refuse('打卡点不存在')

/** Points further away than this, in metres, are of no use to a visitor and aren't listed. */
const FARTHEST = 100_000

/* ---------- the posts ---------- */

interface Post extends CheckInPost {
  positionId: string
  author: string
  /** The ids of visitors who have liked it since the sandbox started. `likeNum` has the earlier likes. */
  likes: string[]
  /** When its review ends, in ms. */
  reviewedAt?: number
}

const REVIEW_MS = 60_000

const words = [
  '风从江面吹过来，坐一下午也不腻。',
  '天没亮就来等，值得！云散开的那一刻大家都安静了。',
  '带爸妈来的，台阶不多，老人走着不累。',
  '傍晚六点左右光线最好，手机随便拍都好看。',
  '人比想象中少，旁边的米豆腐五块钱一碗，配着江景吃。建议工作日来，周末下午要排一会儿队才能拍到没有人的照片，排队的时候正好可以听听对面戏台的花灯戏，老先生唱得特别有劲。',
]

function posted(recordId: number, author: string, place: Spot, ago: number, facts: Partial<Post> = {}): Post {
  const person = visitors.value.find(({ id }) => id === author)!
  const time = moment(-ago, `1${recordId % 10}:${10 + (recordId % 49)}:08`)
  return {
    recordId: `${recordId}`,
    positionId: place.positionId,
    positionName: place.positionName,
    author,
    avatar: person.avatar,
    wechatName: person.nick,
    content: words[recordId % words.length]!,
    images: Array.from({ length: [1, 3, 2, 9, 4][recordId % 5]! }, (_, index) =>
      picture(`checkin/${recordId}-${index}.jpg`),
    ),
    audited: 1,
    auditTime: time,
    auditRemark: '内容符合规范',
    createTime: time,
    checkInTime: time,
    likeNum: (recordId * 7) % 40,
    likes: [],
    ...facts,
  }
}

/** The newest first. The first visitor has posts in every state, over more than one page. */
const posts = state<Post[]>('checkIns', () => [
  posted(88001, '1001', spots[0]!, 0, {
    createTime: minutes(-5),
    checkInTime: minutes(-5),
    audited: 0,
    auditTime: undefined,
    auditRemark: undefined,
    likeNum: 0,
  }),
  posted(88002, '1001', spots[1]!, 1, {
    audited: 2,
    auditRemark: '图片中含有他人联系方式，请处理后重新发布',
    likeNum: 0,
  }),
  // The reviewer left no remark.
  posted(88003, '1001', spots[2]!, 2, { auditRemark: undefined }),
  ...Array.from({ length: 14 }, (_, index) => posted(88010 + index, '1001', spots[5 + index]!, 9 + index * 4)),
  posted(88100, '1005', spots[0]!, 1, { likeNum: 9999 }),
  ...Array.from({ length: 32 }, (_, index) =>
    posted(88101 + index, `${1002 + (index % 9)}`, spots[index % 4 ? 0 : 1]!, 2 + index),
  ),
])

/** Approves the posts whose review has ended. Here that takes a minute. */
function review() {
  for (const post of posts.value) {
    if (post.audited || !post.reviewedAt || post.reviewedAt > Date.now()) continue
    Object.assign(post, { audited: 1, auditTime: moment(), auditRemark: '内容符合规范' })
  }
}

function shown(post: Post, guest: Visitor | undefined): CheckInPost {
  const isLike = guest && post.likes.includes(guest.id) ? 1 : 0
  return { ...post, likeNum: (post.likeNum ?? 0) + post.likes.length, isLike }
}

/** Returns one page of the posts that match. */
function list(mine: (post: Post) => boolean, query: PageQuery, guest: Visitor | undefined) {
  review()
  const found = posts.value.filter(mine).sort((one, other) => (one.createTime < other.createTime ? 1 : -1))
  // The response has no total.
  return { records: page(found, query).records.map((post) => shown(post, guest)) }
}

/** A point with its number of approved posts, and its distance from the caller. */
function described(place: Spot, params: object): CheckInPoint {
  const visitor = placeOf(params)
  const at = placeOf(place)
  const checkingNumber = posts.value.filter(
    ({ positionId, audited }) => positionId === place.positionId && audited === 1,
  ).length
  return { ...place, checkingNumber, ...(visitor && at && { distance: distance(visitor, at) }) }
}

interface List {
  records: CheckInPost[]
}

export default [
  features.post<CheckInPoint[], { scenicId?: string }>('/checkin/position/queryRecommendPosition', ({ params }) => {
    review()
    const scenicId = params.scenicId?.trim()
    return spots
      .filter((place) => !scenicId || place.scenicId === scenicId)
      .map((place) => ({ ...described(place, params), atlas: undefined, tags: undefined, description: undefined }))
      .filter((point) => (point.distance ?? 0) <= FARTHEST)
      .sort((one, other) => (one.distance ?? FARTHEST) - (other.distance ?? FARTHEST))
  }),
  features.post<CheckInPoint, { positionId: string }>('/checkin/position/queryForDetail', ({ params }) =>
    described(findSpot(params.positionId), params),
  ),

  features.post<List, PageQuery & { positionId: string }>(
    '/checkin/record/positionRecord/queryForPage',
    ({ params, guest }) =>
      list(({ positionId, audited }) => positionId === params.positionId && audited === 1, params, guest),
  ),
  features.post<List, PageQuery & { userId?: string }>(
    '/checkin/record/userRecord/queryForList',
    ({ params, guest }) => {
      const userId = params.userId ?? guest?.id ?? refuse('请先登录', '00002')
      return list(({ author, audited }) => author === userId && (audited === 1 || author === guest?.id), params, guest)
    },
  ),
  features.post<{ place: number; photos: number }>('/checkin/record/userRecord/nums', ({ visitor }) => {
    const own = posts.value.filter(({ author }) => author === visitor.id)
    return {
      place: new Set(own.map(({ positionId }) => positionId)).size,
      photos: own.reduce((count, { images }) => count + images.length, 0),
    }
  }),
  features.post<CheckInPost, { recordId: string }>('/checkin/record/queryForDetail', ({ params, guest }) => {
    review()
    const post = posts.value.find(({ recordId }) => recordId === params.recordId)
    if (!post || (post.audited !== 1 && post.author !== guest?.id)) return refuse('该打卡记录不存在')
    return shown(post, guest)
  }),

  features.post<null, NewCheckIn>('/checkin/record/create', ({ params, visitor }) => {
    const { positionId, content, images } = params
    const place = findSpot(positionId)
    const [from, at] = [placeOf(params), placeOf(place)]
    if (!from || !at || distance(from, at) > place.checkInRange) refuse('您不在该打卡点范围内')
    if (!content.trim() || content.length > 500) refuse('请填写500字以内的想法')
    if (!images.length || images.length > 9) refuse('请上传1至9张照片')
    posts.value.unshift({
      ...posted(Date.now(), visitor.id, place, 0, { content, images, audited: 0, likeNum: 0 }),
      auditTime: undefined,
      auditRemark: undefined,
      createTime: moment(),
      checkInTime: moment(),
      reviewedAt: Date.now() + REVIEW_MS,
    })
    return null
  }),
  features.post<null, { recordId: string; like: 0 | 1 }>('/checkin/record/like', ({ params, visitor }) => {
    const post = posts.value.find(({ recordId }) => recordId === params.recordId) ?? refuse('该打卡记录不存在')
    if (post.audited !== 1) refuse('该打卡记录未通过审核')
    post.likes = post.likes.filter((id) => id !== visitor.id)
    if (Number(params.like)) post.likes.push(visitor.id)
    return null
  }),

  /** For tests: ends the review of the newest post at once. */
  web.post<null, Pick<CheckInPost, 'audited' | 'auditRemark'>>('sandbox/checkIn', ({ params }) => {
    Object.assign(posts.value[0]!, { auditTime: moment(), ...params })
    return null
  }),
]
