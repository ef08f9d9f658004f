/*
 * Builds the shop's products from a table of facts, with the study tours appended from a shorter
 * table of their own. Each fact names its store, which supplies the merchant, the store's name and
 * the area code. Prices are written in yuan and converted to fen once, in the last step. That step
 * also assigns the ids by position and freezes the list, so it must stay the only place where
 * products are made.
 */
import { productKinds } from '@/components/shop/orderDictionary'
import type { BusinessType } from '@/components/shop/products'
import { fixed } from './fixed'
import { looks, stores, type Store } from './shop'

/** A product of the platform's shop. Money in fen. */
export interface Product {
  /**
   * A string of digits, counted from 3001 in the order of the facts.
   */
  id: string
  name: string
  businessTypeId: BusinessType
  /** "03": a tour bus; "08": a course for classes, which the shop lists only among the study tours. */
  category?: string
  /**
   * The merchant that the store belongs to, looked up in `stores`. The two ids after it are the
   * store's own and are equal for all products here.
   */
  saleMerchantId: string
  saleSubMchId: string
  subMchId: string
  subMchName: string
  /**
   * The area of the store, not of the place that the product is about: both buses from 霁城 have the
   * area of store 901, wherever they go.
   */
  areaCode: string
  /**
   * The same address as the first entry of `pictureUrl`.
   */
  productCoverUrl: string
  pictureUrl: string[]
  labels: { name: string }[]
  /**
   * Can be 0: the hand-drawn map of the old town is free.
   */
  currentPrice: number
  /**
   * Not always above `currentPrice`. It is equal for products without a reduction, such as the
   * light show ticket at 48 yuan, and 0 for the notebook, which costs 49.5 yuan.
   */
  originalCost: number
  /**
   * The fixed starting figure from the facts. The record is frozen, so sales in the sandbox can't
   * be added to it here.
   */
  purchasedNumber: number
  intro: string
}

/**
 * One row of the table, before ids, store details and fen are filled in.
 */
interface ProductFacts {
  type: Product['businessTypeId']
  category?: string
  /**
   * The `subMchId` of an entry in `stores`, not its merchant id.
   */
  store: string
  name: string
  /**
   * The price in yuan, with decimals where needed, such as 39.9.
   */
  yuan: number
  /**
   * The earlier price in yuan. Study tours don't list one: they get `yuan + 30`, so 218 becomes
   * 248.
   */
  before: number
  sold: number
  /**
   * Plain names, which become `{ name }` objects in the product. The list may be empty, and so may
   * `intro`.
   */
  labels: string[]
  intro: string
  /** The folder and subject of its pictures. */
  look: string
}

/** Study tours of half a day or a day for a class of children. There are enough for a second page. */
const studyTours: [name: string, store: string, yuan: number, sold: number, view: string][] = [
  ['蓝染小匠人', '903', 218, 342, 'bridge'],
  ['茶山小当家', '902', 188, 275, 'tea'],
  ['鹿溪水质小侦探', '904', 238, 164, 'waterfall'],
  ['古城墙测绘课', '905', 168, 431, 'temple'],
  ['竹海造纸课', '905', 98, 518, 'bamboo'],
  ['风雨桥榫卯课', '903', 128, 209, 'bridge'],
  ['星空下的梯田', '905', 458, 96, 'terraces'],
  ['博物馆小探方', '905', 198, 377, 'town'],
  ['傩面里的故事', '903', 88, 640, 'festival'],
]

/**
 * The rows cover ordinary and unusual cases: a free product, one with nothing sold yet, one with a
 * very long name and no intro or labels, and prices with decimals. The 28 rows written out here
 * become 3001 to 3028, and the nine study tours follow as 3029 to 3037. A row added before the
 * study tours therefore moves their ids.
 */
