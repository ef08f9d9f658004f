import type { ScenicCulture, ScenicVideo } from '@/pages/scenicPKG/detail/api'
import type { ListedStream } from '@/pages/scenicPKG/live/api'
import { html } from '../reading/html'
import { picture } from '../server'
import { findScenicArea, moment } from '../world'

/** Videos, live pictures and stories of the scenic areas. */

const video = (id: string, name: string, view: string): ScenicVideo => ({
  id,
  name,
  videoPath: picture(`film/${id}.webm`),
  coverPath: picture(`view/${id}-${view}.jpg`),
})

const videos: Record<string, ScenicVideo[]> = {
  '1001': [
    video('5301', '云隐山的一天', 'ridges'),
    video('5302', '坐索道穿过云层', 'ropeway'),
    video('5303', '雾凇挂满石柱的早晨', 'snowfield'),
  ],
  '1002': [video('5304', '漂过鹿跳滩', 'waterfall')],
  '1004': [video('5305', '灌水的梯田', 'terraces'), video('5306', '开镰节', 'festival')],
  '1007': [video('5307', '月牙洲的日落', 'lake')],
}
export const videosOf = (scenicId: string) => videos[scenicId] ?? []

const story = (id: string, name: string, intro: string, view: string): ScenicCulture => ({
  id,
  name,
  intro,
  coverPath: picture(`culture/${id}-${view}.jpg`),
})

/** A story in full. 5499 has been deleted. */
export function storyInFull(id: string) {
  const found = Object.values(cultures)
    .flat()
    .find((one) => one.id === id)
  if (!found) return id === '5499' ? { id, status: 0 } : null
  const content = html(
    `${found.intro}。这是山里人讲了很多年的事，各家的说法不一样，我们记下了其中一种。`,
    `culture/${id}-2.jpg`,
    '讲述：守山人老周。整理：霁川市文化馆。',
  )
  return { ...found, content, status: 1, videoPath: picture(`film/${id}.webm`) }
}

const cultures: Record<string, ScenicCulture[]> = {
  '1001': [
    story('5401', '山名的由来', '一位采药人在云里走了三天', 'ridges'),
    story('5402', '云隐茶', '三百年的炒锅声', 'tea'),
    story('5403', '石柱上的松', '没有土，它怎么活下来', 'pillars'),
  ],
  '1003': [
    story('5404', '盐茶古道', '一口井养活一条街', 'town'),
    story('5405', '傩面千相', '戏台上的十二张脸', 'festival'),
  ],
  '1004': [story('5406', '六百年的水', '木刻分水，一寸不差', 'terraces')],
  '1008': [story('5407', '望川楼', '烧过两次，又站起来两次', 'temple')],
}
export const culturesOf = (scenicId: string) => cultures[scenicId] ?? []

const live = (
  scenicId: string,
  id: string,
  title: string,
  view: string,
  facts: Partial<ListedStream> = {},
): ListedStream => ({
  id,
  scenicId,
  scenicName: findScenicArea(scenicId)?.name ?? '',
  title,
  coverUrl: picture(`live/${id}-${view}.jpg`),
  liveStatus: 1,
  streamId: `S${id}`,
  ...facts,
})

/** Streams that are on now, recordings, and one that hasn't begun. */
export const lives = (): ListedStream[] => [
  live('1001', '5501', '揽云台云海', 'ridges', { subTitle: '海拔2494米，24小时慢直播', recommend: 1 }),
  live('1001', '5502', '雾屏索道下站', 'ropeway', { subTitle: '排队要多久，看一眼就知道' }),
  live('1007', '5503', '汀洲码头', 'lake', { subTitle: '日落前一小时最好看' }),
  live('1001', '5504', '冬至看雾凇', 'snowfield', {
    liveStatus: 0,
    subTitle: '和护林员一起上山',
    liveStartTime: moment(2, '06:30:00'),
    liveEndTime: moment(2, '09:00:00'),
  }),
  live('1008', '5505', '望川楼灯光秀', 'town', { liveStatus: 2, subTitle: '上周六的完整回放' }),
  live('1004', '5506', '禾岭开镰节', 'terraces', { liveStatus: 2 }),
]
