import type { RoomOrder } from '@/pages/hotelPKG/records'
import { bookingStates, mxOrderStates, paymentStates } from '@/utils/marlix/codes'
import { day, minutes, moment, visitors } from '../world'
import { findOffer } from './catalogue'
import { writeOrder, type StoredRoom } from './orders'

/** The first visitor's orders from before the sandbox started: one in every state. */

const { UNCONFIRMED, IN_USE, DONE, CANCELLED, NO_SHOW } = bookingStates
const { UNPAID, PAID, REFUNDING, REFUNDED } = paymentStates

/** `later`: how many days from today the stay begins. */
function order(number: number, productCode: string, later: number, nights: number, done: Partial<RoomOrder>) {
  const { id, member } = visitors()[0]!
  const record = writeOrder({
    number: `MR2000${number}`,
    offer: findOffer(productCode),
    stay: {
      arr: `${day(later)} 18:00:00`,
      dep: `${day(later + nights)} 12:00:00`,
      rmNum: 1,
      rsvMan: member!.name,
      mobile: member!.mobile,
      guests: [{ name: member!.name }],
      remark: '',
    },
  })
  const createDatetime = moment(Math.min(later, 0) - 3, '20:41:07')
  Object.assign(record, { pmsNo: `F${number}88`, paySta: PAID, createDatetime }, done)
  // The total includes what was charged during the stay.
  for (const { pay } of record.ordersMasterBases ?? []) {
    record.payRate = record.rateSumAfterCoupon = Number(record.payRate) + pay
  }
  const paid = record.paySta === UNPAID ? [] : [Number(record.payRate)]
  return { record, visitorId: id, couponNos: [], money: paid } satisfies StoredRoom
}

const unpaid = (): Partial<RoomOrder> => ({
  paySta: UNPAID,
  pmsNo: '',
  createDatetime: minutes(-2),
  prepayHoldTimeMax: 60,
  remark: ';请安排安静的房间',
})

export const ordersOfBefore = (): StoredRoom[] => [
  order(1012, 'VH2001-VIEW-BF', 5, 2, unpaid()),
  // The hotel has confirmed the first of these two orders, but not the second.
  order(1011, 'VH2009-STD-BF', 9, 2, {}),
  order(1010, 'VH2004-FAM-UL', 20, 1, { sta: UNCONFIRMED, pmsNo: '' }),
  order(1009, 'VH2002-STD-BF', 0, 2, { sta: IN_USE }),
  order(1008, 'VH2006-STD-DT', -6, 1, { sta: DONE }),
  order(1007, 'VH2001-STD-TEA', -30, 2, {
    sta: DONE,
    commentSta: '1',
    ordersMasterBases: [{ payDatetime: moment(-29, '21:10:00'), rmnum: 1, pay: 68 }],
  }),
  {
    ...order(1006, 'VH2008-STD-BF', 12, 1, { paySta: REFUNDING, orderStatus: mxOrderStates.REFUNDING }),
    refundedAt: Date.now() + 86_400_000,
  },
  order(1005, 'VH2003-STD-DT', -12, 1, { sta: CANCELLED, paySta: REFUNDED }),
  order(1004, 'VH2007-STD-NC', -15, 1, { sta: CANCELLED, paySta: UNPAID }),
  order(1003, 'VH2010-STD-NC', -21, 1, { sta: NO_SHOW }),
  order(1002, 'VH2002-VIEW-BF', -50, 1, {
    sta: DONE,
    commentSta: '1',
    payType: 'SCORE',
    payMethod: 'SCORE',
    pointSum: 6800,
    rateList: [{ rsvDate: day(-50), rmnum: 1, realRate: 6800 }],
  }),
]
