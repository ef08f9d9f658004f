import { picture } from '../server/addresses'
import { areas, type Area } from './areas'
import { fixed } from './fixed'
import type { Place } from './places'

/** The merchant under which all stores of the platform sell. */
export const merchantId = '900'

/** A store of the platform's shop. */
export interface Store extends Place {
  subMchId: string
  name: string
  logo: string
  areaCode: string
  address: string
  phone: string[]
}

const store = (
  subMchId: string,
  name: string,
  areaName: Area['name'],
  address: string,
  [latitude, longitude]: [number, number],
): Store => {
  const { areaCode, fullName } = areas.find((one) => one.name === areaName) as Area
  return {
    subMchId,
    name,
    logo: picture(`store/${subMchId}.png`),
    areaCode,
    address: `霁川市${fullName}${address}`,
    phone: [`0850-5577${subMchId}`],
    latitude,
    longitude,
  }
}

export const stores = fixed([
  store('901', '霁川好物馆', '霁城', '府前街道望川路26号', [27.7194, 109.1916]),
  store('902', '云隐茶农合作社', '云隐', '雾屏镇茶园村3号', [27.9043, 108.7195]),
  store('903', '松泉老染坊', '松泉', '暖水镇古镇东街58号', [27.9845, 109.2258]),
  store('904', '鹿溪户外俱乐部', '鹿溪', '鸣涧镇溪口村90号', [27.5387, 108.8291]),
  store('905', '禾岭研学营地', '禾岭', '稻香镇上寨村8号', [27.6941, 108.9033]),
])

/** What is sold on the platform: 1 ticket, 3 voucher, 4 hotel room, 5 goods, 8 study tour. Money in fen. */
export interface Product {
  id: string
  name: string
  businessTypeId: '1' | '3' | '4' | '5' | '8'
  saleMerchantId: string
  saleSubMchId: string
  subMchId: string
  subMchName: string
  areaCode: string
  productCoverUrl: string
  pictureUrl: string[]
  labels: { name: string }[]
  currentPrice: number
  originalCost: number
  purchasedNumber: number
  intro: string
}

interface ProductFacts {
  type: Product['businessTypeId']
  store: string
  name: string
  yuan: number
  before: number
  sold: number
  labels: string[]
  intro: string
  /** Folder and subject of its pictures. */
  look: string
}

