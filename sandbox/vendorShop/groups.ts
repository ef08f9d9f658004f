import type { GroupDetail, GroupEntry, GroupGoods, GroupPrices, SharedGroup } from '@/pages/shopPKG/marlix/records'
import { groupStates, shopOrderStates } from '@/utils/marlix/codes'
import { refuse, state, type Visitor } from '../server'
import { minutes, moment, visitors } from '../world'
import { findGoods, findSku, goodsRecord } from './catalogue'

/** Group buys of the vendor's shop. A visitor who opens a group has a day to fill it. */

interface Campaign {
  id: string
  goodsId: string
  /** "1" if a group needs a number of portions, "2" if it needs a number of people. */
  groupType: '1' | '2'
  price: number
  prices: GroupPrices
  /** The card levels of members who can join a group. */
  levels?: string
}

/**
 * 9301 has groups of two sizes. 9302 counts portions, its only tier has no price of its own, and not everybody can
 * join.
 */
const campaigns: Campaign[] = [
  {
    id: '9301',
    goodsId: '84006',
    groupType: '2',
    price: 49,
    prices: {
      priceType: 2,
      list: [
        { groupNumber: 3, groupPrice: 49 },
        { groupNumber: 5, groupPrice: 45 },
      ],
    },
  },
  {
    id: '9302',
    goodsId: '84005',
    groupType: '1',
    price: 149,
    levels: 'V2,V3',
    prices: { priceType: 1, list: [{ groupNumber: 10, groupPrice: '' }] },
  },
]

const HOURS_TO_FILL = 24
/** In minutes. One group expires this soon, so that anyone who tries the app can see it fail. */
const SOON = 12

const findCampaign = (id: string | number): Campaign =>
  campaigns.find((one) => one.id === `${id}`) ?? refuse('拼团活动不存在或已结束')

type Stored = GroupEntry & { campaign: string; orderNo: string }

const entry = (campaign: string, leaderOrderNo: string, people: number[], facts: Partial<GroupEntry>): Stored[] =>
  people.map((number, turn) => {
    const all = visitors()
    const leader = all.find(({ id }) => id === `${people[0]}`)!
    const buyer = all.find(({ id }) => id === `${number}`)!
    return {
      campaign,
      leaderOrderNo,
      orderNo: turn ? `${leaderOrderNo}${turn}` : leaderOrderNo,
      isLeader: turn ? 'F' : 'T',
      leaderOpenid: leader.openId,
      openid: buyer.openId,
      nickName: buyer.nick,
      groupHeadImgUrl: buyer.avatar,
      orderStatus: shopOrderStates.PAID,
      state: groupStates.OPEN,
      number: 1,
      ...facts,
    }
  })

/** Open groups, one of which lacks only one member; a full group; and a group whose leader has never paid. */
const entries = state<Stored[]>('vendorGroups', () => {
  const nearlyFull = entry('9301', 'SG2001', [1004, 1005], { groupNumber: 3, groupEndTime: minutes(190) })
  return [
    // The vendor sends members before their leaders.
    ...nearlyFull.reverse(),
    ...entry('9301', 'SG2002', [1006], { groupNumber: 5, groupEndTime: minutes(SOON) }),
    ...entry('9301', 'SG2003', [1007, 1008, 1009], {
      groupNumber: 3,
      groupEndTime: minutes(60),
      state: groupStates.FULL,
    }),
    ...entry('9301', 'SG2004', [1010], {
      groupNumber: 3,
      groupEndTime: minutes(600),
      orderStatus: shopOrderStates.UNPAID,
    }),
    ...entry('9302', 'SG2005', [1008, 1004], { groupNumber: 10, number: 4, groupEndTime: minutes(1500) }),
  ]
})

const isPaid = ({ orderStatus }: GroupEntry) => orderStatus === shopOrderStates.PAID
const sizeOf = ({ groupType }: Campaign, members: GroupEntry[]) =>
  members.filter(isPaid).reduce((sum, { number }) => sum + (groupType === '1' ? Number(number) : 1), 0)

/** Returns the entries of a group, and marks them as failed if its time has run out. */
export function groupOf(leaderOrderNo: string): Stored[] {
  const members = entries.value.filter((one) => one.leaderOrderNo === leaderOrderNo)
  for (const one of members)
    if (one.state === groupStates.OPEN && one.groupEndTime! < moment()) one.state = groupStates.FAILED
  return members
}

export function groupGoods(id: string | number): GroupGoods {
  const { goodsId, groupType, price, prices } = findCampaign(id)
  const { name, logo, price: goodsPrice } = findGoods(goodsId)
  return {
    id: `${id}`,
    activityGoodsId: `${id}01`,
    goodsName: name,
    goodsLogo: logo,
    groupPrice: price,
    goodsPrice,
    groupStock: goodsRecord(goodsId).stock,
    groupType,
    groupNumber: prices.list![0]!.groupNumber,
    groupExtra: JSON.stringify(prices),
    skuFlag: 'F',
    groupStartTime: moment(-3, '00:00:00'),
    groupEndTime: moment(20, '23:59:59'),
  }
}

