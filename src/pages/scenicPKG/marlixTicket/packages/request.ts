import type { MxUserInfo } from '@/store/types'
import { config } from '@/utils/marlix/client'
import { getCurrentCard } from '@/utils/marlix/member'
import { ID_CARD } from '../types'
import type { TicketCoupon, TicketHolder } from '../types'
import type { PackChoice, PackPeople } from './choice'
import type { PackOnSale } from './product'
import type { PackCheckRequest, PackOrderRequest, PackOwner } from './types'

export interface PackDraft extends PackPeople {
  product: PackOnSale
  choice: PackChoice
  coupon?: TicketCoupon
}

declare module '@/store/types' {
  interface MxUserInfo {
    memberLevel?: string
  }
}

/** The check that is sent before an order, and the order itself. */
export interface PackRequests {
  check: PackCheckRequest
  order: PackOrderRequest
}

const ownerOf = (holder: TicketHolder): PackOwner => ({
  ...holder,
  name: holder.commonName,
  mobile: holder.commonMobile,
  idNo: holder.commonIdNo,
  idCode: holder.idCode || ID_CARD,
})

/** Converts a package order to the vendor's format. */
export function writePackOrder(
  { product, choice, number, contact, holders, coupon }: PackDraft,
  member: Partial<MxUserInfo>,
  openId?: string,
): PackRequests {
  const { link, base, nights: stayMin, logoUrl, realName, payMethod, companyCode } = product
  const { productCode, channel, distributorId, distributorOpenId } = link
  const { appid, componentAppid, hotelGroupCode, hotelGroupId } = config
  const { date, departure, ticketDay, slot, area } = choice
  const card = getCurrentCard()

  const hotelCode = product.hotelCode || config.hotelCode
  const pack = { hotelCode, productCode, productType: 'PACK' } as const
  const stay = {
    ...pack,
    fromDate: date,
    toDate: departure,
    ticketUseDay: ticketDay,
    arr: `${date} 18:00:00`,
    dep: `${departure} 12:00:00`,
  }
  const seller = {
    hotelGroupCode,
    hotelGroupId,
    srcHotelGroupCode: hotelGroupCode,
    appid,
    componentAppid,
    otaChannel: channel,
    channel,
    ota: 'WECHAT',
  }
  const place = {
    subAreaCode: area?.subAreaCode ?? '',
    subAreaName: area?.subAreaName ?? '',
    timeFrameCode: slot?.code ?? '',
    timeFrameDesc: slot?.name ?? '',
  }
  const sums = {
    startDate: `${date} 00:00:00`,
    endDate: `${departure} 00:00:00`,
    ...({ rateSum: 0, ticketSum: 0, otherSum: 0 } as const),
  }
  const packed = { logoUrl, packCode: base.packCode ?? '', packDesc: base.descript }

  return {
    check: {
      ...stay,
      ...seller,
      ...place,
      rmNum: number,
      stayMin,
      openId,
      // The vendor's check requires a guest, but accepts any.
      rsvMan: 'testRmnum',
      guests: [{ name: 'test', idNo: '111111' }],
      mobile: '13800000000',
      ticketOrderInfo: sums,
      shopCode: '',
      isPointDed: 'F',
      memberLevel: member.memberLevel,
      memberId: member.memberId,
      memberNo: card?.cardNo ?? member.cardNo,
      cardLevel: card?.cardLevel ?? member.cardLevel,
      cardType: card?.cardType ?? member.cardType,
      cardId: member.cardId,
      cardLevelDescript: member.cardLevelDescript,
      ...(companyCode && { companyCode }),
    },
    order: {
      ...pack,
      ...seller,
      ...place,
      ...packed,
      rsvClass: 'F',
      companyCode: link.reserved ? '' : companyCode,
      ...(link.reserved && { shopOrderNo: link.shopOrderNo }),
      ...(distributorId && { mxDistributorId: distributorId }),
      ...(distributorOpenId && { mxDistributorOpenId: distributorOpenId }),
      bookOrderInfoRQ: {
        ...stay,
        ...packed,
        rmNum: number,
        rsvMan: contact.name.trim(),
        mobile: contact.mobile,
        stayMin,
        openId,
        guests: [{ name: contact.name, mobile: contact.mobile, idCode: contact.idCode, idNo: contact.idNo }],
        ticketOwner: realName ? holders.map(ownerOf) : [],
        payMethod,
        otaChannel: channel,
        rsvClass: 'F',
        companyCode,
        isPointDed: 'F',
        memberLevel: member.memberLevel ?? '',
        memberDesc: member.cardLevelDescript ?? '',
        ...(member.memberId && {
          memberId: member.memberId,
          memberNo: card?.cardNo,
          cardLevel: card?.cardLevel ?? '',
          cardType: card?.cardType ?? '',
        }),
        shopCode: '',
        qcodeUUID: '',
        companyDesc: '',
        rsvManNo: '',
        rsvManName: '',
        salesMan: '',
        salesName: '',
        ticketOrderInfo: { ...sums, stayMin },
        mxDistributorId: distributorId,
        ...(distributorOpenId && { mxDistributorOpenId: distributorOpenId }),
        couponDetailCodes: coupon?.couponNo ?? '',
      },
    },
  }
}