const productFacts: ProductFacts[] = [
  {
    type: '5',
    store: '902',
    name: '云隐山高山绿茶 明前 250克',
    yuan: 168,
    before: 198,
    sold: 3421,
    labels: ['霁川好礼', '当季新茶'],
    intro: '海拔1200米茶园手采，清明前一芽一叶。',
    look: 'goods/tin',
  },
  {
    type: '5',
    store: '902',
    name: '云雾红茶礼盒 50克×4',
    yuan: 128,
    before: 158,
    sold: 1876,
    labels: ['霁川好礼'],
    intro: '松柴慢焙，入口有蜜香。',
    look: 'goods/pot',
  },
  {
    type: '5',
    store: '901',
    name: '老街酥饼礼盒 八枚装',
    yuan: 39.9,
    before: 49.9,
    sold: 5230,
    labels: ['地道小吃'],
    intro: '椒盐、芝麻、玫瑰三味，油纸手包。',
    look: 'goods/cakes',
  },
  {
    type: '5',
    store: '901',
    name: '霁川擂茶粉 核桃芝麻味',
    yuan: 32.8,
    before: 42,
    sold: 2984,
    labels: ['地道小吃', '早餐'],
    intro: '十二味谷物现磨，冲水即饮。',
    look: 'goods/tin',
  },
  {
    type: '5',
    store: '901',
    name: '篁坪竹海野蜂蜜 500克',
    yuan: 58,
    before: 72,
    sold: 1640,
    labels: ['山货'],
    intro: '一年只割一次蜜，带一点竹叶的清气。',
    look: 'goods/honey',
  },
  {
    type: '5',
    store: '903',
    name: '蓝染方巾 手作款',
    yuan: 69,
    before: 89,
    sold: 732,
    labels: ['非遗', '手作'],
    intro: '板蓝根天然染料，每一条的花纹都不一样。',
    look: 'goods/cloth',
  },
  {
    type: '5',
    store: '903',
    name: '布老虎 手缝款',
    yuan: 36,
    before: 45,
    sold: 1208,
    labels: ['非遗', '伴手礼'],
    intro: '古镇绣娘手缝，每一只的表情都不一样。',
    look: 'goods/tiger',
  },
  {
    type: '3',
    store: '904',
    name: '鹿溪峡谷漂流体验券',
    yuan: 138,
    before: 168,
    sold: 4102,
    labels: ['夏日玩水'],
    intro: '含漂流、保险和热姜茶，节假日通用。',
    look: 'view/karst',
  },
  {
    type: '3',
    store: '903',
    name: '古镇染坊体验券 单人',
    yuan: 88,
    before: 108,
    sold: 956,
    labels: ['亲子', '手作'],
    intro: '两小时学会扎染，成品当天带走。',
    look: 'goods/cloth',
  },
  {
    type: '1',
    store: '901',
    name: '霁川古城夜游船票',
    yuan: 68,
    before: 88,
    sold: 6120,
    labels: ['夜游'],
    intro: '40分钟看完两江四桥，每晚六班。',
    look: 'view/town',
  },
  {
    type: '8',
    store: '905',
    name: '梯田里的一粒米 两天一夜研学营',
    yuan: 598,
    before: 698,
    sold: 386,
    labels: ['研学', '亲子'],
    intro: '插秧、碾米、做社饭，8至12岁独立参加。',
    look: 'view/terraces',
  },
  {
    type: '8',
    store: '905',
    name: '溶洞小小地质师 一日营',
    yuan: 268,
    before: 298,
    sold: 517,
    labels: ['研学'],
    intro: '跟着地质老师进青崖洞天，认识石头的年纪。',
    look: 'view/pillars',
  },
]

const looks = (id: string, look: string, count: number) => {
  const [folder, subject] = look.split('/')
  return Array.from({ length: count }, (_, number) => picture(`${folder}/${id}-${number}-${subject}.jpg`))
}

export const products: Product[] = fixed(
  productFacts.map(({ type, store, name, yuan, before, sold, labels, intro, look }, index) => {
    const id = `${3001 + index}`
    const { areaCode, name: subMchName } = stores.find(({ subMchId }) => subMchId === store) as Store
    const pictureUrl = looks(id, look, 3)
    return {
      id,
      name,
      businessTypeId: type,
      saleMerchantId: merchantId,
      saleSubMchId: store,
      subMchId: store,
      subMchName,
      areaCode,
      productCoverUrl: pictureUrl[0]!,
      pictureUrl,
      labels: labels.map((label) => ({ name: label })),
      currentPrice: Math.round(yuan * 100),
      originalCost: Math.round(before * 100),
      purchasedNumber: sold,
      intro,
    }
  }),
)

/** What the vendor's shop sells. Money in yuan, points beside it. */
export interface Goods {
  /** Its record in the operator's back end. */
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
  /** Delivered, or used at the hotel within a time. */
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
    cities: ['霁城', '全国包邮'],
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
    cities: ['全国包邮'],
    intro: '客人总问的那只枕头，高低两种可选。',
    look: 'room/',
  },
  {
    name: '听竹轩竹纤维毛巾三条装',
    price: 59,
    credit: 0,
    before: 79,
    sold: 2456,
    delivered: true,
    hotelCode: 'VH2008',
    cities: ['全国包邮'],
    intro: '篁坪竹海的竹子，越洗越软。',
    look: 'goods/cloth',
  },
  {
    name: '月汀湖双人骑行套餐',
    price: 88,
    credit: 0,
    before: 120,
    sold: 640,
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
  goodsFacts.map(({ before, look, ...facts }, index) => {
    const id = `${4001 + index}`
    const pictures = looks(id, look, 3)
    return {
      ...facts,
      id,
      goodsId: `8${id}`,
      logo: pictures[0]!,
      pictures,
      proposedPrice: before,
      stock: 200 + index * 35,
    }
  }),
)
