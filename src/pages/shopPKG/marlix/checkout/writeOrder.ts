import type { MxUserInfo, UserInfo } from '@/store/types'
import { config } from '@/utils/marlix/client'
import type { GoodsOnSale } from '../goodsOnSale'
import type { Purchase } from '../purchase'
import type { GoodsLine, Recipient, ShopOrderRequest } from './request'

declare module '@/store/types' {
  interface MxUserInfo {
    nickname?: string
    cardTypeDescript?: string
  }
}

const { hotelGroupCode, hotelGroupId, appid } = config

export interface Checkout {
  goods: GoodsOnSale
  purchase: Purchase
  recipient: Recipient
  remark: string
  couponNo?: string
  /** The total that was shown to the visitor, in yuan. */
  total: number
}

export interface Buyer {
  user: Partial<UserInfo>
  member: Partial<MxUserInfo>
}

/** The line for the goods in all requests about an order. */
export const writeLine = ({ hotelCode }: Pick<GoodsOnSale, 'hotelCode'>, purchase: Purchase): GoodsLine => ({
  goodsId: purchase.goodsId,
  number: purchase.num,
  skuId: purchase.skuId,
  hotelCode,
  hotelGroupCode,
  distributorId: purchase.distributorId,
  distributorOpenId: purchase.distributorOpenId,
  distributorMemberId: purchase.distributorMemberId,
})

/** Converts an order to the vendor's format. The kind of order depends only on the purchase. */
export function writeOrder(checkout: Checkout, buyer: Buyer): ShopOrderRequest {
  const { goods, purchase, recipient, remark, couponNo, total } = checkout
  const { user, member } = buyer
  const isTour = goods.vrType === 'tour'
  const line = writeLine(goods, purchase)
  const order: ShopOrderRequest = {
    listShopGoods: [line],
    hotelGroupId,
    appid,
    memberId: member.memberId,
    cardNo: member.cardNo,
    openId: user.openId,
    channel: 'wechat',
    deliveryType: purchase.delivery,
    scCouponNo: couponNo ?? null,
    totalPrice: total,
    remark,
    ...recipient,
    original: isTour ? 12 : 1,
  }
  switch (purchase.productType) {
    case 'group':
      return {
        ...order,
        listShopGoods: [{ ...line, groupNumber: purchase.groupNumber }],
        original: isTour ? 16 : 15,
        groupGoodsId: purchase.groupGoodsId,
        // A visitor who opens a group is its leader.
        groupLeaderOpenid: purchase.groupLeaderOpenid || user.openId,
        leaderOrderNo: purchase.leaderOrderNo ?? '',
        nickName: user.nick,
        headImage: user.avatar,
      }
    case 'flash': {
      const { flashId, flashGoodsId = line.goodsId, timesId, hotelId } = purchase
      const flashLine = { ...line, id: flashId, flashId, timesId, hotelId, goodsId: flashGoodsId }
      return { ...order, listShopGoods: [flashLine], flashId, timesId, original: isTour ? 13 : 11 }
    }
    case 'blindBox':
      return {
        ...order,
        ...writeBox(checkout, buyer),
        listShopGoods: [{ ...line, blindBoxId: purchase.activityGoodsId }],
      }
    default:
      return order
  }
}

const writeBox = (
  { goods, purchase, recipient, total }: Checkout,
  { user, member }: Buyer,
): Partial<ShopOrderRequest> => ({
  original: 'blindBox',
  channel: 'mini_app',
  hotelCode: goods.hotelCode,
  domain: '',
  formId: '',
  openid: user.openId,
  memberToken: member.memberToken,
  mobile: recipient.contact,
  actualPrice: total,
  fromOriginal: '0',
  timesId: purchase.activityGoodsId,
  cardLevel: member.cardLevel,
  cardId: member.cardId,
  cardLevelDescript: member.cardLevelDescript,
  cardTypeDescript: member.cardTypeDescript,
  cardType: member.cardType,
  nickName: member.nickname,
  headImage: user.avatar,
})
