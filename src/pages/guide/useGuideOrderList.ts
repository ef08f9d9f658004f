import { ref } from 'vue'
import { onRefresh, onShow, useClose, usePage, usePageScroll } from '@/kit/page'
import { useStore } from '@/store'
import { $goLogin } from '@/utils/globalMethods/account'
import type { Page } from '@/utils/http'
import { usePagedList } from '@/utils/usePagedList'
import type { GuideOrderQuery } from './api'
import type { GuideOrder } from './records'

export const orderTabs = [
  { name: '全部', statusArray: [] },
  { name: '待付款', statusArray: ['1'] },
  { name: '待出游', statusArray: ['10'] },
  { name: '退款中', statusArray: ['7'] },
  { name: '已完成', statusArray: ['11'] },
]

/** Orders of guides by their state, for the visitor and for the guide alike. The page's query names the first tab. */
export function useGuideOrderList(fetchOrders: (query: GuideOrderQuery) => Promise<Page<GuideOrder>>) {
  const { tab } = usePage().options
  const current = ref(orderTabs[Number(tab)] ? Number(tab) : 0)

  const { reload, refresh, restart, ...shown } = usePagedList(
    ({ pageNo, pageSize }) => fetchOrders({ pageNo, pageSize, statusArray: orderTabs[current.value]!.statusArray }),
    { pageSize: 20 },
  )

  const store = useStore()
  const leave = useClose()
  onShow(() => (store.token ? refresh() : $goLogin().catch(() => leave())))
  onRefresh(reload)

  const scrollTo = usePageScroll()
  function choose(index: number) {
    current.value = index
    void scrollTo(0, false)
    void restart()
  }

  return { current, choose, ...shown }
}
