import { picture } from '../server/addresses'
import { areas, type Area } from './areas'
import { fixed } from './fixed'
import type { Place } from './places'
import { roadside } from './roadside'

/** A place for entertainment or shopping, a transport service, or a travel agency. */
export interface Venue extends Place {
  id: string
  name: string
  /** The codes and names of the filter bars. */
  typeCode: string
  typeName: string
  areaCode: string
  areaName: string
  address: string
  /** Several numbers are joined by ";". */
  phone: string
  opens: string
  closes: string
  pictures: string[]
  intro: string
  /** Its store in the operator's shop. */
  subMchId?: string
}

type Facts = [
  name: string,
  type: [code: string, name: string],
  area: Area['name'],
  at: [latitude: number, longitude: number],
  address: string,
  hours: [opens: string, closes: string],
  intro: string,
  more?: Partial<Venue>,
]

const venues = (first: number, look: string, facts: Facts[]): Venue[] =>
  fixed(
    facts.map(([name, [typeCode, typeName], area, [latitude, longitude], address, hours, intro, more], index) => {
      const id = `${first + index}`
      const { areaCode, fullName } = areas.find((one) => one.name === area) as Area
      return {
        id,
        name,
        typeCode,
        typeName,
        areaCode,
        areaName: fullName,
        address,
        latitude,
        longitude,
        intro,
        opens: hours[0],
        closes: hours[1],
        phone: `0850-557${id}`,
        pictures: [1, 2, 3, 4].map((number) => picture(`view/${id}-${number}${number === 1 ? `-${look}` : ''}.jpg`)),
        ...more,
      }
    }),
  )

export const entertainments = venues(7101, 'town', [
  [
    '望川小剧场',
    ['080300', '娱乐场所'],
    '霁城',
    [27.7203, 109.1921],
    '府前街道望川路8号',
    ['14:00', '22:30'],
    '每晚八点一出傩戏，四十分钟，坐前排能看清面具上的刀痕。',
    { phone: '0850-5577101;13900007101' },
  ],
  [
    '江声清吧',
    ['080304', '酒吧'],
    '霁城',
    [27.7215, 109.1969],
    '府前街道江岸路35号',
    ['18:00', '01:00'],
    '刺梨酒兑苏打水，江风不要钱。',
  ],
  [
    '鹿溪树上乐园',
    ['080309', '生态公园'],
    '鹿溪',
    [27.5401, 108.8322],
    '鸣涧镇溪口村102号',
    ['09:00', '17:30'],
    '二十七座吊桥连着树屋，一米二以上的孩子可以走高线。',
  ],
])

export const shoppingPlaces = venues(7201, 'festival', [
  [
    '染坊巷手作街',
    ['060104', '旅游商店'],
    '霁城',
    [27.7174, 109.1899],
    '府前街道染坊巷',
    ['09:00', '21:00'],
    '蓝染、竹编、银饰，一条巷子十九家铺子，可以自己动手染一块方巾。',
    { subMchId: '901' },
  ],
  [
    '霁城百货大楼',
    ['060102', '普通商场'],
    '霁城',
    [27.7229, 109.1871],
    '府前街道人民路1号',
    ['09:30', '21:30'],
    '一楼有行李寄存，三楼有热水和母婴室。',
  ],
  [
    '雾屏茶市',
    ['060104', '旅游商店'],
    '云隐',
    [27.9079, 108.7061],
    '雾屏镇茶市街',
    ['06:00', '12:00'],
    '逢一逢六赶场，茶农自己摆摊，先喝后买。',
    { subMchId: '902' },
  ],
])

const stations = venues(7301, 'bridge', [
  [
    '霁川汽车总站',
    ['02', '客车点'],
    '霁城',
    [27.7281, 109.1792],
    '府前街道车站路2号',
    ['05:50', '21:00'],
    '去云隐山每半小时一班，末班十七点四十。',
  ],
  [
    '霁川西站',
    ['09', '火车/高铁站'],
    '霁城',
    [27.7406, 109.1603],
    '府前街道高铁大道',
    ['06:00', '23:30'],
    '出站左转是旅游大巴，右转是出租车。',
  ],
])

export const trafficServices = [...stations, ...roadside]

export const travelAgencies = venues(7401, 'ridges', [
  [
    '霁川中青旅行社',
    ['070100', '旅行社'],
    '霁城',
    [27.7209, 109.1884],
    '府前街道府前路19号',
    ['08:30', '18:00'],
    '一日游散客拼团，前一天下午五点截止。',
    { phone: '0850-5577401;0850-5577409' },
  ],
  [
    '云上行地接社',
    ['070100', '旅行社'],
    '云隐',
    [27.9093, 108.7055],
    '雾屏镇揽云路5号',
    ['07:30', '19:00'],
    '登山向导和摄影向导，会说苗语。',
  ],
])
