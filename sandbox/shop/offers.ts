import type { BusinessType, HotelFacilities, Product, RoomInfo, Sku } from '@/components/shop/products'
import { picture } from '../server'
import { day, minutes, moment } from '../world'

/** How each product of the operator's shop is sold: its rules, its specifications and its stock. */
export interface Offer extends Partial<Product> {
  /** The stock in all, or on each day. Unlimited if missing. */
  stock?: number
  /** The time slots of a day. */
  slots?: [beginTime: string, endTime: string][]
}

const NO_END = '2999-01-01 00:00:00'

/** The defaults for each kind of product. */
export const usual: Record<BusinessType, Offer> = {
  1: {
    calendarStockFirst: 1,
    returnSet: 1,
    returnDays: 1,
    expireSetting: 0,
    autoCheckDays: 3,
    purchaseQuantiyAtMost: 5,
    packageContent: '门票一张，含讲解器租借。',
    useRule: '凭核销码入场，迟到15分钟以上请到服务台改签。',
    trafficInfo: '乘旅游专线2路到古城南门，步行5分钟。',
    preferlInfo: '1.2米以下儿童免票，65岁以上半价，请带证件到窗口购买。',
  },
  3: {
    validityType: 0,
    validityBeginTime: moment(-30, '00:00:00'),
    validityEndTime: moment(180, '23:59:59'),
    returnSet: 2,
    returnDays: 7,
    packageContent: '体验一次，含器材和保险。',
    useRule: '请提前一天电话预约，到店出示核销码。',
  },
  4: {
    calendarStockFirst: 1,
    returnSet: 2,
    packageContent: '住宿一晚，含双早。',
    useRule: '14:00以后入住，次日12:00前退房。',
    trafficInfo: '离鹿溪汽车站12公里，可预约接站。',
  },
  5: { freeShipping: 0, returnSet: 2, canUseBalance: 1 },
  8: {
    needUseDate: 1,
    validityType: 1,
    validityDays: 1,
    returnSet: 1,
    returnDays: 3,
    applicablePeople: '8至12岁',
    packageContent: '含营员服、两正餐、材料和保险。',
    useRule: '集合时请带身份证或户口本。',
  },
}

/** All combinations of specifications. `price`, `stock` and `look` get the names of the chosen values. */
function choices(
  specifications: Record<string, string[]>,
  price: (...values: string[]) => number,
  stock: (...values: string[]) => number | undefined,
  look: (...values: string[]) => string,
): Pick<Product, 'specType' | 'specList' | 'skuList'> {
  let last = -10
  // The ids begin with 1 and 12: code that searches a string for the first would also find the second.
  const specList = Object.entries(specifications).map(([name, values]) => ({
    name,
    values: values.map((value) => ({ id: `${(last += 11)}`, value })),
  }))
  const combinations = specList.reduce<(typeof specList)[0]['values'][]>(
    (before, { values }) => before.flatMap((chosen) => values.map((value) => [...chosen, value])),
    [[]],
  )
  const skuList = combinations.map((chosen, index): Sku => {
    const values = chosen.map(({ value }) => value)
    const left = stock(...values)
    const currentPrice = price(...values)
    return {
      skuId: `${index + 1}`,
      specIds: chosen.map(({ id }) => id).join('|'),
      skuName: values.join('/'),
      repertoryType: left === undefined ? 0 : 1,
      surplusNum: left ?? null,
      currentPrice,
      openOriginalCost: index % 2 ? 0 : 1,
      purchasedNumber: 40 * (combinations.length - index),
      specImage: picture(look(...values)),
      pointCost: 0,
    }
  })
  return { specType: 2, specList, skuList }
}

const grams: Record<string, number> = { '250克': 16800, '500克': 31800, '1000克': 59800 }
const dyes: Record<string, string> = { 靛蓝: '1', 月白: '5', 茶褐: '9' }

const room: RoomInfo = {
  houseType: 1,
  roomArea: 32,
  personNum: 2,
  floor: '2至3层',
  toiletry: 1,
  inBreakfast: 1,
  inWifi: 1,
  inAir: 1,
  inTv: 0,
  inWindow: 1,
  kettle: 1,
  inBalcony: 1,
  bathroom: 1,
  hairDrier: 1,
  bathtub: 0,
  bathrobe: 0,
  canExtraBed: 1,
}
const facilities: HotelFacilities = {
  parkingName: '免费停车场,充电桩',
  informationName: '公共区域WIFI',
  receptionName: '行李寄存,24小时前台',
  restaurantName: '溪边餐厅,壁炉茶座',
  entertainment: '篝火晚会',
}

const holder = { needRealName: 1, limitCardDays: 1, limitCardNum: 2, limitTripMaxNum: 2 } as const

