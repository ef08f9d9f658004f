/*
 * Turns a short table of villages into full records. Each row names its area, from which the
 * record gets its area code and full name; id and picture addresses follow from the row's position
 * in the table. The finished list is deeply frozen, so a feature that changes a village has to
 * work on a copy.
 */
import { picture } from '../server/addresses'
import type { Subject } from '../pictures/scenery'
import { areas, type Area } from './areas'
import { fixed } from './fixed'
import type { Place } from './places'

/** A village that takes guests. */
export interface CountryTour extends Place {
  id: string
  countryName: string
  type: string
  /** 0: no longer offered. */
  status: 0 | 1
  areaCode: string
  /**
   * The full name, such as 霁城区, although the facts name the area as 霁城.
   */
  areaName: string
  description: string
  countryPlacePlus: string
  avatar: string
  pictureList: string[]
  /**
   * The four opening fields are independent of each other: 云脚村 has an opening time but no closing
   * time, and 溪口村 has none of the four.
   */
  openStartMonth?: number
  openEndMonth?: number
  openStartTime?: string
  openEndTime?: string
  /** Plain text with line breaks. */
  countryWay: string
  descriptionPlus: string
}

/**
 * `Area['name']` is a plain string, so the compiler doesn't notice a misspelt area. `more` can add
 * optional fields or replace derived ones.
 */
type Facts = [
  name: string,
  area: Area['name'],
  at: [latitude: number, longitude: number],
  address: string,
  view: Subject,
  description: string,
  way: string,
  more?: Partial<CountryTour>,
]

const facts: Facts[] = [
  [
    '染坊坝村',
    '霁城',
    [27.7342, 109.2065],
    '霁城区府前街道染坊坝村12号',
    'town',
    '一村人都会蓝染，院子里晾着布。',
    '古城东门坐 6 路，终点下车。\r\n自驾沿江岸路向东 3 公里，村口有停车场。',
    { openStartMonth: 1, openEndMonth: 1, openStartTime: '09:00', openEndTime: '17:30' },
  ],
  [
    '上寨村',
    '禾岭',
    [27.6958, 108.9049],
    '禾岭县稻香镇上寨村',
    'terraces',
    '五月插秧，十月吃新米，都可以下田。',
    '稻香镇客运站每小时一班小巴。',
    { openStartMonth: 3, openEndMonth: 10, openStartTime: '08:00', openEndTime: '18:00' },
  ],
  ['溪口村', '鹿溪', [27.5387, 108.8311], '鹿溪县鸣涧镇溪口村', 'karst', '溪边有二十家木楼，夜里听水声睡觉。', ''],
  [
    '云脚村',
    '云隐',
    [27.9017, 108.7102],
    '云隐县雾屏镇云脚村',
    'pillars',
    '登山前一晚住这里，早上六点就能上索道。',
    '雾屏镇步行二十分钟。',
    { openStartMonth: 4, openEndMonth: 11, openStartTime: '07:00' },
  ],
  [
    '听竹村',
    '篁坪',
    [28.0301, 108.4172],
    '篁坪县听竹镇听竹村',
    'bamboo',
    '春天跟着挖笋，秋天跟着做竹编。',
    '县城坐竹海专线，听竹村站下。',
  ],
  ['老渡口村', '月汀', [27.4021, 109.0468], '月汀区汀洲街道老渡口村', 'lake', '渡口停了，老船变成了茶座。', ''],
]

/**
 * Ids count from 7601 in the order of the facts: 染坊坝村 is 7601 and 老渡口村 7606. Add new villages at
 * the end, or the ids and picture addresses of those after them change.
 */
export const countryTours: CountryTour[] = fixed(
  facts.map(([countryName, area, [latitude, longitude], countryPlacePlus, view, description, way, more], index) => {
    const id = `${7601 + index}`
    // A name that isn't in `areas` makes this destructuring throw on import, in spite of the cast.
    const { areaCode, fullName } = areas.find(({ name }) => name === area) as Area
    // For the first village these are the addresses of `view/7601-1-town.jpg` to
    // `view/7601-3-town.jpg`. The first one is also the avatar.
    const pictureList = [1, 2, 3].map((number) => picture(`view/${id}-${number}-${view}.jpg`))
    // `more` is spread last, so it wins over every value above it, such as `status: 0` for a
    // village that is no longer offered.
    return {
      id,
      countryName,
      areaCode,
      description,
      countryPlacePlus,
      latitude,
      longitude,
      pictureList,
      type: '01',
      status: 1 as const,
      areaName: fullName,
      avatar: pictureList[0]!,
      countryWay: way,
      descriptionPlus: `${description}\n农家饭要提前半天说一声，四十元一位。\n村里信号不好，重要的事先打电话。`,
      ...more,
    }
  }),
)
