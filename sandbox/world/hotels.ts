/*
 * Builds the hotel records from a table of facts and tells how many rooms a night has left. Ids,
 * codes, phone numbers, scores and picture addresses come from a hotel's position in the table,
 * and its area code from `areas`. The records are frozen and hold only the usual number of rooms;
 * the number for a date is worked out on each call from the hotel's code and the days until then,
 * so nothing here counts bookings.
 */
import { picture } from '../server/addresses'
import { areas, type Area } from './areas'
import { daysAhead, stockOn } from './calendar'
import { fixed } from './fixed'
import type { Place } from './places'

/** A hotel, with the vendor's code. Money in yuan. `priceOn` and `roomsOn` have the price and the rooms of a night. */
export interface Hotel extends Place {
  /** The id of the record in the operator's back end. */
  id: string
  /** The vendor's code and group. */
  code: string
  /**
   * The same for every hotel: it comes from the environment, not from the facts.
   */
  hotelGroupCode: string
  name: string
  areaCode: string
  /**
   * The short name, such as 云隐. The full name is only part of `address`.
   */
  areaName: string
  /** 2 to 5. */
  star: number
  /** Level and grade, as the vendor writes them. */
  starName: string
  score: number
  reviews: number
  address: string
  phone: string
  intro: string
  themes: string[]
  coverUrl: string
  pictures: string[]
  /** The price of the cheapest room on a usual night. */
  price: number
  /**
   * The most rooms a night can have. `stockOn` takes off up to 12/26 on a normal day, so of 186
   * rooms at least 100 are left; on later days it may also return 3 or 0.
   */
  rooms: number
  /** Booked out for tonight. */
  fullTonight?: boolean
  opened: string
}

/**
 * The default applies only if the variable isn't set at all. An empty value is kept.
 */
const { VITE_LINK_HOTEL_GROUP_CODE = 'VELMORAG' } = import.meta.env
/**
 * A number of stars without an entry here gives an empty `starName`.
 */
const starNames: Record<number, string> = { 2: '经济型/其他', 3: '舒适型/三星', 4: '高档型/四星', 5: '豪华型/五星' }

/**
 * What can't be derived. `area` must be the short name of an entry in `areas`, and `address`
 * starts at the town, because the city and the area are put before it.
 */
interface Facts {
  name: string
  area: Area['name']
  at: [latitude: number, longitude: number]
  star: number
  price: number
  rooms: number
  fullTonight?: boolean
  address: string
  themes: string[]
  /** The kind of building in its pictures. */
  look: 'tower' | 'stilts' | 'courtyard' | 'tents'
  intro: string
}

/**
 * The order matters, since ids and scores depend on it. Add new hotels at the end.
 */
