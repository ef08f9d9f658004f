import type { ScenicApplication, Spot } from '@/pages/scenicPKG/api'
import type { PlayProject } from '@/pages/scenicPKG/detail/api'
import type { MerchantLabel } from '@/pages/scenicPKG/records'
import { picture } from '../server'
import { distance, findScenicArea, here, hotels, pageLink, tickets, withDistance, type Place } from '../world'

/** The content of each scenic area's own pages. */

/* ---------- products ---------- */

const packs: Record<string, string[]> = {
  '1001': ['7901', '7905', '7906', '7904'],
  '1002': ['7903'],
  '1003': ['7902'],
  '1009': ['7902'],
}
const souvenirs: Record<string, string[]> = {
  '1001': ['4001', '4005'],
  '1003': ['4003'],
  '1007': ['4007'],
  '1008': ['4002', '4004', '4007', '4003', '4006', '4005'],
}
const couponIds: Record<string, string[]> = {
  '1001': ['5104', '5102'],
  '1008': ['5101', '5102', '5105', '5103', '5104'],
}

const label = (name: string, labelId: number, relationIds: string[]): MerchantLabel[] =>
  relationIds.length ? [{ name, labelId, relationIds }] : []

/** Returns a tab for each kind of product that is sold at the area or near it. */
export function labelsOf(scenicId: string): MerchantLabel[] {
  const area = findScenicArea(scenicId)
  if (!area) return []
  const own = tickets.filter((ticket) => ticket.scenicId === scenicId)
  const near = hotels
    .map(({ id, ...hotel }) => ({ id, metres: distance(hotel, area) }))
    .filter(({ metres }) => metres < 45_000)
    .sort((a, b) => a.metres - b.metres)
    .map(({ id }) => id)
  return [
    ...label(
      '门票',
      100,
      own.filter(({ tour }) => !tour).map(({ id }) => id),
    ),
    ...label('门票＋住宿', 104, packs[scenicId] ?? []),
    ...label(
      '一日游',
      100,
      own.filter(({ tour }) => tour).map(({ id }) => id),
    ),
    ...label('好物', 101, souvenirs[scenicId] ?? []),
    ...label('优惠券', 102, couponIds[scenicId] ?? []),
    ...label('酒店', 103, near),
  ]
}

const project = (id: string, name: string, view: string, openTime: string, averagePrice?: number): PlayProject => ({
  id,
  name,
  cover: picture(`play/${id}-${view}.jpg`),
  openTime,
  averagePrice,
})

export const projects: Record<string, PlayProject[]> = {
  '1001': [
    project('5201', '揽云台玻璃栈道', 'pillars', '08:00-16:30', 35),
    project('5202', '热气球看云海', 'balloons', '06:30-09:00，视天气开放', 380),
    project('5203', '茶园采茶', 'tea', '3月至10月 09:00-17:00', 58),
  ],
  '1002': [
    project('5204', '鹿跳滩溯溪', 'waterfall', '5月至10月 09:00-16:00', 120),
    project('5205', '峡谷滑索', 'karst', '09:00-16:30', 60),
  ],
  '1003': [project('5206', '染坊做一块方巾', 'town', '10:00-20:00', 88)],
  '1004': [project('5207', '稻香寨长桌饭', 'festival', '11:30-13:30，提前一天预订', 98)],
  '1007': [
    project('5208', '环湖双人自行车', 'lake', '08:00-19:00', 40),
    project('5209', '北岸露营', 'flowers', '全天', 168),
  ],
  '1008': [project('5210', '城墙汉服巡游', 'festival', '周末 19:00')],
}

/* ---------- services ---------- */

