import type { ShopGoods, ShopStore, SkuRecord, StockEntry } from '@/pages/shopPKG/marlix/records'
import { refuse, state } from '../server'
import { day, findHotel, goods, moment, type Goods } from '../world'

/** How the vendor's goods are sold, and their stock. */

export const GROUP_CODE = 'VELMORA'

type Spec = [name: string, values: Record<string, string>]

interface Combination {
  /** The ids of its values. */
  values: string[]
  price: number
  stock: number
}

interface Selling {
  deliveryLimit: '' | '1' | '2' | '1,2'
  /** Other hotels at which the goods can be collected or used, besides the one that sells them. */
  alsoAt?: string[]
  specs?: Spec[]
  combinations?: Combination[]
  facts?: Partial<ShopGoods>
}

/** By the vendor's own ids. 84007 is sold out, and its record lacks fields that others have. */
const selling: Record<string, Selling> = {
  84001: {
    deliveryLimit: '',
    alsoAt: ['VH2002', 'VH2004'],
    facts: { vrDateType: 'byDays', vrBeginDay: 0, vrValidDays: 90 },
  },
  84002: { deliveryLimit: '', facts: { vrDateType: '2', vrBeginDay: 1, vrEndDate: `${day(60)} 23:59:59` } },
  84003: {
    deliveryLimit: '',
    facts: { vrType: 'tour', vrDateType: 'byDate', vrStartDate: day(), vrEndDate: '2099-12-31' },
  },
  84004: { deliveryLimit: '1,2', alsoAt: ['VH2001'] },
  // The id 1 is also a part of the ids 11 and 12.
  84005: {
    deliveryLimit: '1',
    specs: [
      ['高度', { 1: '高枕 12厘米', 2: '低枕 9厘米' }],
      ['枕套', { 11: '云白', 12: '竹青' }],
    ],
    combinations: [
      { values: ['1', '11'], price: 199, stock: 40 },
      { values: ['1', '12'], price: 209, stock: 2 },
      { values: ['2', '11'], price: 179, stock: 0 },
    ],
  },
  84006: { deliveryLimit: '1,2' },
  84007: { deliveryLimit: '', facts: { shopGoodsConfig: null, hotelList: null, pictureUrl: null } },
  84008: { deliveryLimit: '1', facts: { invoice: 'F', refund: 'F', isGetCredit: 'F' } },
}

/** The number of pieces sold since the sandbox started, by goods, or by specification if there are any. */
const sold = state<Record<string, number>>('vendorShopSold', () => ({}))
const left = (key: string, stock: number) => Math.max(0, stock - (sold.value[key] ?? 0))

export const findGoods = (id: string | number): Goods =>
  goods.find((one) => one.goodsId === `${id}` || one.id === `${id}`) ?? refuse('商品不存在或已下架')

function storeOf(hotelCode: string, turn = 0): ShopStore {
  const { name, address, phone, latitude, longitude } = findHotel(hotelCode)!
  return turn % 2
    ? { descript: name, address1: address, phone, hotelLatitude: `${latitude}`, hotelLongitude: `${longitude}` }
    : { descript: name, name, address, contact: phone, latitude, longitude }
}

/** The current record of the goods. */
export function goodsRecord(id: string | number): ShopGoods {
  const item = findGoods(id)
  const { deliveryLimit, alsoAt = [], facts } = selling[item.goodsId]!
  const hotel = findHotel(item.hotelCode)!
  const { stock } = skuRecord(item.goodsId)
  return {
    id: item.goodsId,
    name: item.name,
    logo: item.logo,
    pictureUrl: item.pictures.join(),
    price: item.price,
    credit: item.credit,
    proposedPrice: item.proposedPrice,
    stock: stock?.length ? stock.reduce((sum, one) => sum + Number(one.stock), 0) : left(item.goodsId, item.stock),
    sold: item.sold + (sold.value[item.goodsId] ?? 0),
    onUnSale: 0,
    phone: hotel.phone,
    hotelCode: hotel.code,
    hotelName: hotel.name,
    address: hotel.address,
    supplierName: '',
    latitude: hotel.latitude,
    longitude: hotel.longitude,
    srcHotelGroupLogo: '',
    hotelList: [item.hotelCode, ...alsoAt].map(storeOf),
    deliveryLimit,
    goodsType: item.delivered ? '1' : '0',
    vrType: '',
    typeId: item.delivered ? '12' : '11',
    invoice: 'T',
    refund: 'T',
    isGetCredit: 'T',
    paymentMethod: 'RMB',
    describeInfo: `<p>${item.intro}</p>${item.pictures.map((one) => `<p><img src="${one}"></p>`).join('')}`,
    exchangeKnow: item.delivered
      ? '<p>1. 签收时请当面验货。</p><p>2. 食品及贴身用品拆封后不支持无理由退换。</p>'
      : '<p>1. 请至少提前一天致电酒店预约。</p><p>2. 到店向服务员出示券码。</p><p>3. 未使用可随时申请退款。</p>',
    deliveryDescribe: deliveryLimit.includes('1') ? '<p>付款后48小时内发出，霁川市内次日送达。</p>' : '',
    shopGoodsConfig: { showSale: 'T', isSoldCustom: 'F', preStartTime: moment(-60, '00:00:00'), preEndTime: NO_END },
    ...facts,
  }
}

const NO_END = '2099-12-31 23:59:59'

/** The specifications of the goods. In a group buy, every combination has its `groupExtra`. */
export function skuRecord(id: string | number, groupExtra?: string): SkuRecord {
  const { goodsId, logo, credit, proposedPrice, pictures } = findGoods(id)
  const { specs = [], combinations = [] } = selling[goodsId]!
  return {
    skuItem: specs.map(([itemName, values]) => ({
      itemName,
      itemValue: Object.entries(values).map(([itemValueId, itemValue]) => ({ itemValueId, itemValue })),
    })),
    stock: combinations.map(({ values, price, stock }, index): StockEntry => {
      const skuId = `${goodsId}-${values.join('-')}`
      return {
        helpCode: values.join(';'),
        skuId,
        skuPicture: pictures[index] ?? logo,
        stock: left(skuId, stock),
        price,
        credit,
        goodsId,
        originalPrice: proposedPrice,
        groupExtra,
      }
    }),
  }
}

/** Takes `count` pieces from the stock, or refuses. A negative number gives them back. */
export function take(goodsId: string, skuId: string | undefined, count: number): void {
  const key = skuId ?? goodsId
  if (count > leftOf(goodsId, skuId)) refuse('库存不足')
  sold.value[key] = (sold.value[key] ?? 0) + count
}

const leftOf = (goodsId: string, skuId?: string) =>
  Number(skuId ? findSku(goodsId, skuId).stock : goodsRecord(goodsId).stock)

export const findSku = (goodsId: string, skuId: string): StockEntry =>
  skuRecord(goodsId).stock?.find((one) => one.skuId === skuId) ?? refuse('请选择商品规格')