const facts: Facts[] = [
  {
    name: '云隐山揽云度假酒店',
    area: '云隐',
    at: [27.9021, 108.7113],
    star: 5,
    price: 688,
    rooms: 186,
    address: '雾屏镇揽云路12号',
    themes: ['山景', '亲子', '含早'],
    intro: '推窗就是云隐山，步行十分钟到索道站。',
    look: 'tower',
  },
  {
    name: '霁江望川大酒店',
    area: '霁城',
    at: [27.7202, 109.1957],
    star: 5,
    price: 528,
    rooms: 260,
    address: '府前街道江岸路9号',
    themes: ['江景', '商务', '泳池'],
    intro: '临江而立，顶楼餐厅能看见古城夜景。',
    look: 'tower',
  },
  {
    name: '府前里青年旅舍',
    area: '霁城',
    at: [27.7176, 109.1899],
    star: 2,
    price: 68,
    rooms: 32,
    address: '府前街道染坊巷7号',
    themes: ['古城', '青旅'],
    intro: '老染坊改的小院，晚上常有人弹琴。',
    look: 'courtyard',
  },
  {
    name: '松间堂温泉民宿',
    area: '松泉',
    at: [27.9949, 109.2381],
    star: 4,
    price: 458,
    rooms: 28,
    address: '暖水镇松谷路31号',
    themes: ['温泉', '民宿', '私汤'],
    intro: '每间房都有自己的小汤池，泉水四季不断。',
    look: 'courtyard',
  },
  {
    name: '古镇七井客栈',
    area: '松泉',
    at: [27.9836, 109.2271],
    star: 3,
    price: 198,
    rooms: 18,
    fullTonight: true,
    address: '暖水镇古镇西街46号',
    themes: ['古镇', '庭院'],
    intro: '清代盐商老宅，天井里有一口还在用的老井。',
    look: 'courtyard',
  },
  {
    name: '鹿鸣溪谷木屋',
    area: '鹿溪',
    at: [27.5349, 108.8322],
    star: 4,
    price: 398,
    rooms: 24,
    address: '鸣涧镇溪口村101号',
    themes: ['溪谷', '木屋', '亲子'],
    intro: '听着溪水入睡，早上推门就能踩水。',
    look: 'stilts',
  },
  {
    name: '禾岭稻香小筑',
    area: '禾岭',
    at: [27.6932, 108.9048],
    star: 3,
    price: 238,
    rooms: 16,
    address: '稻香镇上寨村22号',
    themes: ['梯田', '观景'],
    intro: '躺在床上就能等日出，早餐是自家的米粉。',
    look: 'stilts',
  },
  {
    name: '听竹轩生态酒店',
    area: '篁坪',
    at: [28.0301, 108.4178],
    star: 4,
    price: 368,
    rooms: 88,
    address: '听竹镇竹海大道18号',
    themes: ['竹海', '会议'],
    intro: '竹林深处，负氧离子比城里高二十倍。',
    look: 'tower',
  },
  {
    name: '月汀湖畔酒店',
    area: '月汀',
    at: [27.4041, 109.0451],
    star: 4,
    price: 428,
    rooms: 142,
    address: '汀洲街道环湖东路88号',
    themes: ['湖景', '骑行', '含早'],
    intro: '出门就是环湖绿道，前台可借自行车。',
    look: 'tower',
  },
  {
    name: '青崖石居溶洞主题亲子度假民宿（天坑观景台店）',
    area: '青崖',
    at: [28.1698, 109.1869],
    star: 3,
    price: 178,
    rooms: 36,
    address: '石门镇洞口村5号',
    themes: ['石屋', '亲子'],
    intro: '石头砌的老屋，离溶洞入口三百米。',
    look: 'courtyard',
  },
]

/**
 * `area`, `look` and `address` are taken out by name, so that the spread of the remaining facts
 * doesn't put them into the record. The inner `facts` is that remainder and hides the table of the
 * same name.
 */
export const hotels: Hotel[] = fixed(
  facts.map(({ area, at: [latitude, longitude], look, address, ...facts }, index) => {
    // The first hotel is 2001, with the code `VH2001` and the phone number 0850-5562001. As the
    // code also seeds `stockOn`, a hotel that moves in the table gets other sold-out days too.
    const id = `${2001 + index}`
    // An unknown area name throws here on import; the cast doesn't prevent it.
    const { areaCode, fullName } = areas.find(({ name }) => name === area) as Area
    // Scores are matched by position, and a hotel beyond the tenth gets 4.5. Reviews fall by 271
    // per position, from 3120 to 681 for the tenth, and would be negative from the thirteenth on.
    return {
      ...facts,
      id,
      code: `VH${id}`,
      hotelGroupCode: VITE_LINK_HOTEL_GROUP_CODE,
      areaCode,
      areaName: area,
      starName: starNames[facts.star] ?? '',
      score: [4.9, 4.8, 4.6, 4.9, 4.7, 4.8, 4.5, 4.6, 4.7, 4.4][index] ?? 4.5,
      reviews: 3120 - index * 271,
      latitude,
      longitude,
      address: `霁川市${fullName}${address}`,
      phone: `0850-556${id}`,
      coverUrl: picture(`hotel/${id}-${look}.jpg`),
      pictures: [1, 2, 3, 4, 5].map((number) => picture(`hotel/${id}-${number}-${look}.jpg`)),
      opened: `${2012 + index}-05-01`,
    }
  }),
)

/** Finds a hotel by its id or the vendor's code. */
export const findHotel = (key: string) => hotels.find(({ id, code }) => key === id || key === code)

/** The number of rooms that are left for a night. */
export const roomsOn = ({ code, rooms, fullTonight }: Hotel, date: string) =>
  fullTonight && !daysAhead(date) ? 0 : stockOn(date, code, rooms)
