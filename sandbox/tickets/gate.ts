import type { TicketOrder } from '@/pages/scenicPKG/marlixTicket/api'
import type { PointCard } from '@/pages/scenicPKG/marlixTicket/orderApi'
import { bookingStates, paymentStates } from '@/utils/marlix/codes'
import { refuse } from '../server'
import { sum } from './orderRecord'
import { findByCode, openTickets, vouchersOf, type StoredOrder } from './orders'

/** Tickets at the gate, and points cards at the places that accept them. */

/** The points cards in an order, with the points that are left and those that each place has taken. */
export function pointCards({ record, sales, visits }: StoredOrder): PointCard[] {
  return (record.ticketOrders ?? []).flatMap((line, index) => {
    const { total, stations } = sales[index]!.ticket.points ?? {}
    if (!total || !stations) return []
    return vouchersOf(line).map(({ ticketInnerNo, isUse }) => {
      const code = ticketInnerNo ?? ''
      const places = stations.map(({ name, cost, minutes, times }) => {
        const checkNum = (visits ?? []).filter((visit) => visit.code === code && visit.place === name).length
        const usePoint = checkNum * cost
        return { stationName: name, costPoint: cost, intervalTime: minutes, maxUseNum: times, checkNum, usePoint }
      })
      return {
        no: code,
        ticketInnerNo: code,
        sta: isUse === 'T' ? 'O' : 'R',
        point: total,
        usePoint: sum(places.map(({ usePoint }) => usePoint)),
        canCheckAndCheckedStationList: places,
      }
    })
  })
}

const isSpent = ({ point, usePoint, canCheckAndCheckedStationList }: PointCard) =>
  canCheckAndCheckedStationList.every(
    ({ checkNum, maxUseNum, costPoint }) => (checkNum ?? 0) >= maxUseNum || point - usePoint < costPoint,
  )

/** Takes points from a card at a place. Returns true if nothing is left that the card can be used for. */
function usePoints(order: StoredOrder, code: string, place: string): boolean {
  const card = () => pointCards(order).find(({ no }) => no === code)!
  const { point, usePoint, canCheckAndCheckedStationList } = card()
  const station =
    canCheckAndCheckedStationList.find(({ stationName }) => stationName === place) ?? refuse('请选择核销点')
  if (station.checkNum! >= station.maxUseNum || point - usePoint < station.costPoint) refuse('剩余点数不足')
  ;(order.visits ??= []).push({ code, place })
  return isSpent(card())
}

/** Redeems a ticket by its code, or all tickets by the code of the order. Points cards need the `place`. */
export function useTickets(code: string, place = ''): TicketOrder {
  const order = findByCode(code)
  const { record } = order
  const { PAID, REFUNDED_IN_PART } = paymentStates
  const isPaid = record.paySta === PAID || record.paySta === REFUNDED_IN_PART
  const isOpen = record.sta === bookingStates.READY || record.sta === bookingStates.IN_USE
  if (!isPaid || !isOpen) refuse('该票当前不可使用')
  const meant = openTickets(record).filter(({ voucher }) =>
    [record.assistCheckNo, voucher.ticketInnerNo].includes(code),
  )
  if (!meant.length) refuse('该票已使用或已退')
  for (const { line, voucher } of meant) {
    if (line.isOpenPoint === 'T' && !usePoints(order, voucher.ticketInnerNo ?? '', place)) continue
    voucher.isUse = 'T'
    line.alreadyCheckNum = (line.alreadyCheckNum ?? 0) + 1
  }
  record.sta = openTickets(record).length ? bookingStates.IN_USE : bookingStates.DONE
  return record
}
