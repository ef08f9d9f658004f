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

type ProductFacts = [
  type: Product['businessTypeId'],
  storeId: string,
  name: string,
  yuan: number,
  before: number,
  sold: number,
  labels: string[],
  intro: string,
]

const productFacts: ProductFacts[] = [
  [
    '5',
    '902',
    '云隐山高山绿茶 明前 250克',
    168,
    198,
    3421,
    ['霁川好礼', '当季新茶'],
    '海拔1200米茶园手采，清明前一芽一叶。',
  ],
  ['5', '902', '云雾红茶礼盒 50克×4', 128, 158, 1876, ['霁川好礼'], '松柴慢焙，入口有蜜香。'],
  ['5', '901', '老街米豆腐 真空装 6袋', 39.9, 49.9, 5230, ['地道小吃'], '附红油和酸萝卜，开水烫三分钟就能吃。'],
  ['5', '901', '霁川擂茶粉 核桃芝麻味', 32.8, 42, 2984, ['地道小吃', '早餐'], '十二味谷物现磨，冲水即饮。'],
  ['5', '901', '篁坪冬笋干 500克', 58, 72, 1640, ['山货'], '十一月的嫩笋，柴火烘干，炖肉最香。'],
  ['5', '903', '蓝染方巾 手作款', 69, 89, 732, ['非遗', '手作'], '板蓝根天然染料，每一条的花纹都不一样。'],
  ['5', '903', '傩面木雕冰箱贴 一对', 36, 45, 1208, ['非遗', '伴手礼'], '老匠人手绘，开山和土地公凑成一对。'],
  ['3', '904', '鹿溪峡谷漂流体验券', 138, 168, 4102, ['夏日玩水'], '含漂流、保险和热姜茶，节假日通用。'],
  ['3', '903', '古镇染坊体验券 单人', 88, 108, 956, ['亲子', '手作'], '两小时学会扎染，成品当天带走。'],
  ['1', '901', '霁川古城夜游船票', 68, 88, 6120, ['夜游'], '40分钟看完两江四桥，每晚六班。'],
  [
    '8',
    '905',
    '梯田里的一粒米 两天一夜研学营',
    598,
    698,
    386,
    ['研学', '亲子'],
    '插秧、碾米、做社饭，8至12岁独立参加。',
  ],
  ['8', '905', '溶洞小小地质师 一日营', 268, 298, 517, ['研学'], '跟着地质老师进青崖洞天，认识石头的年纪。'],
]

export const products: Product[] = fixed(
  productFacts.map(([businessTypeId, subMchId, name, yuan, before, purchasedNumber, labels, intro], index) => {
    const id = `${3001 + index}`
    const { areaCode, name: subMchName } = stores.find((one) => one.subMchId === subMchId) as Store
    return {
      id,
      name,
      businessTypeId,
      saleMerchantId: merchantId,
      saleSubMchId: subMchId,
      subMchId,
      subMchName,
      areaCode,
      productCoverUrl: picture(`product/${id}.jpg`),
      pictureUrl: [1, 2, 3].map((number) => picture(`product/${id}-${number}.jpg`)),
      labels: labels.map((label) => ({ name: label })),
      currentPrice: Math.round(yuan * 100),
      originalCost: Math.round(before * 100),
      purchasedNumber,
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

type GoodsFacts = [string, number, number, number, number, boolean, string, string[], string]

const goodsFacts: GoodsFacts[] = [
  ['揽云酒店双人自助晚餐', 198, 0, 276, 1520, false, 'VH2001', ['云隐'], '山珍与炭烤，17:30至20:30供应。'],
  ['望川大酒店下午茶套餐', 128, 0, 168, 893, false, 'VH2002', ['霁城'], '江景位，两人份，含擂茶和社饭团。'],
  ['松间堂私汤90分钟', 158, 0, 218, 2204, false, 'VH2004', ['松泉'], '含浴袍、温泉蛋和一壶松针茶。'],
  ['望川手工月饼礼盒', 168, 50, 238, 3120, true, 'VH2002', ['霁城', '全国包邮'], '火腿、玫瑰、椒盐三味，每盒八枚。'],
  ['揽云同款乳胶枕', 199, 0, 299, 1788, true, 'VH2001', ['全国包邮'], '客人总问的那只枕头，高低两种可选。'],
  ['听竹轩竹纤维毛巾三条装', 59, 0, 79, 2456, true, 'VH2008', ['全国包邮'], '篁坪竹海的竹子，越洗越软。'],
  ['月汀湖双人骑行套餐', 88, 0, 120, 640, false, 'VH2009', ['月汀'], '双人自行车半天，送两杯湖畔柠檬茶。'],
  ['积分兑换 霁川帆布袋', 0, 800, 45, 5210, true, 'VH2002', ['全国包邮'], '印着望川楼的厚帆布袋，装得下一台电脑。'],
]

export const goods: Goods[] = fixed(
  goodsFacts.map(([name, price, credit, proposedPrice, sold, delivered, hotelCode, cities, intro], index) => ({
    id: `${4001 + index}`,
    goodsId: `${84001 + index}`,
    name,
    logo: picture(`goods/${4001 + index}.jpg`),
    pictures: [1, 2, 3].map((number) => picture(`goods/${4001 + index}-${number}.jpg`)),
    price,
    credit,
    proposedPrice,
    stock: 200 + index * 35,
    sold,
    delivered,
    hotelCode,
    cities,
    intro,
  })),
)
