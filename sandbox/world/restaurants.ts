/*
 * Expands a compact list of facts into full restaurant records while the module loads. Each entry
 * is joined with its area through the short area name and with its category through the type code.
 * The id comes from the position in the list, and the phone number, the picture paths and the
 * recommendation follow from that position too. The order of the list is therefore data: a new
 * restaurant belongs at the end, or the later ones change their identity.
 */
import { picture } from '../server/addresses'
import { areas, type Area } from './areas'
import { fixed } from './fixed'
import type { Place } from './places'

export interface Restaurant extends Place {
  storeId: string
  storeName: string
  /** A category of the filter bars, by its code. */
  storeType: string
  typeName: string
  areaCode: string
  /**
   * The area's full name, not the short one by which `Facts` refers to it.
   */
  areaName: string
  address: string
  telephone: string
  /**
   * Both times in one text, such as "10:30-21:00"; the next two fields hold them separately.
   */
  businessTime: string
  businessStartTime: string
  businessEndTime: string
  /** Yuan for one person. */
  perCapitaPrice: number
  coverPath: string
  /**
   * Three pictures, numbered 1 to 3. Their paths don't contain the dish; only the cover's does.
   */
  detailPath: string[]
  /** 1: recommended. */
  recommendFlag: 0 | 1
  introduce: string
}

/**
 * The keys are strings to keep the leading zero, and they also limit what `Facts.type` accepts, so
 * a mistyped code fails the type check. Several codes, such as 0502 and 0507, have a single
 * restaurant below; without it, the category would be empty.
 */
const typeNames = {
  '0501': '中餐厅',
  '0502': '外国餐厅',
  '0503': '快餐厅',
  '0504': '休闲餐饮',
  '0505': '咖啡厅',
  '0506': '茶艺馆',
  '0507': '冷饮店',
  '0508': '糕饼店',
  '0509': '甜品店',
}

/**
 * What has to be written by hand for a restaurant. The rest is derived when `restaurants` is
 * built.
 */
interface Facts {
  name: string
  type: keyof typeof typeNames
  area: Area['name']
  at: [latitude: number, longitude: number]
  address: string
  hours: [opens: string, closes: string]
  price: number
  intro: string
  /** The dish in its pictures. */
  dish: string
}

/**
 * Sixteen entries, which get the ids 7001 to 7016 in this order.
 */
