import type { ShippingAddress } from '@/components/contacts/shippingAddresses'
import { getStorage } from '@/kit/storage'
import { useStore } from '@/store'
import { config, mxGet, mxPost } from '@/utils/marlix/client'
import { listOf, partsOf, textOf } from '@/utils/requests/oddAnswers'

/** Goods that the vendor gives for an exchange code, or to visitors whose phone number it knows. */

/** The proof of a right to goods. The pages of the exchange pass it on as their query, and send it in each request. */
export type ExchangeProof = {
  code: string
  phone: string
  /** The code from the text message, with its id. */
  verifyCode: string
  verifyId: string
}

export const readProof = ({ code = '', phone = '', verifyCode = '', verifyId = '' }: Partial<ExchangeProof>) => ({
  code,
  phone,
  verifyCode,
  verifyId,
})

export interface ExchangeGoods {
  id: number | string
  name: string
  goodsPic?: string | null
  /** URLs of pictures, joined by ",". */
  pictureUrl?: string | null
  /** HTML. */
  description?: string | null
  /** How often the goods have been exchanged already, and how often they can be in total. */
  exchange: number | string
  stock: number | string
  endTime?: string | null
  /** "goods" are handed over; anything else is used by its code. */
  goodsType?: string | null
  /** For "goods", joined by ",": "1" they can be sent, "2" they can be collected. */
  deliveryType?: string | number | null
  /** The exchange code that the goods belong to. */
  code?: string | null
}

/**
 * Loads the goods that the visitor gets for the proof. An empty list if the vendor doesn't accept it, or no longer
 * does.
 */
export async function fetchExchangeGoods({ phone, ...proof }: ExchangeProof): Promise<ExchangeGoods[]> {
  const query = { hotelGroupCode: config.hotelGroupCode, mobile: phone, ...proof }
  return listOf(await mxGet<ExchangeGoods[] | null>('/api/shop/selectShopExchageGoodsInfo.json', query))
}

/** The delivery type of goods that are sent. */
export const BY_POST = '1'

/** The delivery types of goods. An empty list if they aren't handed over. */
export const deliveriesOf = ({ goodsType, deliveryType }: ExchangeGoods): { id: string; name: string }[] =>
  goodsType === 'goods' ? partsOf(deliveryType).map((id) => ({ id, name: id === BY_POST ? '物流配送' : '自提' })) : []

/** An exchange as the visitor has chosen it. */
export interface Exchange {
  goods: ExchangeGoods
  proof: ExchangeProof
  /** The `id` of one of `deliveriesOf(goods)`. */
  delivery: string
  address?: ShippingAddress
}

export type ExchangeRequest = ReturnType<typeof writeExchange>

function writeExchange({ goods, proof, delivery, address }: Exchange) {
  const { memberId, memberToken, cardId, cardLevel, cardNo, name = '', mobile = '' } = useStore().mxUserInfo
  const { appid, hotelCode, hotelGroupId, hotelGroupCode } = config
  const isHandedOver = goods.goodsType === 'goods'
  // Also send the address if the goods are collected: the shop takes the name and the phone number from it.
  const place = isHandedOver ? address : undefined
  return {
    exchangeId: goods.id,
    code: proof.code || goods.code || '',
    deliveryType: isHandedOver ? delivery : '',
    addressId: place?.id ?? '',
    province: place?.province ?? '',
    city: place?.city ?? '',
    area: place?.area ?? '',
    address: place?.address ?? '',
    receiver: isHandedOver ? (place?.receiver ?? '') : name,
    contact: isHandedOver ? (place?.mobile ?? '') : mobile,
    memberId,
    memberToken,
    cardId,
    cardLevel,
    cardNo,
    cardName: name,
    mobile: '',
    actualPrice: 0,
    totalPrice: 0,
    totalCredit: 0,
    paymentMode: '1',
    original: 1,
    channel: 'WECHAT',
    appid,
    hotelCode,
    hotelGroupId,
    hotelGroupCode,
    openid: getStorage<string>('openid') ?? '',
  }
}

/** Resolves with the id of the order at the vendor's shop. */
export async function exchangeGoods(exchange: Exchange): Promise<string> {
  const order = await mxPost<{ id: string | number } | null>('/api/shop/shopExchageGoods.json', writeExchange(exchange))
  return textOf(order?.id)
}
