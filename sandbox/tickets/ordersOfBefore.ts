import type { IdCode, TicketOrderLineRequest, TicketOrderRequest } from '@/pages/scenicPKG/marlixTicket/api'
import { bookingStates, paymentStates } from '@/utils/marlix/codes'
import { day, idNumbers, moment, tickets, visitors } from '../world'
import { readLine, writeOrder } from './orderRecord'
import type { StoredOrder } from './orders'
import { findProduct } from './records'

/** The first visitor's orders from before the sandbox started. */

const holders = [
  { name: '林疏桐', mobile: '13800001001', certificateNo: idNumbers.林疏桐 },
  { name: '林见山', mobile: '13900006202', certificateNo: idNumbers.林见山 },
].map((holder) => ({ ...holder, idCode: '01' as IdCode, cardUrl: '', certificatesUrl: '' }))

function order(number: number, name: string, count: number, later: number, done: Partial<StoredOrder['record']> = {}) {
  const { id, member, openId } = visitors()[0]!
  const ticket = tickets.find((one) => one.name === name)!
  const occDate = day(later)
  const { productCode, goodsCode, scenicCode } = ticket
  const slot = ticket.slots?.[0]
  const line: TicketOrderLineRequest = {
    distCode: '',
    productCode,
    goodsCode,
    scenicCode,
    goodsName: name,
    ticketCode: goodsCode,
    openDiff: 'F',
    price: findProduct(productCode, occDate).realPrice,
    quantity: count,
    timeSlot: slot && [slot.code, slot.name, slot.begins, slot.ends].join(';'),
  }
  const lines = ticket.realName
    ? holders.slice(0, count).map((holder) => ({ ...line, quantity: 1, credentials: [holder] }))
    : [line]
  const request = { occDate, hotelCode: scenicCode, linkName: member!.name, linkMobile: member!.mobile, openid: openId }
  const sales = lines.map(readLine)
  const record = writeOrder(`MT2000${number}`, request as TicketOrderRequest, sales)
  Object.assign(
    record,
    { paySta: paymentStates.PAID, createDatetime: moment(Math.min(later, 0) - 2, '20:16:35') },
    done,
  )
  if (record.sta === bookingStates.DONE) {
    for (const one of record.ticketOrders ?? []) {
      one.alreadyCheckNum = one.quantity
      for (const voucher of [...(one.credentials ?? []), ...(one.detailList ?? [])]) voucher.isUse = 'T'
    }
  }
  return { record, sales, visitorId: id, payUntil: 0, money: [record.totalPrice] } satisfies StoredOrder
}

export const ordersOfBefore = (): StoredOrder[] => [
  order(1005, '云隐山成人票', 2, 2),
  order(1004, '古镇手艺畅玩卡（10点）', 1, 0),
  order(1003, '松泉河夜游船票', 2, -1, { sta: bookingStates.DONE }),
  order(1002, '望川楼夜游票', 2, -19, { sta: bookingStates.DONE, commentSta: '1' }),
  order(1001, '鹿溪漂流成人票', 1, -40, { sta: bookingStates.CANCELLED, paySta: paymentStates.REFUNDED }),
]
