import { settings } from '@/settings'

/** A filter of a list. The text is shown, the value sent; `null` means no filter. */
export interface SearchOption {
  text: string
  value: string | null
}

export interface SortOption {
  text: string
  /** The direction and the column. */
  value: string
  ascs?: string
  descs?: string
}

const all: SearchOption = { text: '全部', value: null }

const sort: SortOption[] = [
  { text: '价格最低', value: 'ascs,per_capita_price', ascs: 'per_capita_price' },
  { text: '价格最高', value: 'descs,per_capita_price', descs: 'per_capita_price' },
  { text: '距离优先', value: 'ascs,distance', ascs: 'distance' },
]

const TQVHotel: SearchOption[] = [
  all,
  { text: '经济型', value: '2' },
  { text: '舒适/三星', value: '3' },
  { text: '高档/四星', value: '4' },
  { text: '豪华/五星', value: '5' },
]

const shop: SearchOption[] = [
  all,
  { text: '商场', value: '060100' },
  { text: '购物中心', value: '060101' },
  { text: '普通商场', value: '060102' },
  { text: '免税品店', value: '060103' },
  { text: '旅游商店', value: '060104' },
]

const eat: SearchOption[] = [
  all,
  { text: '中餐厅', value: '0501' },
  { text: '外国餐厅', value: '0502' },
  { text: '快餐厅', value: '0503' },
  { text: '休闲餐饮场所', value: '0504' },
  { text: '咖啡厅', value: '0505' },
  { text: '茶艺馆', value: '0506' },
  { text: '冷饮店', value: '0507' },
  { text: '糕饼店', value: '0508' },
  { text: '甜品店', value: '0509' },
]

const play: SearchOption[] = [
  all,
  { text: '娱乐场所', value: '080300' },
  { text: '夜总会', value: '080301' },
  { text: 'KTV', value: '080302' },
  { text: '迪厅', value: '080303' },
  { text: '酒吧', value: '080304' },
  { text: '游戏厅', value: '080305' },
  { text: '棋牌室', value: '080306' },
  { text: '博彩中心', value: '080307' },
  { text: '网吧', value: '080308' },
  { text: '赛车场所', value: '080311' },
  { text: '生态公园', value: '080309' },
  { text: '俱乐部', value: '080310' },
]

const tour: SearchOption[] = [
  all,
  { text: '汽车露营基地', value: '02' },
  { text: '低空航空', value: '03' },
  { text: '地学', value: '04' },
  { text: '研学', value: '05' },
  { text: '天文', value: '06' },
  { text: '旅游学校', value: '07' },
  { text: '游客集散中心', value: '08' },
  { text: '特色街区', value: '09' },
]

export const searchOptions = {
  /** The area and the position for lists if no city is chosen, or if the phone can't be located. */
  areaCode: settings.AREA_CODE,
  location: { latitude: settings.LATITUDE, longitude: settings.LONGITUDE },
  sort,
  TQVHotel,
  shop,
  eat,
  play,
  tour,
} as const
