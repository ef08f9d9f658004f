import { useStore } from '@/store'
import { RequestFailure } from './http'
import { mxGet } from './marlix'

export type MxOrderChannel = 'room' | 'ticket' | 'shop' | 'pack'

/** An order at the vendor as its list shows it. */
export interface MxOrderSummary {
  channel: MxOrderChannel | 'travel'
  orderNo: string
  /** Rooms and packages may have only this number. */
  crsNo?: string | null
  /** Shop orders go by it. */
  orderId?: string | null
  /** 1 to be paid, 3 to be used, 7 to be reviewed, and others. */
  orderStatus: number | string
  deliveryType?: string | null
  /** "2": paid. */
  paySta?: string | null
  payStatus?: string | null
  title: string
  /** The address of a picture. */
  link: string
  orderTimeStr?: string | null
  /** In yuan. */
  price: number
  hotelCode: string
  hotelGroupCode: string
}

export interface MxOrdersQuery {
  channel: MxOrderChannel
  /** One status or several joined by ","; all if empty. */
  orderStatus?: string
  firstResult?: number
  pageSize?: number
}

export interface MxOrdersPage {
  orderList?: MxOrderSummary[] | null
  totalRows: number
}

/** The member's orders at the vendor, the newest first. */
export function fetchMxOrders(query: MxOrdersQuery): Promise<MxOrdersPage> {
  const { memberId, memberToken } = useStore().mxUserInfo
  return mxGet('/api/orderAggregation/orderList.json', {
    ...{ orderStatus: '', firstResult: 0, pageSize: 20 },
    ...query,
    ...{ memberid: memberId, memberToken },
  })
}

/** The member's newest orders of a kind as `fetchOrder` tells of them; without those that the vendor refuses to show. */
export async function fetchNewestMxOrders<T>(
  channel: MxOrderChannel,
  fetchOrder: (summary: MxOrderSummary) => Promise<T>,
): Promise<T[]> {
  const { orderList } = await fetchMxOrders({ channel, pageSize: 3 })
  const orders = (orderList ?? []).map((summary) =>
    fetchOrder(summary).catch((error) => {
      if (error instanceof RequestFailure) throw error
      return undefined
    }),
  )
  return (await Promise.all(orders)).filter((order) => order !== undefined)
}