type Offer = [name: string, icon: string, page: string]
const park: Offer = ['停车缴费', 'parking-blue', '/pages/scenicPKG/park/recommend']
const offers: Offer[] = [
  ['门票预约', 'reserve-green', '/pages/appointment/main'],
  park,
  ['景点打卡', 'checkin-red', '/pages/playToolsPKG/jddk/main'],
  ['找导游', 'guide-violet', '/pages/guide/main'],
  ['景区直播', 'live-pink', '/pages/scenicPKG/live/main'],
  ['一键救援', 'rescue-red', '/pages/servicePKG/rescue/main'],
  ['交通出行', 'traffic-teal', '/pages/playToolsPKG/traffic/main'],
  ['附近', 'nearby-orange', '/pages/playToolsPKG/around/main'],
  ['行程助手', 'trip-blue', '/pages/playToolsPKG/schedule/main'],
  ['在线投诉', 'complaint-orange', '/pages/servicePKG/complaintIndex/main'],
  ['行李寄存', 'briefcase-gold', ''],
  ['电子手绘图', 'map-teal', '/pages/h5PKG/h5Map/main?scenicId=1001'],
]

/** The album's link contains the URL of the service that has its pictures. */
const albumOf = (id: string) =>
  `/pages/indexPKG/album/main?${new URLSearchParams({
    id,
    title: '魅力图集',
    idKey: 'scenicId',
    dataKey: 'detailPath',
    postUrl: '../qel-app-api/scenic/atlas/queryForList',
  })}`

/** Big areas have more than one page of services, small ones a short row or none. */
export function applicationsOf(scenicId: string): ScenicApplication[] {
  const area = findScenicArea(scenicId)
  const count = area?.levelDesc === '5A' ? offers.length + 1 : area?.price ? 5 : 0
  const own: Offer[] = [...offers, ['魅力图集', 'camera-teal', albumOf(scenicId)]]
  return own.slice(0, count).map(([name, icon, page]) => ({
    name,
    filePath: picture(`icon/${icon}.png`),
    ...(page ? pageLink(page) : { type: '', sourceId: '' }),
  }))
}

/* ---------- sights ---------- */

type Sight = [name: string, view: string, at: [latitude: number, longitude: number], silent?: true]
const sights: Record<string, Sight[]> = {
  '1001': [
    ['揽云台', 'ridges', [27.9102, 108.6921]],
    ['定海石柱', 'pillars', [27.9095, 108.6958]],
    ['雾屏索道', 'ropeway', [27.9041, 108.7012]],
    ['老茶亭', 'tea', [27.9063, 108.6989]],
    ['杜鹃坡', 'flowers', [27.9117, 108.6903], true],
  ],
  '1002': [
    ['鹿跳滩', 'waterfall', [27.5401, 108.8262]],
    ['听泉亭', 'karst', [27.5377, 108.8301]],
    ['十八弯', 'bridge', [27.5389, 108.8287]],
  ],
  '1003': [
    ['老戏台', 'festival', [27.9843, 109.2259]],
    ['第一口井', 'town', [27.9839, 109.2267]],
    ['月琴桥', 'bridge', [27.9846, 109.2251]],
  ],
  '1004': [
    ['一号观景台', 'terraces', [27.6958, 108.9009]],
    ['稻香寨', 'town', [27.6944, 108.9031]],
  ],
  '1008': [
    ['望川楼', 'temple', [27.7191, 109.1918]],
    ['南门城墙', 'town', [27.7183, 109.1925]],
  ],
}

/** The nearest first, with a voice guide in three languages. */
export const spotsOf = (scenicId: string, from: Place = here): Spot[] =>
  withDistance(
    (sights[scenicId] ?? []).map(([name, view, [latitude, longitude], silent], index) => {
      const id = `${scenicId}${index + 1}`
      const voice = (language: string, key: string) => ({ name: language, url: picture(`sound/${id}-${key}`) })
      return {
        id,
        name,
        latitude,
        longitude,
        image: picture(`spot/${id}-${view}.jpg`),
        spotType: 1,
        voiceList: silent ? [] : [voice('普通话', 'zh'), voice('霁川话', 'jc'), voice('English', 'en')],
      }
    }),
    from,
  ).sort((a, b) => (a.distance ?? 0) - (b.distance ?? 0))