/** Sales hours that don't include the current time, and don't begin within the next hour. */
const otherHours = () =>
  moment().slice(11) < '12'
    ? { payBeginTime: '18:00', payEndTime: '22:00' }
    : { payBeginTime: '06:00', payEndTime: '10:00' }

/** By the product's id. */
export const offers = (): Record<string, Offer> => ({
  // Green tea has two specifications. Some combinations are sold out, one nearly.
  3001: {
    ...choices(
      { 规格: Object.keys(grams), 包装: ['罐装', '礼盒'] },
      (weight, packing) => grams[weight!]! + (packing === '礼盒' ? 3000 : 0),
      (weight, packing) => (packing === '礼盒' ? { '250克': 3, '1000克': 0 }[weight!] : 200),
      (weight, packing) => `goods/3001-${parseInt(weight!)}-${packing === '礼盒' ? 'pot' : 'tin'}.jpg`,
    ),
    purchaseQuantiyAtMost: 10,
    limitType: 2,
    shareAmount: 500,
  },
  3002: { freeShipping: 1, stock: 60 },
  3003: { purchaseQuantiyAtLeast: 2, purchaseQuantiyAtMost: 6, limitType: 2 },
  3004: { freeShipping: 2 },
  3005: { stock: 8, limitType: 1, purchaseQuantiyAtMost: 3 },
  3006: {
    ...choices(
      { 颜色: Object.keys(dyes) },
      () => 6900,
      (colour) => (colour === '月白' ? 0 : 12),
      (colour) => `goods/3006-${dyes[colour!]}-cloth.jpg`,
    ),
  },
  // Collected at the store.
  3007: { freeShipping: 3 },
  3008: { existEndTime: 1, saltEndTime: moment(45, '18:00:00') },
  3010: {
    appointType: 1,
    stock: 30,
    slots: [19, 20, 21].flatMap((hour): [string, string][] => [
      [`${hour}:00:00`, `${hour}:40:00`],
      [`${hour}:30:00`, `${hour + 1}:10:00`],
    ]),
  },
  3011: {
    validityDays: 2,
    stock: 24,
    aheadDays: 3,
    address: '禾岭县稻香镇上寨村梯田营地',
    startTime: day(7),
    endTime: day(60),
    calendarStockFirst: 1,
  },
  3012: { stock: 30, address: '青崖洞天游客中心', startTime: day(2), endTime: day(90) },
  3013: { stock: 6, roomInfo: room, facilities },
  3014: {
    stock: 2,
    calendarStockFirst: 0,
    purchaseQuantiyAtMost: 2,
    roomInfo: { houseType: 3, roomArea: 68, personNum: 4, floor: '1层', toiletry: 2, inWifi: 1 },
  },
  // The train requires the names of all passengers. Visitors from other areas have to ask the merchant first.
  3015: {
    stock: 80,
    limitIdDays: 7,
    limitIdNum: 4,
    idMaxNumber: 2,
    latestPayTime: '16:30',
    returnDays: 0,
    purchaserSetting: { ...holder, ageCalculationType: 1, limitAgeRanges: [{ min: 18, max: 70 }] },
    visitorSetting: holder,
    areaSwitch: 1,
    areaCodes: [{ areaName: '云隐县' }, { areaName: '篁坪县' }],
  },
  3016: { stock: 50, ...otherHours() },
  3017: { stock: 0 },
  3018: { status: 0 },
  3019: { stock: 60, saltBeginTime: minutes(1) },
  3020: { saltEndTime: moment(-12, '00:00:00') },
  3021: { authed: 1, procureVo: { status: 1, authStatus: 0, customerMchName: '霁川文创工坊' } },
  // An incomplete record, as some merchants leave it.
  3022: {
    pictureUrl: [],
    productCoverUrl: null,
    coverUrl: null,
    labels: [],
    openOriginalCost: 0,
    pictureTextInfo: null,
    freeShipping: null,
    returnSet: null,
    purchaseQuantiyAtLeast: 0,
    canUseBalance: 0,
  },
  3023: { freeShipping: 3, purchaseQuantiyAtMost: 1, limitType: 2, canUseBalance: 0 },
  3024: { needUseDate: 1, validityType: 2, stock: 40, calendarStockFirst: 1 },
  // Study tours, each on sale for some weeks.
  ...Object.fromEntries(
    [3029, 3030, 3031, 3032, 3033, 3034, 3035, 3036, 3037].map((id, index): [number, Offer] => [
      id,
      { stock: 20, startTime: day(1 + index * 3), endTime: day(48 + index * 4) },
    ]),
  ),
})

export const saleAlways = { saltBeginTime: moment(-60, '08:00:00'), saltEndTime: NO_END }
