import { picture } from '../server/addresses'
import { areas, type Area } from './areas'
import { fixed } from './fixed'
import type { Place } from './places'

/** The merchant under which nearly all stores of the platform sell. */
export const merchantId = '900'

/** A store of the platform's shop. */
export interface Store extends Place {
  subMchId: string
  merchantId: string
  name: string
  logo: string
  areaCode: string
  address: string
  phone: string[]
  /** The store no longer sells anything. */
  stopped?: boolean
}

const store = (
  subMchId: string,
  name: string,
  areaName: Area['name'],
  address: string,
  [latitude, longitude]: [number, number],
  facts: Partial<Store> = {},
): Store => {
  const { areaCode, fullName } = areas.find((one) => one.name === areaName) as Area
  return {
    subMchId,
    merchantId,
    name,
    logo: picture(`store/${subMchId}.png`),
    areaCode,
    address: `霁川市${fullName}${address}`,
    phone: [`0850-5577${subMchId}`],
    latitude,
    longitude,
    ...facts,
  }
}

export const stores = fixed([
  store('901', '霁川好物馆', '霁城', '府前街道望川路26号', [27.7194, 109.1916]),
  store('902', '云隐茶农合作社', '云隐', '雾屏镇茶园村3号', [27.9043, 108.7195]),
  store('903', '松泉老染坊', '松泉', '暖水镇古镇东街58号', [27.9845, 109.2258]),
  store('904', '鹿溪户外俱乐部', '鹿溪', '鸣涧镇溪口村90号', [27.5387, 108.8291]),
  store('905', '禾岭研学营地', '禾岭', '稻香镇上寨村8号', [27.6941, 108.9033]),
  // Sells as a merchant of its own, and has two phone numbers.
  store('906', '霁川文创工坊', '霁城', '府前街道书院巷11号', [27.7231, 109.1872], {
    merchantId: '910',
    phone: ['0850-5577906', '13900007906'],
  }),
  store('907', '老渡口杂货铺', '月汀', '汀洲街道渡口路2号', [27.4016, 109.0503], { stopped: true }),
])

/** Several pictures of the same thing; `look` is their folder and subject. */
export const looks = (id: string, look: string, count: number) => {
  const [folder, subject] = look.split('/')
  return Array.from({ length: count }, (_, number) => picture(`${folder}/${id}-${number}-${subject}.jpg`))
}

/** Goods of the vendor's shop. `price` is in yuan, `credit` in points on top of it. */
export interface Goods {
  /** The id of the record in the operator's back end. */
  id: string
  goodsId: string
  name: string
  logo: string
  pictures: string[]
  price: number
  credit: number
  proposedPrice: number
  stock: number
  sold: number
  /** Whether the goods are delivered. Others are used at the hotel, within a period. */
  delivered: boolean
  /** The hotel that sells it. */
  hotelCode: string
  cities: string[]
  intro: string
}

interface GoodsFacts {
  name: string
  price: number
  credit: number
  before: number
  sold: number
  /** Sold out. */
  gone?: true
  delivered: boolean
  hotelCode: string
  cities: string[]
  intro: string
  look: string
}

const goodsFacts: GoodsFacts[] = [
  {
    name: '揽云酒店双人自助晚餐',
    price: 198,
    credit: 0,
    before: 276,
    sold: 1520,
    delivered: false,
    hotelCode: 'VH2001',
    cities: ['云隐'],
    intro: '山珍与炭烤，17:30至20:30供应。',
    look: 'food/chicken',
  },
  {
    name: '望川大酒店下午茶套餐',
    price: 128,
    credit: 0,
    before: 168,
    sold: 893,
    delivered: false,
    hotelCode: 'VH2002',
    cities: ['霁城'],
    intro: '江景位，两人份，含擂茶和社饭团。',
    look: 'goods/pot',
  },
  {
    name: '松间堂私汤90分钟',
    price: 158,
    credit: 0,
    before: 218,
    sold: 2204,
    delivered: false,
    hotelCode: 'VH2004',
    cities: ['松泉'],
    intro: '含浴袍、温泉蛋和一壶松针茶。',
    look: 'hotel/courtyard',
  },
  {
    name: '望川手工月饼礼盒',
    price: 168,
    credit: 50,
    before: 238,
    sold: 3120,
    delivered: true,
    hotelCode: 'VH2002',
    cities: ['霁城', '全国发货'],
    intro: '火腿、玫瑰、椒盐三味，每盒八枚。',
    look: 'goods/cakes',
  },
  {
    name: '揽云同款乳胶枕',
    price: 199,
    credit: 0,
    before: 299,
    sold: 1788,
    delivered: true,
    hotelCode: 'VH2001',
    cities: ['全国发货'],
    intro: '客人总问的那只枕头，高低两种可选。',
    look: 'room/',
  },
  {
    name: '听竹轩竹纤维毛巾三条装 国庆特惠加赠同款浴巾与帆布收纳袋',
    price: 59,
    credit: 0,
    before: 79,
    sold: 2456,
    delivered: true,
    hotelCode: 'VH2008',
    cities: ['全国发货'],
    intro: '篁坪竹海的竹子，越洗越软。',
    look: 'goods/cloth',
  },
  {
    name: '月汀湖双人骑行套餐',
    price: 88,
    credit: 0,
    before: 120,
    sold: 640,
    gone: true,
    delivered: false,
    hotelCode: 'VH2009',
    cities: ['月汀'],
    intro: '双人自行车半天，送两杯湖畔柠檬茶。',
    look: 'view/lake',
  },
  {
    name: '积分兑换 手绘团扇',
    price: 0,
    credit: 800,
    before: 45,
    sold: 5210,
    delivered: true,
    hotelCode: 'VH2002',
    cities: ['全国包邮'],
    intro: '扇面画着望川楼，竹柄刻着你的姓。',
    look: 'goods/fan',
  },
]

export const goods: Goods[] = fixed(
  goodsFacts.map(({ before, look, gone, ...facts }, index) => {
    const id = `${4001 + index}`
    const pictures = looks(id, look, 3)
    return {
      ...facts,
      id,
      goodsId: `8${id}`,
      logo: pictures[0]!,
      pictures,
      proposedPrice: before,
      stock: gone ? 0 : 200 + index * 35,
    }
  }),
)
