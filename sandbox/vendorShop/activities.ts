import type {
  BlindBox,
  BoxWinner,
  FlashResponse,
  FlashEntry,
  FlashGoods,
  FlashSlot,
} from '@/pages/shopPKG/marlix/records'
import { refuse, state } from '../server'
import { findHotel, minutes, moment } from '../world'
import { findGoods, goodsRecord } from './catalogue'

/** Flash sales and blind boxes of the vendor's shop. */

const MINUTE_MS = 60_000

interface FlashItem {
  goodsId: string
  price: number
  number: number
  purchased: number
  buyLimit: number
}

interface Slot {
  id: string
  /** The flash sale that it belongs to. */
  sale: string
  start: number
  end: number
  items: FlashItem[]
}

const item = (goodsId: string, price: number, number: number, purchased: number, buyLimit = 2): FlashItem => ({
  goodsId,
  price,
  number,
  purchased,
  buyLimit,
})

/** 7001 is running. 7002 begins five minutes after the first request. */
const slots = state<Slot[]>('vendorFlashSlots', () => {
  const now = Date.now()
  return [
    {
      id: '70011',
      sale: '7001',
      start: now - 40 * MINUTE_MS,
      end: now + 110 * MINUTE_MS,
      items: [item('84005', 129, 10, 30), item('84006', 39, 24, 76, 3), item('84002', 88, 0, 60)],
    },
    {
      id: '70021',
      sale: '7002',
      start: now + 5 * MINUTE_MS,
      end: now + 65 * MINUTE_MS,
      items: [item('84004', 128, 50, 0), item('84001', 158, 20, 0)],
    },
  ]
})

/** Lets the slots of a sale begin or end in `startsIn` or `endsIn` seconds. */
export function moveSlot(sale: string, { startsIn, endsIn }: { startsIn?: number; endsIn?: number }): void {
  for (const slot of slots.value.filter((one) => one.sale === sale)) {
    if (startsIn !== undefined) slot.start = Date.now() + startsIn * 1000
    if (endsIn !== undefined) slot.end = Date.now() + endsIn * 1000
  }
}

const statusOf = ({ start, end }: Slot) => (Date.now() < start ? '2' : Date.now() < end ? '1' : '3')

/** Lists the slots of a sale that aren't over. */
export const slotsOf = (sale: string): FlashSlot[] =>
  slots.value
    .filter((slot) => slot.sale === sale && statusOf(slot) !== '3')
    .map((slot) => ({
      id: slot.id,
      status: statusOf(slot),
      startTimeLong: slot.start,
      endTimeLong: slot.end,
      nowTimeLong: Date.now(),
    }))

const findSlot = (id: string) => slots.value.find((one) => one.id === `${id}`) ?? refuse('该场秒杀已结束')
const inWords = (time: number) => minutes((time - Date.now()) / MINUTE_MS)

export function entriesOf(slotId: string): FlashEntry[] {
  const { start, items } = findSlot(slotId)
  return items.map(({ goodsId, price, number, purchased }) => {
    const { name, logo, proposedPrice, hotelCode } = findGoods(goodsId)
    return {
      id: goodsId,
      flashLogo: logo,
      goodsName: name,
      supplierName: '',
      hotelName: findHotel(hotelCode)!.name,
      number,
      purchased,
      price,
      proposedPrice,
      startTimeLong: `${start}`,
      startTimeNew: inWords(start).slice(11, 16),
    }
  })
}

const flashRecord = ({ id, start, end }: Slot, { goodsId, price, number, buyLimit }: FlashItem): FlashGoods => ({
  id: `${id}${goodsId.slice(-2)}`,
  goodsId,
  hotelId: 0,
  timesId: id,
  price,
  credit: 0,
  number,
  buyLimit,
  startTime: inWords(start),
  endTime: inWords(end),
})

export function flashResponse(slotId: string, goodsId: string): FlashResponse {
  const slot = findSlot(slotId)
  const found = slot.items.find((one) => one.goodsId === `${goodsId}`) ?? refuse('该商品未参加本场秒杀')
  return { goods: goodsRecord(goodsId), flashGoods: flashRecord(slot, found), now: moment() }
}

