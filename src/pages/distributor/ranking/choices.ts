/** What distributors can be ranked by. */

export type Measure = 'COMMISSION' | 'ORDERPRICE'
export type Period = 'ALL' | 'DAY' | 'MONTH'
export type Business = 'ALLSUM' | 'COMBINATION' | 'TICKET' | 'FANS' | 'MEMBER' | 'SHOP' | 'CMS'

export interface Choice {
  type: Business
  period: Period
  queryType: Measure
}

const measures: { code: Measure; text: string }[] = [
  { code: 'COMMISSION', text: '收益总额' },
  { code: 'ORDERPRICE', text: '订单总额' },
]

export const periods: { code: Period; text: string }[] = [
  { code: 'ALL', text: '总榜' },
  { code: 'DAY', text: '日榜' },
  { code: 'MONTH', text: '月榜' },
]

/** The vendor's switches for the businesses, with defaults until they have loaded. */
export const businessSwitches = {
  isOpenCombinationDistributor: 'F',
  isTicketDistrubution: 'F',
  isOpenFansDistributor: 'F',
  isOpenMemberCardDistribution: 'F',
  isShowShopDistribution: 'T',
  isOpenCmsDistributor: 'T',
}

interface BusinessChoice {
  code: Business
  text: string
  icon: string
  switch?: keyof typeof businessSwitches
  /** This business can't be ranked by the total of its orders. */
  isOnlyCommission?: true
}

const businesses: BusinessChoice[] = [
  { code: 'ALLSUM', text: '汇总', icon: 'chart-trending-o' },
  {
    code: 'COMBINATION',
    text: '组合',
    icon: 'gift-o',
    switch: 'isOpenCombinationDistributor',
    isOnlyCommission: true,
  },
  { code: 'TICKET', text: '门票', icon: 'coupon-o', switch: 'isTicketDistrubution', isOnlyCommission: true },
  { code: 'FANS', text: '粉丝', icon: 'friends-o', switch: 'isOpenFansDistributor', isOnlyCommission: true },
  { code: 'MEMBER', text: '会员', icon: 'vip-card-o', switch: 'isOpenMemberCardDistribution' },
  { code: 'SHOP', text: '商品', icon: 'bag-o', switch: 'isShowShopDistribution' },
  { code: 'CMS', text: '客房', icon: 'hotel-o', switch: 'isOpenCmsDistributor' },
]

/** Returns the businesses that the operator has switched on, and that can be ranked by this measure. */
export const businessesFor = (measure: Measure, switches: typeof businessSwitches) =>
  businesses.filter(
    (one) => (!one.switch || switches[one.switch] === 'T') && !(one.isOnlyCommission && measure === 'ORDERPRICE'),
  )

export const measuresFor = (type: Business) =>
  businesses.find(({ code }) => code === type)?.isOnlyCommission ? measures.slice(0, 1) : measures

export const nameOfMeasure = (measure: Measure) => measures.find(({ code }) => code === measure)!.text
