import { picture } from '../server/addresses'
import { areas, type Area } from './areas'
import { fixed } from './fixed'
import type { Place } from './places'

/** A hotel, with the vendor's code. Money in yuan; what a night costs and has left: `priceOn`, `stockOn`. */
export interface Hotel extends Place {
  /** Its record in the operator's back end. */
  id: string
  /** The vendor's code and group. */
  code: string
  hotelGroupCode: string
  name: string
  areaCode: string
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
  /** The cheapest room on a usual night. */
  price: number
  rooms: number
  opened: string
}

const { VITE_LINK_HOTEL_GROUP_CODE = 'VELMORAG' } = import.meta.env
const starNames: Record<number, string> = { 2: '经济型/其他', 3: '舒适型/三星', 4: '高档型/四星', 5: '豪华型/五星' }

type Facts = [
  name: string,
  area: Area['name'],
  at: [latitude: number, longitude: number],
  star: number,
  price: number,
  rooms: number,
  address: string,
  themes: string[],
  intro: string,
]

const facts: Facts[] = [
  [
    '云隐山揽云度假酒店',
    '云隐',
    [27.9021, 108.7113],
    5,
    688,
    186,
    '雾屏镇揽云路12号',
    ['山景', '亲子', '含早'],
    '推窗就是云隐山，步行十分钟到索道站。',
  ],
  [
    '霁江望川大酒店',
    '霁城',
    [27.7202, 109.1957],
    5,
    528,
    260,
    '府前街道江岸路9号',
    ['江景', '商务', '泳池'],
    '临江而立，顶楼餐厅能看见古城夜景。',
  ],
  [
    '府前里青年旅舍',
    '霁城',
    [27.7176, 109.1899],
    2,
    68,
    32,
    '府前街道染坊巷7号',
    ['古城', '青旅'],
    '老染坊改的小院，晚上常有人弹琴。',
  ],
  [
    '松间堂温泉民宿',
    '松泉',
    [27.9949, 109.2381],
    4,
    458,
    28,
    '暖水镇松谷路31号',
    ['温泉', '民宿', '私汤'],
    '每间房都有自己的小汤池，泉水四季不断。',
  ],
  [
    '古镇七井客栈',
    '松泉',
    [27.9836, 109.2271],
    3,
    198,
    18,
    '暖水镇古镇西街46号',
    ['古镇', '庭院'],
    '清代盐商老宅，天井里有一口还在用的老井。',
  ],
  [
    '鹿鸣溪谷木屋',
    '鹿溪',
    [27.5349, 108.8322],
    4,
    398,
    24,
    '鸣涧镇溪口村101号',
    ['溪谷', '木屋', '亲子'],
    '听着溪水入睡，早上推门就能踩水。',
  ],
  [
    '禾岭稻香小筑',
    '禾岭',
    [27.6932, 108.9048],
    3,
    238,
    16,
    '稻香镇上寨村22号',
    ['梯田', '观景'],
    '躺在床上就能等日出，早餐是自家的米粉。',
  ],
  [
    '听竹轩生态酒店',
    '篁坪',
    [28.0301, 108.4178],
    4,
    368,
    88,
    '听竹镇竹海大道18号',
    ['竹海', '会议'],
    '竹林深处，负氧离子比城里高二十倍。',
  ],
  [
    '月汀湖畔酒店',
    '月汀',
    [27.4041, 109.0451],
    4,
    428,
    142,
    '汀洲街道环湖东路88号',
    ['湖景', '骑行', '含早'],
    '出门就是环湖绿道，前台可借自行车。',
  ],
  [
    '青崖石居',
    '青崖',
    [28.1698, 109.1869],
    3,
    178,
    36,
    '石门镇洞口村5号',
    ['石屋', '亲子'],
    '石头砌的老屋，离溶洞入口三百米。',
  ],
]

export const hotels: Hotel[] = fixed(
  facts.map(([name, areaName, [latitude, longitude], star, price, rooms, address, themes, intro], index) => {
    const id = `${2001 + index}`
    const { areaCode, fullName } = areas.find((one) => one.name === areaName) as Area
    return {
      id,
      code: `VH${id}`,
      hotelGroupCode: VITE_LINK_HOTEL_GROUP_CODE,
      name,
      areaCode,
      areaName,
      star,
      starName: starNames[star] ?? '',
      score: [4.9, 4.8, 4.6, 4.9, 4.7, 4.8, 4.5, 4.6, 4.7, 4.4][index] ?? 4.5,
      reviews: 3120 - index * 271,
      latitude,
      longitude,
      address: `霁川市${fullName}${address}`,
      phone: `0850-556${id}`,
      intro,
      themes,
      coverUrl: picture(`hotel/${id}.jpg`),
      pictures: [1, 2, 3, 4, 5].map((number) => picture(`hotel/${id}-${number}.jpg`)),
      price,
      rooms,
      opened: `${2012 + index}-05-01`,
    }
  }),
)

/** By its id or the vendor's code. */
export const findHotel = (key: string) => hotels.find(({ id, code }) => key === id || key === code)
