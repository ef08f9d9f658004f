/*
 * Serves a paged feed of short videos and keeps the likes and collections that visitors give them.
 * The entries start from a small table of rows and live in one shared state, which the marking
 * calls change and the feed reads. An entry stores the ids of those who marked it. The feed turns
 * these ids into counts and flags and leaves the lists themselves out of its answer.
 */
import type { ShortVideo } from '@/pages/video/api'
import { app, page, picture, refuse, state, type PageQuery } from './server'

/** The feed of the video tab, with the operator's own videos. */

type Row = [author: string, intro: string, likes: number, collections: number]

const rows: Row[] = [
  ['霁川文旅', '雾从谷底升起来，先到的人先看见。云隐山观景台，六点一刻。', 2381, 640],
  ['鹿溪漂流', '九叠瀑布的第三叠，水最凉。', 918, 77],
  ['霁川文旅', '烟火夜，古城南门。看完请从东门散场，末班公交二十二点。', 15230, 3011],
  [
    '雪见坪滑雪场',
    '今年的第一场雪，下了七个小时。明天雪道全部开放，初学者请走左边的魔毯，租雪具在大厅一楼，带身份证就行。',
    402,
    35,
  ],
  ['环月汀', '船夫说，风停的时候，山会掉进水里。', 1999, 412],
  ['青崖竹海', '不说话，听。', 0, 0],
  ['霁城古城', '清晨的石板路，只有卖灯盏窝的阿婆。', 655, 90],
  ['禾岭梯田', '开镰节倒计时，长桌饭还有位置。', 733, 128],
]

interface Stored extends ShortVideo {
  likedBy: string[]
  collectedBy: string[]
}

const videos = state<Stored[]>('shortVideos', () => [
  ...Array.from({ length: 23 }, (_, index): Stored => {
    // The eight rows repeat: index 8 gets id 7709 and the first row again, but the third film,
    // because films repeat after six.
    const [upNickName, intro, likeNum, collectNum] = rows[index % rows.length]!
    return {
      id: `${7701 + index}`,
      upNickName,
      intro,
      likeNum,
      collectNum,
      likedBy: [],
      collectedBy: [],
      shortVideoUrl: picture(`film/upright-${(index % 6) + 1}.webm`),
      upAvatar: picture(`store/${(index % rows.length) + 1}.png`),
    }
  }),
  // This one lacks most fields.
  { id: '7790', shortVideoUrl: picture('film/upright-2.webm'), likedBy: [], collectedBy: [] },
])

const mark = (path: 'like' | 'collect') =>
  app.post<null, { id: string; status: 0 | 1 }>(`/short-video/${path}`, ({ params, visitor }) => {
    const video = videos.value.find(({ id }) => id === `${params.id}`) ?? refuse('视频已下架')
    const whose = path === 'like' ? 'likedBy' : 'collectedBy'
    // The visitor's id is removed first, so liking twice still counts once, and status 0 withdraws
    // the mark.
    video[whose] = video[whose].filter((id) => id !== visitor.id)
    // `Number` matters if the status arrives as text, since the string "0" alone would count as
    // true.
    if (Number(params.status)) video[whose].push(visitor.id)
    return null
  })

export default [
  app.post<{ records: ShortVideo[]; total: number }, PageQuery>('/short-video/queryForPage', ({ params, guest }) => {
    const { records, total } = page(videos.value, params)
    return {
      total,
      records: records.map(({ likedBy, collectedBy, ...video }): ShortVideo => {
        // An entry without an intro goes out with its gaps, so its marks don't show as counts.
        if (!video.intro) return video
        return {
          ...video,
          likeNum: (video.likeNum ?? 0) + likedBy.length,
          collectNum: (video.collectNum ?? 0) + collectedBy.length,
          // The back end leaves these fields out for visitors who aren't signed in.
          ...(guest && { like: likedBy.includes(guest.id) ? 1 : 0, collect: collectedBy.includes(guest.id) ? 1 : 0 }),
        }
      }),
    }
  }),
  mark('like'),
  mark('collect'),
]
