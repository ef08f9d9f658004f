import type { PageResponse } from '@/utils/requests/usePagedList'
import { useTabbedList } from '@/utils/requests/useTabbedList'
import type { GuideOrderQuery } from './api'
import type { GuideOrder } from './records'

export const orderTabs = [
  { name: '全部', statusArray: [] },
  { name: '待付款', statusArray: ['1'] },
  { name: '待出游', statusArray: ['10'] },
  { name: '退款中', statusArray: ['7'] },
  { name: '已完成', statusArray: ['11'] },
]

/** A list of guides' orders with a tab for each state, both for visitors and for guides. */
export const useGuideOrderList = (fetchOrders: (query: GuideOrderQuery) => Promise<PageResponse<GuideOrder>>) =>
  useTabbedList(orderTabs, (tab, { pageNo, pageSize }) =>
    fetchOrders({ pageNo, pageSize, statusArray: orderTabs[tab]!.statusArray }),
  )
