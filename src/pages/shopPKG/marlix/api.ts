import { getStorage } from '@/kit/storage'
import { useStore } from '@/store'
import { config, mxGet } from '@/utils/marlix/client'
import { listOf, textOf } from '@/utils/requests/oddAnswers'
import { asGoods, inFlashSale } from './goodsOnSale'
import type { GoodsOnSale } from './goodsOnSale'
import type {
  BlindBox,
  BoxWinner,
  FlashResponse,
  GroupEntry,
  GroupGoods,
  ShopGoods,
  ShopOrder,
  ShopOrderResponse,
  SkuRecord,
} from './records'

/** The requests of the pages of the vendor's shop. Those for goods reject if there are none to show. */

const { appid, hotelCode, hotelGroupCode } = config

function present<T>(response: T | null | undefined): T {
  if (!response) throw new Error('The vendor has no such goods')
  return response
}

export const fetchGoods = async (goodsId: string, equipment = 'equipment'): Promise<ShopGoods> =>
  present(await mxGet<ShopGoods | null>('/api/shop/goodsDetail', { goodsId, equipment }))

/** Loads goods in a slot of a flash sale, and the vendor's time. */
export async function fetchFlashGoods(goodsId: string, slotId: string): Promise<{ goods: GoodsOnSale; now: string }> {
  const response = await mxGet<FlashResponse | null>('/api/shop/flashGoodsDetail', {
    flashTimeSlotRelitionId: slotId,
    flashGoodsId: goodsId,
    memberId: useStore().mxUserInfo.memberId,
    appid,
    hotelCode,
    channel: 'WECHAT',
    equipment: 'equipment',
  })
  if (!response?.goods || !response.flashGoods) throw new Error('The vendor has no such goods in the flash sale')
  return { goods: inFlashSale(response), now: response.now }
}

export async function fetchBlindBox(id: string): Promise<GoodsOnSale> {
  const query = { id, openid: useStore().userInfo.openId ?? getStorage<string>('openid') }
  const box = present(await mxGet<BlindBox | null>('/api/shop/getShopActivityGoodsInfo.json', query))
  // The record may have another id, but a box is bought by the id that it was requested with.
  return asGoods({ ...box, id })
}

export const fetchWinners = async (id: string): Promise<BoxWinner[]> =>
  listOf(await mxGet<BoxWinner[] | null>('/api/shop/selectBlindBoxOpenRewardInfo.json', { hotelGroupCode, id }))

/** Loads the goods as they were when an order was placed, by the id of one of its lines. */
export async function fetchSnapshot(lineId: string): Promise<ShopGoods> {
  const query = { hotelGroupCode, hotelCode, oderItemId: lineId }
  const response = await mxGet<{ goodsDetail?: string | null } | null>('/api/shop/getShopOrderSnapshopt.json', query)
  return present(JSON.parse(textOf(response?.goodsDetail) || 'null') as ShopGoods | null)
}

/** Loads the specifications to choose from. `activityGoodsId` is the id of the goods in a group buy. */
export const fetchSkus = async (goodsId: string | number, activityGoodsId?: string | number | null) =>
  (await mxGet<SkuRecord | null>('/api/shop/goodsSku', { goodsId, activityGoodsId, isAllShopMultiPrice: 'T' })) ?? {}

export interface OrderWithGroup {
  order: ShopOrder
  groupGoods?: GroupGoods | null
  shopGroupList: GroupEntry[]
}

/** Converts the codes of an order to strings: they may arrive as numbers. */
const withCodes = (order: ShopOrder): ShopOrder => ({
  ...order,
  orderStatus: textOf(order.orderStatus),
  original: textOf(order.original),
  deliveryType: textOf(order.deliveryType),
})

/** Loads an order. If it was bought in a group, the members of the group are included. */
export async function fetchShopOrder(id: string): Promise<OrderWithGroup> {
  const response = await mxGet<ShopOrderResponse>('/api/shop/orderDetail', { id, equipment: 'equipment' })
  if (!('shopOrder' in response)) return { order: withCodes(response), shopGroupList: [] }
  const { shopOrder: order, groupGoods, shopGroupList } = response
  return { order: withCodes(order), groupGoods, shopGroupList: listOf(shopGroupList) }
}
