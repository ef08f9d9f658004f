import { picture } from '../server/addresses'
import { areas, type Area } from './areas'
import { fixed } from './fixed'
import type { Place } from './places'

export interface Restaurant extends Place {
  storeId: string
  storeName: string
  /** A category of the filter bars: "0501" Chinese, "0504" casual, "0505" coffee, "0506" tea, "0509" sweets. */
  storeType: string
  typeName: string
  areaCode: string
  areaName: string
  address: string
  telephone: string
  businessTime: string
  businessStartTime: string
  businessEndTime: string
  /** Yuan for one person. */
  perCapitaPrice: number
  coverPath: string
  detailPath: string[]
  /** 1: among the picks. */
  recommendFlag: 0 | 1
  introduce: string
}

const typeNames = { '0501': '中餐厅', '0504': '休闲餐饮', '0505': '咖啡厅', '0506': '茶艺馆', '0509': '甜品店' }

type Facts = [
  name: string,
  type: keyof typeof typeNames,
  area: Area['name'],
  at: [latitude: number, longitude: number],
  address: string,
  hours: [string, string],
  price: number,
  introduce: string,
]

const facts: Facts[] = [
  [
    '望川楼社饭馆',
    '0501',
    '霁城',
    [27.7183, 109.1908],
    '府前街道望川路33号',
    ['10:30', '21:00'],
    52,
    '蒿菜社饭每天只蒸六桶，配一碗米汤刚刚好。',
  ],
  [
    '巷子里米豆腐',
    '0504',
    '霁城',
    [27.7169, 109.1893],
    '府前街道染坊巷2号',
    ['07:00', '20:00'],
    12,
    '三代人一口锅，酸萝卜自己舀。',
  ],
  [
    '江岸灯火咖啡',
    '0505',
    '霁城',
    [27.7211, 109.1962],
    '府前街道江岸路21号',
    ['09:30', '23:00'],
    32,
    '二楼靠窗能看见整条江的灯。',
  ],
  [
    '雾屏石板菌火锅',
    '0501',
    '云隐',
    [27.9061, 108.7088],
    '雾屏镇揽云路27号',
    ['11:00', '21:30'],
    88,
    '当天采的菌子，锅底只放姜和盐。',
  ],
  [
    '云上茶亭',
    '0506',
    '云隐',
    [27.9102, 108.6971],
    '雾屏镇索道上站旁',
    ['08:00', '17:00'],
    38,
    '坐在云边喝一杯高山绿茶。',
  ],
  [
    '溪口酸汤鱼',
    '0501',
    '鹿溪',
    [27.5377, 108.8301],
    '鸣涧镇溪口村76号',
    ['10:30', '20:30'],
    68,
    '番茄和毛辣果发酵的红酸汤，鱼是溪里养的。',
  ],
  [
    '七井豆花',
    '0504',
    '松泉',
    [27.9839, 109.2269],
    '暖水镇古镇西街12号',
    ['06:30', '14:00'],
    10,
    '井水点的豆花，卖完就关门。',
  ],
  [
    '松间小馆',
    '0501',
    '松泉',
    [27.9957, 109.2396],
    '暖水镇松谷路26号',
    ['11:00', '22:00'],
    76,
    '温泉蛋和松针熏鸡是招牌。',
  ],
  [
    '洞口农家院',
    '0501',
    '青崖',
    [28.1706, 109.1853],
    '石门镇洞口村11号',
    ['10:00', '20:00'],
    45,
    '柴火灶炒腊肉，蔬菜就在院子后面。',
  ],
  [
    '上寨长桌饭',
    '0501',
    '禾岭',
    [27.6944, 108.9038],
    '稻香镇上寨村1号',
    ['11:30', '19:30'],
    58,
    '三十米长的桌子，客人和寨里人坐在一起吃。',
  ],
  [
    '听竹山房',
    '0506',
    '篁坪',
    [28.0319, 108.4196],
    '听竹镇竹海大道15号',
    ['09:00', '18:00'],
    48,
    '竹筒饭要提前半小时点，先喝茶不急。',
  ],
  [
    '月牙洲甜水铺',
    '0509',
    '月汀',
    [27.4049, 109.0437],
    '汀洲街道环湖东路70号',
    ['10:00', '21:30'],
    22,
    '桂花冰粉和莲子羹，骑累了进来坐坐。',
  ],
]

export const restaurants: Restaurant[] = fixed(
  facts.map(
    ([storeName, storeType, areaName, [latitude, longitude], address, [opens, closes], price, introduce], index) => {
      const storeId = `${7001 + index}`
      const { areaCode, fullName } = areas.find((one) => one.name === areaName) as Area
      return {
        storeId,
        storeName,
        storeType,
        typeName: typeNames[storeType],
        areaCode,
        areaName: fullName,
        address,
        telephone: `0850-557${storeId}`,
        businessTime: `${opens}-${closes}`,
        businessStartTime: opens,
        businessEndTime: closes,
        perCapitaPrice: price,
        latitude,
        longitude,
        coverPath: picture(`food/${storeId}.jpg`),
        detailPath: [1, 2, 3].map((number) => picture(`food/${storeId}-${number}.jpg`)),
        recommendFlag: index % 3 ? 0 : 1,
        introduce,
      }
    },
  ),
)