/** Takes goods from a running slot by the ids in an order, or refuses. A negative `count` gives them back. */
export function takeFlash(slotId: string, flashId: string, count: number): void {
  const slot = findSlot(slotId)
  const found = slot.items.find((one) => flashRecord(slot, one).id === `${flashId}`) ?? refuse('该商品未参加本场秒杀')
  if (count > 0) {
    if (statusOf(slot) !== '1') refuse(statusOf(slot) === '2' ? '秒杀活动未开始' : '秒杀活动已结束')
    if (count > found.buyLimit) refuse(`每人限购${found.buyLimit}件`)
    if (count > found.number) refuse('手慢了，已被抢光')
  }
  found.number -= count
  found.purchased += count
}

/* ---------- blind boxes ---------- */

interface Box {
  id: string
  name: string
  price: number
  stock: number
  /** In ms, like `end`. */
  start: number
  end: number
  prizes: string[]
}

const LIMIT = 2

/** 9201 is on sale, 9202 no longer. Their times are given in minutes from the first request. */
const boxes = state<Box[]>('vendorBlindBoxes', () =>
  [
    { id: '9201', name: '霁川风物盲盒', price: 49, stock: 60, start: -1440, end: 2880 },
    { id: '9202', name: '中秋限定盲盒', price: 69, stock: 12, start: -9000, end: -1440 },
  ].map(({ start, end, ...box }) => ({
    ...box,
    start: Date.now() + start * MINUTE_MS,
    end: Date.now() + end * MINUTE_MS,
    prizes: ['84006', '84004', '84008'],
  })),
)

/** The number of boxes bought, by box and visitor. */
const bought = state<Record<string, number>>('vendorBoxesBought', () => ({}))

const findBox = (id: string) => boxes.value.find((one) => one.id === `${id}`) ?? refuse('盲盒活动不存在')
const goodsOf = (box: Box) => `85${box.id.slice(-3)}`

/** The price of a blind box, by the id of the goods as which it is ordered. `undefined` for other goods. */
export const boxPrice = (goodsId: string | number): number | undefined =>
  boxes.value.find((box) => goodsOf(box) === `${goodsId}`)?.price

export function boxRecord(id: string, openId = ''): BlindBox {
  const box = findBox(id)
  const prizes = box.prizes.map(findGoods)
  const [first] = prizes
  return {
    ...goodsRecord(first!.goodsId),
    // The record has an id of its own, but can't be requested by it.
    id: `6${box.id}`,
    name: box.name,
    logo: first!.logo,
    pictureUrl: prizes.map(({ logo }) => logo).join(),
    activityGoodsId: goodsOf(box),
    activityPrice: box.price,
    activityCredit: 0,
    activityStock: box.stock,
    activityStartTime: inWords(box.start),
    activityEndTime: inWords(box.end),
    deliveryLimit: '1',
    proposedPrice: 168,
    hotelList: [],
    goodsType: '1',
    deliveryDescribe: '',
    price: null,
    credit: null,
    stock: null,
    describeInfo: '<p>每盒随机装有一件霁川风物，付款后即可开盒。</p>',
    limitNumber: LIMIT,
    canBuyNumber: LIMIT - (bought.value[`${id}/${openId}`] ?? 0),
    activityGoodsItemList: prizes.map(({ goodsId, name, logo, hotelCode }) => ({
      goodsId,
      goodsName: name,
      goodsLogo: logo,
      hotelCode,
    })),
  }
}

/** Takes blind boxes, or refuses. A negative `count` gives them back. */
export function takeBox(id: string, openId: string, count: number): void {
  const box = findBox(id)
  const key = `${id}/${openId}`
  if (count > 0) {
    if (Date.now() < box.start || Date.now() > box.end) refuse('盲盒活动已结束')
    if (count + (bought.value[key] ?? 0) > LIMIT) refuse(`每人限购${LIMIT}件`)
    if (count > box.stock) refuse('库存不足')
  }
  box.stock -= count
  bought.value[key] = (bought.value[key] ?? 0) + count
}

/** The prize in the box of an order. */
export const prizeOf = (id: string, order: string) => {
  const { prizes } = findBox(id)
  return findGoods(prizes[Number(order.slice(-2)) % prizes.length]!)
}

export const winnersOf = (id: string): BoxWinner[] =>
  findBox(id).id === '9201'
    ? [
        { receiver: '沈听澜', goodsName: findGoods('84004').name },
        { receiver: '田禾', goodsName: findGoods('84006').name },
        { receiver: '欧阳见山', goodsName: findGoods('84008').name },
        { receiver: null, goodsName: findGoods('84006').name },
      ]
    : []