const facts: Facts[] = [
  {
    name: '望川楼社饭馆',
    type: '0501',
    area: '霁城',
    at: [27.7183, 109.1908],
    address: '府前街道望川路33号',
    hours: ['10:30', '21:00'],
    price: 52,
    intro: '蒿菜社饭每天只蒸六桶，配一碗米汤刚刚好。',
    dish: 'rice',
  },
  {
    name: '巷子里米豆腐',
    type: '0504',
    area: '霁城',
    at: [27.7169, 109.1893],
    address: '府前街道染坊巷2号',
    hours: ['07:00', '20:00'],
    price: 12,
    intro: '三代人一口锅，酸萝卜自己舀。',
    dish: 'noodles',
  },
  {
    name: '江岸灯火咖啡',
    type: '0505',
    area: '霁城',
    at: [27.7211, 109.1962],
    address: '府前街道江岸路21号',
    hours: ['09:30', '23:00'],
    price: 32,
    intro: '二楼靠窗能看见整条江的灯。',
    dish: 'sweets',
  },
  {
    name: '雾屏石板菌火锅',
    type: '0501',
    area: '云隐',
    at: [27.9061, 108.7088],
    address: '雾屏镇揽云路27号',
    hours: ['11:00', '21:30'],
    price: 88,
    intro: '当天采的菌子，锅底只放姜和盐。',
    dish: 'mushrooms',
  },
  {
    name: '云上茶亭',
    type: '0506',
    area: '云隐',
    at: [27.9102, 108.6971],
    address: '雾屏镇索道上站旁',
    hours: ['08:00', '17:00'],
    price: 38,
    intro: '坐在云边喝一杯高山绿茶。',
    dish: 'greens',
  },
  {
    name: '溪口酸汤鱼',
    type: '0501',
    area: '鹿溪',
    at: [27.5377, 108.8301],
    address: '鸣涧镇溪口村76号',
    hours: ['10:30', '20:30'],
    price: 68,
    intro: '番茄和毛辣果发酵的红酸汤，鱼是溪里养的。',
    dish: 'fish',
  },
  {
    name: '七井豆花',
    type: '0504',
    area: '松泉',
    at: [27.9839, 109.2269],
    address: '暖水镇古镇西街12号',
    hours: ['06:30', '14:00'],
    price: 10,
    intro: '井水点的豆花，卖完就关门。',
    dish: 'sweets',
  },
  {
    name: '松间小馆',
    type: '0501',
    area: '松泉',
    at: [27.9957, 109.2396],
    address: '暖水镇松谷路26号',
    hours: ['11:00', '22:00'],
    price: 76,
    intro: '温泉蛋和松针熏鸡是招牌。',
    dish: 'chicken',
  },
  {
    name: '洞口农家院柴火鸡土菜馆（青崖洞天游客中心北门店）',
    type: '0501',
    area: '青崖',
    at: [28.1706, 109.1853],
    address: '石门镇洞口村11号',
    hours: ['10:00', '20:00'],
    price: 45,
    intro: '柴火灶炒腊肉，蔬菜就在院子后面。',
    dish: 'greens',
  },
  {
    name: '上寨长桌饭',
    type: '0501',
    area: '禾岭',
    at: [27.6944, 108.9038],
    address: '稻香镇上寨村1号',
    hours: ['11:30', '19:30'],
    price: 58,
    intro: '三十米长的桌子，客人和寨里人坐在一起吃。',
    dish: 'dumplings',
  },
  {
    name: '听竹山房',
    type: '0506',
    area: '篁坪',
    at: [28.0319, 108.4196],
    address: '听竹镇竹海大道15号',
    hours: ['09:00', '18:00'],
    price: 48,
    intro: '竹筒饭要提前半小时点，先喝茶不急。',
    dish: 'rice',
  },
  {
    name: '月牙洲甜水铺',
    type: '0509',
    area: '月汀',
    at: [27.4049, 109.0437],
    address: '汀洲街道环湖东路70号',
    hours: ['10:00', '21:30'],
    price: 22,
    intro: '桂花冰粉和莲子羹，骑累了进来坐坐。',
    dish: 'sweets',
  },
  {
    name: '城墙根披萨',
    type: '0502',
    area: '霁城',
    at: [27.7238, 109.1859],
    address: '府前街道城墙路15号',
    hours: ['11:00', '22:00'],
    price: 66,
    intro: '石窑烤的，菌子和腊肉那款只有这里有。',
    dish: 'mushrooms',
  },
  {
    name: '车站牛肉粉',
    type: '0503',
    area: '霁城',
    at: [27.7279, 109.1795],
    address: '府前街道车站路6号',
    hours: ['05:30', '22:00'],
    price: 14,
    intro: '三分钟上桌，赶车来得及。',
    dish: 'noodles',
  },
  {
    name: '一口刺梨冰',
    type: '0507',
    area: '霁城',
    at: [27.7206, 109.1941],
    address: '府前街道江岸路3号',
    hours: ['10:00', '22:30'],
    price: 9,
    intro: '刺梨现榨，冰是手刨的。',
    dish: 'sweets',
  },
  {
    name: '周记桃酥',
    type: '0508',
    area: '霁城',
    at: [27.7177, 109.1886],
    address: '府前街道书院巷4号',
    hours: ['08:00', '19:00'],
    price: 16,
    intro: '猪油桃酥和云片糕，下午三点出第二炉。',
    dish: 'dumplings',
  },
]

export const restaurants: Restaurant[] = fixed(
  facts.map(({ name, type, area, at: [latitude, longitude], address, hours, price, intro, dish }, index) => {
    // The first entry gets 7001, and with it the phone number 0850-5577001 and the cover
    // food/7001-rice.jpg. The roadside services count from 7500 and use the same phone prefix, so
    // the two ranges have to stay apart.
    const storeId = `${7001 + index}`
    // The cast only quiets the compiler. An area name that `areas` doesn't have makes this
    // destructuring throw while the module loads.
    const { areaCode, fullName } = areas.find((one) => one.name === area) as Area
    // `recommendFlag` is 1 where the index is divisible by three: 0, 3, 6 and so on, hence the ids
    // 7001, 7004, 7007, up to 7016.
    return {
      storeId,
      storeName: name,
      storeType: type,
      typeName: typeNames[type],
      areaCode,
      areaName: fullName,
      address,
      telephone: `0850-557${storeId}`,
      businessTime: hours.join('-'),
      businessStartTime: hours[0],
      businessEndTime: hours[1],
      perCapitaPrice: price,
      latitude,
      longitude,
      coverPath: picture(`food/${storeId}-${dish}.jpg`),
      detailPath: [1, 2, 3].map((number) => picture(`food/${storeId}-${number}.jpg`)),
      recommendFlag: index % 3 ? 0 : 1,
      introduce: intro,
    }
  }),
)
