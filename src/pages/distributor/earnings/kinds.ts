import { settings } from '@/settings'
import { partsOf } from '@/utils/requests/oddAnswers'
import * as records from './records'

/** A business in which distributors earn something. */
export interface Kind {
  /** The path of its earnings, and the name of their list in the response. */
  path: string
  list: string
  read?: (typeof records)['readRoom']
  /** Shows the times of its orders even if the operator keeps orders anonymous. */
  showsTime?: boolean
  priceName?: string
}

const detail = 'detailDto'

/** The numbers of the businesses. FANS are rewards for new fans, not for orders. */
export const businesses = {
  ROOM: 1,
  SHOP: 2,
  TICKET: 3,
  FANS: 4,
  STORED_VALUE: 5,
  MEMBER_CARD: 6,
  COMBINATION: 7,
  TRIP: 8,
} as const
const { ROOM, SHOP, TICKET, FANS, STORED_VALUE, MEMBER_CARD, COMBINATION, TRIP } = businesses

export const kinds = {
  [ROOM]: { path: '/api/distribution/achievementAjax.json', list: 'list', read: records.readRoom },
  [SHOP]: { path: '/api/distribution/shopDistributorDetail.json', list: detail, read: records.readShop },
  [TICKET]: { path: '/api/distribution/ticketDistributorDetail.json', list: detail, read: records.readTicket },
  [FANS]: { path: '/api/distribution/findMxDistributorFansAwardRecordExcelList', list: 'mxDistributorFansList' },
  [STORED_VALUE]: {
    path: '/api/distribution/findCardDistributorDetail.json',
    list: detail,
    read: records.readStoredValue,
    showsTime: true,
    priceName: '充值金额',
  },
  [MEMBER_CARD]: {
    path: '/api/distribution/findMemberDistributorDetail.json',
    list: detail,
    read: records.readMemberCard,
    showsTime: true,
  },
  [COMBINATION]: {
    path: '/api/distribution/findCombinationDistributorDetailList',
    list: 'mxDistributorCombinationDetailDtoList',
    read: records.readCombination,
  },
  [TRIP]: { path: '/hotelapi/distributionNew/pageTravelTripCommissionDetail', list: detail, read: records.readTrip },
} satisfies Record<number, Kind>

export type KindNumber = keyof typeof kinds

export interface Tab {
  name: string
  kind: KindNumber
}

/** The tabs that the operator can choose, by their codes. Two tabs may show the same records. */
const menu: Record<string, Tab> = {
  ticket: { name: '门票', kind: TICKET },
  combination: { name: '组合', kind: COMBINATION },
  fans: { name: '粉丝', kind: FANS },
  room: { name: '客房', kind: ROOM },
  chuzhi: { name: '储值', kind: STORED_VALUE },
  shop: { name: '商城', kind: SHOP },
  member: { name: '会员', kind: MEMBER_CARD },
  ggTrip: { name: '观光游轮', kind: TICKET },
  sxTrip: { name: settings.BOAT_TRIP_NAME, kind: TRIP },
}

export const tabSwitches = {
  customizeTabDisMenu: '',
  isShowShopDistribution: 'T',
  isOpenCmsDistributor: 'T',
  isTicketDistrubution: 'F',
  isOpenCombinationDistributor: 'F',
}

export function tabsOf(switches: typeof tabSwitches): Tab[] {
  const codes = partsOf(switches.customizeTabDisMenu)
  if (codes.length) return codes.flatMap((code) => menu[code] ?? [])
  const fixed = [
    [switches.isOpenCmsDistributor, 'room'],
    [switches.isShowShopDistribution, 'shop'],
    [switches.isTicketDistrubution, 'ticket'],
    [switches.isOpenCombinationDistributor, 'combination'],
  ] as const
  return fixed.flatMap(([state, code]) => (state === 'T' ? menu[code]! : []))
}

/** Returns the kind of the tab that a link opens. */
export const kindOf = (type = ''): KindNumber | undefined =>
  type === 'memberCard' ? 6 : type in menu ? menu[type]!.kind : undefined
