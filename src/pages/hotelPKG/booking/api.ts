import { useStore } from '@/store'
import { config, mxGet } from '@/utils/marlix/client'
import { listOf } from '@/utils/requests/oddAnswers'
import type { HotelRecord, MemberCoupon, RateProduct, RoomRecord } from '../records'
import type { StayPrice } from './price'
import type { StayDays } from './requests'

/** The stay to book. */
export interface Booked {
  hotel: HotelRecord
  room: RoomRecord
  rate: RateProduct
  stay: StayDays
}

/** Loads the member's coupons that are valid for a stay at this price. */
export async function fetchRoomCoupons({ hotel, room, rate, stay }: Booked, price: StayPrice): Promise<MemberCoupon[]> {
  const { hotelGroupId, hotelGroupCode } = config
  const { rateSum, nights, terms } = price
  const response = await mxGet<{ listCouponDetailWebDtos?: MemberCoupon[] | null } | null>(
    '/api/member/findCouponDetailListByCondi.json',
    {
      hotelGroupId,
      hotelCode: hotel.hotelCode,
      memberId: useStore().mxUserInfo.memberId,
      rmtype: room.mxRoomExtra?.rmtype,
      rateCode: rate.pmsRateCode,
      useDate: stay.startDate,
      dep: stay.endDate,
      couponType: '',
      totalPrice: rateSum,
      couponCode: terms.tickets,
      channel: 'WECHAT',
      suitGroupCode: hotelGroupCode,
      ...(nights[0] && { firstPrice: nights[0].realPrice }),
    },
  )
  return listOf(response?.listCouponDetailWebDtos)
}

/** Loads the hotel's notes for its guests, as HTML. Often there are none. */
export async function fetchStayNotes(
  { hotel, rate, stay }: Booked,
  { productCode, terms }: StayPrice,
): Promise<string> {
  const { cancelPrehour, cancelPretime, cancelPredays, cancelCondition } = terms
  const response = await mxGet<{ cancelRule?: string | null } | null>('/api/wxMiniApp/getCancelRule.json', {
    arrDateStr: stay.startDate,
    cancelPrehour,
    cancelPretime,
    cancelPredays,
    cancelCondition,
    hotelGroupCode: config.hotelGroupCode,
    miniAppid: config.appid,
    isMiniApp: 'F',
    miniHotelCode: config.hotelCode,
    productHotelCode: hotel.hotelCode,
    productCode: productCode || rate.productCode,
  })
  return response?.cancelRule ?? ''
}
