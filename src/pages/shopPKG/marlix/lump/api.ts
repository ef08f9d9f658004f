import { useStore } from '@/store'
import { config, mxGet } from '@/utils/marlix/client'
import { listOf } from '@/utils/requests/oddAnswers'
import type { GoodsOnSale } from '../goodsOnSale'
import type { GroupDetail, GroupEntry, GroupGoods, SharedGroup } from '../records'

const { appid, hotelGroupCode } = config

/** An offer for groups, and the members of its groups. */
export interface GroupBuy {
  goods: GoodsOnSale
  groupGoods: GroupGoods
  /** The members of all groups under way. */
  entries: GroupEntry[]
  purchased: number | string
  /** The vendor's time. */
  now: string
}

export async function fetchGroupBuy(id: string): Promise<GroupBuy> {
  const response = await mxGet<GroupDetail | null>('/api/shop/getShopGroupDetail.json', { id, equipment: 'equipment' })
  if (!response?.shopGoods || !response.shopGroupGoods) throw new Error('The vendor has no such group buy')
  const { shopGoods, shopGroupGoods: groupGoods, supplierName, shopGroupList, purchased, now } = response
  return {
    goods: { ...shopGoods, supplierName, groupGoodsId: groupGoods.id },
    groupGoods,
    entries: listOf(shopGroupList),
    purchased: purchased ?? 0,
    now,
  }
}

/** Loads a single group, for a visitor who was invited to it. */
export async function fetchSharedGroup(id: string, leaderOrderNo: string) {
  const { openId: openid } = useStore().userInfo
  const response = await mxGet<SharedGroup>('/api/shop/shopGroupBookDetail.json', {
    hotelGroupCode,
    id,
    leaderOrderNo,
    openid,
    channel: 'mini_app',
    shopChannel: 'group',
    appid,
  })
  return {
    entries: listOf(response.shopGroupList),
    groupGoods: response.shopGroupGoods,
    isMember: response.isON === 'T',
  }
}

export interface Campaign {
  id: string | number
  goodsId: string | number
  goodsName: string
}

export const fetchCampaigns = async (): Promise<Campaign[]> =>
  listOf(
    await mxGet<{ datas?: Campaign[] | null } | null>('/api/shop/findShopGroupList', { appid, equipment: 'equipment' }),
  )
