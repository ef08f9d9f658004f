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

/** The businesses, by the numbers of their tabs. */
export const kinds = {
  1: { path: '/api/distribution/achievementAjax.json', list: 'list', read: records.readRoom },
  2: { path: '/api/distribution/shopDistributorDetail.json', list: detail, read: records.readShop },
  3: { path: '/api/distribution/ticketDistributorDetail.json', list: detail, read: records.readTicket },
  /** Rewards for new fans, not for orders. */
  4: { path: '/api/distribution/findMxDistributorFansAwardRecordExcelList', list: 'mxDistributorFansList' },
  5: {
    path: '/api/distribution/findCardDistributorDetail.json',
    list: detail,
    read: records.readStoredValue,
    showsTime: true,
    priceName: '充值金额',
  },
  6: {
    path: '/api/distribution/findMemberDistributorDetail.json',
    list: detail,
    read: records.readMemberCard,
    showsTime: true,
  },
  7: {
    path: '/api/distribution/findCombinationDistributorDetailList',
    list: 'mxDistributorCombinationDetailDtoList',
    read: records.readCombination,
  },
  8: { path: '/hotelapi/distributionNew/pageTravelTripCommissionDetail', list: detail, read: records.readTrip },
} satisfies Record<number, Kind>

export type KindNumber = keyof typeof kinds

export interface Tab {
  name: string
  kind: KindNumber
}

/** The tabs that the operator can choose, by their codes. Two tabs may show the same records. */
const menu: Record<string, Tab> = {
  ticket: { name: '门票', kind: 3 },
  combination: { name: '组合', kind: 7 },
  fans: { name: '粉丝', kind: 4 },
  room: { name: '客房', kind: 1 },
  chuzhi: { name: '储值', kind: 5 },
  shop: { name: '商城', kind: 2 },
  member: { name: '会员', kind: 6 },
  ggTrip: { name: '观光游轮', kind: 3 },
  sxTrip: { name: settings.BOAT_TRIP_NAME, kind: 8 },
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
