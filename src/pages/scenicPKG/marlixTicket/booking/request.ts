import type { MxUserInfo } from '@/store/types'
import { config } from '@/utils/marlix/client'
import { getCurrentCard } from '@/utils/marlix/member'
import { CHANNEL } from '../api'
import { ID_CARD } from '../types'
import type {
  TicketCoupon,
  TicketCredentialRequest,
  TicketHolder,
  TicketOrderLineRequest,
  TicketOrderRequest,
} from '../types'
import type { OrderContact } from './check'
import type { OrderLine, TicketChoice } from './choice'
import type { TicketOnSale } from './product'

/** The person through whose link the visitor has come. The purchase counts for them. */
export interface Promoter {
  distributorId?: string
  distributorOpenId?: string
  shareOpenid?: string
}

export interface OrderDraft {
  product: TicketOnSale
  choice: TicketChoice
  contact: OrderContact
  remark: string
  coupon?: TicketCoupon
  promoter: Promoter
  /** The order in the vendor's shop that paid for the tickets, if only their day is chosen here. */
  shopOrderNo?: string
}

/** Converts an order to the vendor's format. */
export function writeOrder(
  { product, choice, contact, remark, coupon, promoter, shopOrderNo }: OrderDraft,
  member: Partial<MxUserInfo>,
  openid?: string,
): TicketOrderRequest {
  const { appid, componentAppid, hotelGroupCode } = config
  const { detail } = product
  const card = getCurrentCard()
  return {
    hotelGroupCode,
    hotelCode: detail.scenicCode,
    clientChannel: CHANNEL,
    channel: CHANNEL,
    linkName: contact.name.trim(),
    linkMobile: contact.mobile,
    certificateNo: contact.idNo,
    occDate: choice.date,
    openid,
    memberId: member.memberId,
    memberName: member.name,
    memberToken: member.memberToken,
    memberNo: card?.cardNo,
    cardLevel: card?.cardLevel ?? '',
    cardType: card?.cardType ?? '',
    remark,
    faceUrl: '',
    distributorId: promoter.distributorId ?? '',
    distributorOpenId: promoter.distributorOpenId ?? '',
    shareOpenid: promoter.shareOpenid ?? '',
    ticketOrders: choice.products.flatMap((line) => writeLine(product, choice, line)),
    orderType: 1,
    appid,
    componentAppid,
    logoUrl: product.logoUrl,
    unitCode: detail.unitCode ?? '',
    ...(coupon && { couponNo: coupon.couponNo }),
    ...(shopOrderNo && { shopOrderNo }),
    ...(product.hasCompanions && {
      ticketGoodsSpecDiffPriceDto: {
        hotelGroupCode,
        rsvDate: choice.date,
        goodsCode: detail.ticketGoodsCode,
        specGroupCode: choice.specList.map(({ key }) => key).join(','),
        specValue: choice.specList.map(({ chosen }) => chosen).join(','),
      },
    }),
  }
}

/** Returns one line for a product, or one for each ticket if the tickets have named holders. */
function writeLine(product: TicketOnSale, choice: TicketChoice, line: OrderLine): TicketOrderLineRequest[] {
  if (!line.number) return []
  const { detail, realName } = product
  const written = {
    distCode: line.distCode ?? '',
    goodsName: line.name,
    price: line.realPrice,
    productCode: line.productCode ?? '',
    ticketCode: line.ticketCode || detail.ticketGoodsCode,
    openDiff: line.openDiff ?? 'F',
    ...writePlace(product, choice, line),
  } as const
  if (!realName) {
    return [{ ...written, goodsCode: line.goodsCode, scenicCode: detail.scenicCode, quantity: line.number }]
  }
  return line.contactList.map((holder) => ({
    ...written,
    // The vendor identifies tickets with named holders by their product.
    goodsCode: line.productCode ?? '',
    parentGoodsCode: '',
    scenicCode: line.scenicCode || detail.scenicCode,
    quantity: 1,
    credentials: [writeHolder(holder)],
  }))
}

/** The slot and the seat area. */
function writePlace(
  { bySession, choosesArea }: TicketOnSale,
  { slot, area }: TicketChoice,
  { timeFrameList }: OrderLine,
): Pick<TicketOrderLineRequest, 'timeSlot' | 'timeFrameCode' | 'subAreaCode' | 'subAreaName'> {
  const session = bySession && slot && timeFrameList?.find((one) => one.linkThirdCode === slot.linkThirdCode)
  return {
    ...(slot && { timeSlot: slot.valueCode }),
    ...(session && {
      timeSlot: [session.timeFrameCode, session.timeFrameName, session.beginTime, session.endTime].join(';'),
      timeFrameCode: session.timeFrameCode,
    }),
    ...(choosesArea && { subAreaCode: area?.subAreaCode ?? '', subAreaName: area?.subAreaName ?? '' }),
  }
}

const writeHolder = (holder: TicketHolder): TicketCredentialRequest => ({
  name: holder.commonName,
  certificateNo: holder.commonIdNo,
  mobile: holder.commonMobile,
  height: holder.commonStature,
  weight: holder.commonWeight,
  shoeSize: holder.commonShoeSize,
  skisType: holder.skiType,
  idCode: holder.idCode ?? ID_CARD,
  cardUrl: holder.cardUrl ?? '',
  certificatesUrl: holder.certificatesUrl ?? '',
})
