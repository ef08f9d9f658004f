import type { Block, MemberGoods } from '@/components/goods/memberGoods'
import type { Freight, ShopCoupon, ShopOrderRequest } from '@/pages/shopPKG/marlix/checkout/request'
import type {
  BlindBox,
  BoxWinner,
  FlashResponse,
  FlashEntry,
  FlashSlot,
  GroupDetail,
  SharedGroup,
  ShopGoods,
  SkuRecord,
} from '@/pages/shopPKG/marlix/records'
import { credit } from './distribution/promoted'
import { shopCoupons } from './marlixCoupons'
import { refuse, vendor, web } from './server'
import { boxRecord, entriesOf, flashResponse, moveSlot, slotsOf, winnersOf } from './vendorShop/activities'
import { findGoods, goodsRecord, skuRecord, take } from './vendorShop/catalogue'
import { freightOf } from './vendorShop/freight'
import { groupDetail, groupExtraOf, listCampaigns, sharedGroup } from './vendorShop/groups'
import { goodsOfLine } from './vendorShop/orders'
import { placeShopOrder } from './vendorShop/placing'

/** The vendor's shop: its goods, and placing an order. `vendorShopOrders.ts` has what happens to orders later. */

const list = (...items: [id: string, sourceType: 'mall' | 'ticket' | 'combination' | 'hotel'][]): Block => ({
  type: 'goodList',
  goodIds: items.flatMap(([id, sourceType]) => (sourceType === 'mall' ? id : [])),
  items: items.map(([id, sourceType]) => ({ id, sourceType })),
})

const memberPage: Block[] = [
  { type: 'banner' },
  list(['VH2003', 'hotel'], ['84005', 'mall'], ['G1001A', 'ticket']),
  list(['84004', 'mall'], ['84001', 'mall'], ['PACK-YYS2', 'combination']),
  list(['84008', 'mall'], ['84004', 'mall'], ['84006', 'mall']),
]

type Asked = Pick<ShopOrderRequest, 'listShopGoods' | 'province'>

export default [
  vendor.get<ShopGoods, { goodsId: string }>('/api/shop/goodsDetail', ({ params }) => goodsRecord(params.goodsId)),
  vendor.get<SkuRecord, { goodsId: string; activityGoodsId?: string }>('/api/shop/goodsSku', ({ params }) =>
    skuRecord(params.goodsId, groupExtraOf(params.activityGoodsId)),
  ),
  vendor.get<{ goodsDetail: string }, { oderItemId: string }>(
    '/api/shop/getShopOrderSnapshopt.json',
    ({ params, visitor }) => {
      const goods = goodsRecord(goodsOfLine(params.oderItemId, visitor).goodsId)
      return { goodsDetail: JSON.stringify({ ...goods, supplierName: '霁川文旅严选' }) }
    },
  ),

  vendor.get<FlashSlot[], { id: string }>('/api/shop/secondRushTimeSlot.json', ({ params }) => slotsOf(params.id)),
  vendor.get<FlashEntry[], { id: string }>('/api/shop/secondRushTimeSlotGoods', ({ params }) => entriesOf(params.id)),
  vendor.get<FlashResponse, { flashTimeSlotRelitionId: string; flashGoodsId: string }>(
    '/api/shop/flashGoodsDetail',
    ({ params }) => flashResponse(params.flashTimeSlotRelitionId, params.flashGoodsId),
  ),
  vendor.get<BlindBox, { id: string; openid?: string }>('/api/shop/getShopActivityGoodsInfo.json', ({ params }) =>
    boxRecord(params.id, params.openid),
  ),
  vendor.get<BoxWinner[], { id: string }>('/api/shop/selectBlindBoxOpenRewardInfo.json', ({ params }) =>
    winnersOf(params.id),
  ),

  vendor.get<GroupDetail, { id: string }>('/api/shop/getShopGroupDetail.json', ({ params }) => groupDetail(params.id)),
  vendor.get<SharedGroup, { id: string; leaderOrderNo: string; openid?: string }>(
    '/api/shop/shopGroupBookDetail.json',
    ({ params }) => sharedGroup(params.id, params.leaderOrderNo, params.openid),
  ),
  vendor.get<{ datas: ReturnType<typeof listCampaigns> }>('/api/shop/findShopGroupList', () => ({
    datas: listCampaigns(),
  })),

  /** The page with offers for members: offers of all kinds, and at the end the goods for points. */
  vendor.get<{ info: string }>('/api/shop/aggregatePage.json', () => ({
    info: JSON.stringify({ show: JSON.stringify({ value: memberPage }) }),
  })),
  vendor.get<MemberGoods[], { goodsIds: string }>('/api/shop/shopGoodsTemplate.json', ({ params }) =>
    params.goodsIds
      .split(',')
      .sort()
      .map((id) => {
        const { goodsId, name, logo, price, credit } = findGoods(id)
        return { id: Number(goodsId), name, logo, price, credit }
      }),
  ),

  vendor.post<Freight | null, Asked>('/api/shop/deliveryPrice', ({ params: { listShopGoods, province } }) =>
    freightOf(listShopGoods[0], province),
  ),
  vendor.post<ShopCoupon[], { shopGoodsList: [{ goodsId: string }]; totalPrice: number; memberId?: string }>(
    '/api/shop/getAvailableCoupon.json',
    ({ params: { shopGoodsList, totalPrice, memberId } }) =>
      shopCoupons(memberId, `${shopGoodsList[0].goodsId}`, totalPrice),
  ),
  vendor.post<{ id: string }, ShopOrderRequest>('/api/shop/submitOrder', ({ params, visitor }) => {
    const { goodsId, distributorId } = params.listShopGoods[0]
    return { id: credit(placeShopOrder(params, visitor).id, goodsId, distributorId, visitor) }
  }),

  /** For tests: lets a flash sale begin or end in `startsIn` or `endsIn` seconds. */
  web.post<null, { id: string; startsIn?: number; endsIn?: number }>('sandbox/flashSale', ({ params }) => {
    moveSlot(params.id, params)
    return null
  }),
  /**
   * For tests: sells goods to other visitors until `left` pieces remain. A `skuId` limits this to one specification.
   */
  web.post<null, { goodsId: string; skuId?: string; left: number }>('sandbox/vendorGoods', ({ params }) => {
    const { goodsId, skuId, left } = params
    const sku = skuRecord(goodsId).stock?.find((one) => one.skuId === skuId)
    if (skuId && !sku) refuse('规格不存在')
    take(goodsId, skuId, Number((sku ?? goodsRecord(goodsId)).stock) - left)
    return null
  }),
]
