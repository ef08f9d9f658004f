import type { FanBusiness } from '@/pages/distributor/fans/api'
import { day, daysAhead } from '../world'
import type { FanRecord } from './fans'
import { visitorBy } from './members'
import { promotedOrders } from './promoted'

/** The orders of fans through their distributor's links. */

export interface Bought {
  time: string
  price: number
  earned: number
  number: string
}

/** How many orders each of the first fans has. The numbers repeat after the last one. Some fill more than a page. */
const counts: Record<FanBusiness, number[]> = {
  room: [0, 1, 2, 14, 3, 1, 0, 5],
  ticket: [1, 2, 0, 12, 4, 0, 2],
  shop: [0, 1, 1, 3, 0],
  combination: [0, 1, 0, 2, 0, 0],
}

/** Orders from before the sandbox started: the same in every response, and none from before the buyer became a fan. */
function earlier({ turn, since }: FanRecord, business: FanBusiness): Bought[] {
  if (turn === undefined) return []
  const days = -daysAhead(since) + 1
  return Array.from({ length: counts[business][turn % counts[business].length]! }, (_, index) => {
    const date = day(-((turn + index * 3) % days))
    const earned = 5 + ((turn * 7 + index * 3) % 40) / 2
    const number = `${business.slice(0, 2).toUpperCase()}${date.replaceAll('-', '')}${`${turn}`.padStart(4, '0')}`
    return {
      time: `${date} 00:${20 + index}:00`,
      earned,
      price: earned * 12,
      number: `${number}${`${index + 1}`.padStart(4, '0')}${turn}${index}88`.padEnd(22, '6'),
    }
  })
}

const channels = { room: 'room', shop: 'shop', ticket: 'ticket', combination: 'pack' } as const

/** The newest first. */
export function boughtBy(fan: FanRecord, business: FanBusiness): Bought[] {
  const visitorId = visitorBy(fan.openId)?.id
  const since = promotedOrders(fan.distributorId, channels[business])
    .filter((order) => order.visitorId === visitorId)
    .map(({ time, sum, summary: { orderNo, price } }) => ({ time, price, earned: sum, number: orderNo }))
  return [...since, ...earlier(fan, business)].sort((a, b) => b.time.localeCompare(a.time))
}