const productFacts: ProductFacts[] = [
  {
    type: productKinds.GOODS,
    store: '902',
    name: '云隐山高山绿茶 明前',
    yuan: 168,
    before: 198,
    sold: 3421,
    labels: ['霁川好礼', '当季新茶'],
    intro: '海拔1200米茶园手采，清明前一芽一叶。',
    look: 'goods/tin',
  },
  {
    type: productKinds.GOODS,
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
    type: productKinds.GOODS,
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
    type: productKinds.GOODS,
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
    type: productKinds.GOODS,
    store: '901',
    name: '篁坪竹海野蜂蜜 500克 深山崖蜜一年一割 赠木勺与礼品袋',
    yuan: 58,
    before: 72,
    sold: 1640,
    labels: ['山货'],
    intro: '一年只割一次蜜，带一点竹叶的清气。',
    look: 'goods/honey',
  },
  {
    type: productKinds.GOODS,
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
    type: productKinds.GOODS,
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
    type: productKinds.VOUCHER,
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
    type: productKinds.VOUCHER,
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
    type: productKinds.TICKET,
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
    type: productKinds.TOUR,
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
    type: productKinds.TOUR,
    store: '905',
    name: '溶洞小小地质师 一日营',
    yuan: 268,
    before: 298,
    sold: 517,
    labels: ['研学'],
    intro: '跟着地质老师进青崖洞天，认识石头的年纪。',
    look: 'view/pillars',
  },
  {
    type: productKinds.HOTEL,
    store: '904',
    name: '溪口木屋 双床房',
    yuan: 368,
    before: 428,
    sold: 812,
    labels: ['溪景', '含早餐'],
    intro: '推窗就是鹿溪，木屋里有壁炉和毛毯。',
    look: 'room/',
  },
  {
    type: productKinds.HOTEL,
    store: '905',
    name: '上寨梯田客栈 家庭套房',
    yuan: 458,
    before: 458,
    sold: 203,
    labels: ['亲子'],
    intro: '两间卧房连着晒谷的露台，清晨看云漫过田埂。',
    look: 'room/',
  },
  {
    type: productKinds.TICKET,
    store: '902',
    name: '云隐茶园小火车票',
    yuan: 35,
    before: 45,
    sold: 2260,
    labels: ['亲子', '实名购票'],
    intro: '红色小火车绕茶山一圈，三站可上可下。',
    look: 'view/tea',
  },
  {
    type: productKinds.TICKET,
    store: '901',
    name: '望川楼灯光秀观景票',
    yuan: 48,
    before: 48,
    sold: 1420,
    labels: ['夜游'],
    intro: '登楼看满城灯火，每天限时开售。',
    look: 'view/festival',
  },
  {
    type: productKinds.GOODS,
    store: '901',
    name: '手绘城门团扇',
    yuan: 45,
    before: 58,
    sold: 3600,
    labels: ['伴手礼'],
    intro: '扇面画着霁川四座城门，竹柄可刻字。',
    look: 'goods/fan',
  },
  {
    type: productKinds.GOODS,
    store: '903',
    name: '苗银手镯 旧款',
    yuan: 299,
    before: 359,
    sold: 88,
    labels: ['非遗'],
    intro: '老银匠的收山之作。',
    look: 'goods/silver',
  },
  {
    type: productKinds.GOODS,
    store: '902',
    name: '头采明前茶 限量罐装 100克',
    yuan: 268,
    before: 328,
    sold: 0,
    labels: ['限时开售'],
    intro: '今年第一锅茶，只有六十罐。',
    look: 'goods/tin',
  },
  {
    type: productKinds.GOODS,
    store: '901',
    name: '年货礼盒 社饭香肠双拼',
    yuan: 158,
    before: 198,
    sold: 2045,
    labels: ['年货'],
    intro: '腊月里现做现发。',
    look: 'goods/cakes',
  },
  {
    type: productKinds.GOODS,
    store: '906',
    name: '云海香薰蜡烛',
    yuan: 88,
    before: 98,
    sold: 410,
    labels: ['文创'],
    intro: '松针、苔藓和雨后的石头，是云隐山早晨的味道。',
    look: 'goods/vase',
  },
  {
    type: productKinds.GOODS,
    store: '906',
    name: '青崖洞天石纹笔记本（内页为再生竹浆纸，附一张手绘溶洞地图、两枚书签和一只帆布笔袋）',
    yuan: 49.5,
    before: 0,
    sold: 17,
    labels: [],
    intro: '',
    look: 'goods/embroidery',
  },
  {
    type: productKinds.GOODS,
    store: '901',
    name: '古城手绘地图 免费领取',
    yuan: 0,
    before: 12,
    sold: 9820,
    labels: ['免费'],
    intro: '一张纸走遍四座城门。',
    look: 'view/town',
  },
  {
    type: productKinds.VOUCHER,
    store: '904',
    name: '松涛温泉夜场券',
    yuan: 98,
    before: 128,
    sold: 1502,
    labels: ['温泉', '需选日期'],
    intro: '17:00以后入场，含浴巾和一碗姜撞奶。',
    look: 'view/snowfield',
  },
  {
    type: productKinds.TICKET,
    category: '03',
    store: '901',
    name: '旅游大巴 霁城—云隐山 往返',
    yuan: 60,
    before: 80,
    sold: 3870,
    labels: ['直达景区'],
    intro: '每天7:30从古城南门发车，17:00返程。',
    look: 'view/pillars',
  },
  {
    type: productKinds.TICKET,
    category: '03',
    store: '901',
    name: '旅游大巴 霁城—鹿溪峡谷 往返',
    yuan: 50,
    before: 50,
    sold: 1930,
    labels: ['直达景区'],
    intro: '每天8:00从古城南门发车，16:30返程。',
    look: 'view/karst',
  },
  {
    type: productKinds.TICKET,
    category: '03',
    store: '904',
    name: '环湖观光巴士 月汀湖随上随下',
    yuan: 20,
    before: 25,
    sold: 5480,
    labels: ['随上随下'],
    intro: '十二站环湖一圈，一票坐一天。',
    look: 'view/lake',
  },
  {
    type: productKinds.VOUCHER,
    store: '902',
    name: '茶山采茶炒茶体验券 双人',
    yuan: 128,
    before: 168,
    sold: 1120,
    labels: ['亲子', '手作'],
    intro: '跟着茶农采一篓鲜叶，炒好的茶当天带走。',
    look: 'view/tea',
  },
  ...studyTours.map(([name, store, yuan, sold, view]) => ({
    type: productKinds.TOUR,
    category: '08',
    store,
    name,
    yuan,
    before: yuan + 30,
    sold,
    labels: ['研学'],
    intro: '老师带队，二十人成班，材料和保险都在内。',
    look: `view/${view}`,
  })),
]

/**
 * `index` counts through the joined list, so study tours and other products share one run of ids.
 * `fixed` also freezes the nested arrays and labels; its type still allows writing, but an
 * assignment throws at run time.
 */
export const products: Product[] = fixed(
  productFacts.map(({ type, category, store, name, yuan, before, sold, labels, intro, look }, index) => {
    // The id is also passed to `looks` for the pictures, so a product that changes its position
    // changes both.
    const id = `${3001 + index}`
    // The store's `name` is renamed because `name` is already the product's. A store number that
    // isn't in `stores` throws here on import, as the cast only satisfies the compiler.
    const { areaCode, merchantId, name: subMchName } = stores.find(({ subMchId }) => subMchId === store) as Store
    // `look` joins folder and subject with a slash, such as `goods/tin`. For hotel rooms it is
    // just `room/`, with nothing after the slash. The list must not come back empty, because its
    // first entry becomes the cover.
    const pictureUrl = looks(id, look, 3)
    // `Math.round` removes the tiny fractions that multiplying decimals can leave, so that fen are
    // whole numbers: 39.9 yuan becomes 3990 and 49.5 becomes 4950. `category` is present but
    // `undefined` for rows without one.
    return {
      id,
      name,
      businessTypeId: type,
      category,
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