/** The prices of the campaign in which goods have this id, as JSON. `undefined` if there is no such campaign. */
export const groupExtraOf = (activityGoodsId?: string | number): string | undefined =>
  campaigns
    .filter(({ id }) => `${id}01` === `${activityGoodsId}`)
    .map(({ prices }) => JSON.stringify(prices))
    .at(0)

export function groupDetail(id: string): GroupDetail {
  const { goodsId, levels } = findCampaign(id)
  const goods = goodsRecord(goodsId)
  const shopGoodsConfig = { ...goods.shopGoodsConfig, memberLevelLimit: levels }
  const all = [...new Set(entries.value.filter(({ campaign }) => campaign === id).map((one) => one.leaderOrderNo))]
  return {
    shopGoods: { ...goods, groupGoodsId: id, shopGoodsConfig },
    supplierName: '',
    shopGroupGoods: groupGoods(id),
    shopGroupList: all.flatMap(groupOf).filter((one) => one.state === groupStates.OPEN),
    purchased: 1286,
    now: moment(),
  }
}

export function sharedGroup(id: string, leaderOrderNo: string, openId?: string): SharedGroup {
  const members = groupOf(leaderOrderNo)
  const isOn = members.some((one) => one.openid === openId && isPaid(one))
  return { shopGroupGoods: groupGoods(id), shopGroupList: members, isON: isOn ? 'T' : 'F' }
}

export const listCampaigns = () =>
  campaigns.map(({ id, goodsId }) => ({ id, goodsId, goodsName: findGoods(goodsId).name }))

interface Joining {
  groupGoodsId: string | number
  groupNumber?: string | number | null
  /** The order number of the group's leader; empty for a new group. */
  leaderOrderNo?: string
  skuId?: string
  number: number
}

/** The price of one piece in a group. Refuses if the visitor can't join this group. */
export function groupPrice({ groupGoodsId, groupNumber, leaderOrderNo, skuId }: Joining, openId: string): number {
  const campaign = findCampaign(groupGoodsId)
  if (skuId) findSku(campaign.goodsId, skuId)
  const tier =
    campaign.prices.list!.find((one) => `${one.groupNumber}` === `${groupNumber}`) ?? refuse('请选择拼团人数')
  if (leaderOrderNo) {
    const members = groupOf(leaderOrderNo)
    if (members[0]?.state !== groupStates.OPEN)
      refuse(members[0]?.state === groupStates.FULL ? '该团已满，请参加其他拼团' : '该团已结束')
    if (`${members[0]!.groupNumber}` !== `${groupNumber}`) refuse(`该团为${members[0]!.groupNumber}人团`)
    if (members.some((one) => one.openid === openId && isPaid(one))) refuse('您当前已在团中')
  }
  return Number(tier.groupPrice) || campaign.price
}

/** Adds a visitor who is about to join. They count once they have paid. */
export function enterGroup(joining: Joining, orderNo: string, visitor: Visitor): string {
  const { groupGoodsId, groupNumber, number } = joining
  const leaderOrderNo = joining.leaderOrderNo || orderNo
  const leader = groupOf(leaderOrderNo).find(({ isLeader }) => isLeader === 'T')
  entries.value.push({
    campaign: `${groupGoodsId}`,
    leaderOrderNo,
    orderNo,
    isLeader: leader ? 'F' : 'T',
    leaderOpenid: leader?.leaderOpenid ?? visitor.openId,
    openid: visitor.openId,
    nickName: visitor.nick,
    groupHeadImgUrl: visitor.avatar,
    orderStatus: shopOrderStates.UNPAID,
    state: groupStates.OPEN,
    number,
    groupNumber: leader?.groupNumber ?? groupNumber,
    groupEndTime: leader?.groupEndTime ?? minutes(HOURS_TO_FILL * 60),
  })
  return leaderOrderNo
}

/**
 * Updates a member's order status: `PAID`, or another one if they have left. The last one to pay fills
 * the group.
 */
export function updateMember(orderNo: string, orderStatus: string): void {
  const mine = entries.value.find((one) => one.orderNo === orderNo)
  if (!mine) return
  mine.orderStatus = orderStatus
  const members = groupOf(mine.leaderOrderNo)
  const isFull = sizeOf(findCampaign(mine.campaign), members) >= Number(mine.groupNumber)
  if (isFull) for (const one of members) if (one.state === groupStates.OPEN) one.state = groupStates.FULL
}

/** The group of an order, if it has one. The types leave out the fields that only the sandbox uses. */
export function groupOfOrder(orderNo: string): { goods: GroupGoods; members: GroupEntry[]; total: number } | undefined {
  const mine = entries.value.find((one) => one.orderNo === orderNo)
  if (!mine) return undefined
  const members = groupOf(mine.leaderOrderNo)
  return { goods: groupGoods(mine.campaign), members, total: sizeOf(findCampaign(mine.campaign), members) }
}
