import type { ReservationArea } from '@/pages/appointmentPKG/records'
import { day, findScenicArea, products } from '../world'

/** The scenic areas that take reservations, as records of the reservation service. */

type Times = [beginTime: string, endTime: string]

interface Facts {
  type: 1 | 2 | 3 | 4
  /** The time slots of each day. */
  times?: Times[]
  /** Whether it is full at some times. */
  busy?: boolean
  /** The number of companions that a visitor may bring. */
  companions?: number
  /** The tickets that the area itself sells. */
  tickets?: string[]
  tips?: string
}

/** By the id of the scenic area. The old town is always open, so that there is always something to reserve today. */
const facts: Record<string, Facts> = {
  1001: {
    type: 3,
    times: [
      ['07:30', '09:30'],
      ['09:30', '12:00'],
      ['12:00', '14:00'],
      ['14:00', '15:30'],
    ],
    busy: true,
    companions: 2,
    tickets: ['3015', '3025'],
    tips: '山顶风大，请带一件外套。\n索道末班下行17:30，请留足下山时间。',
  },
  1002: {
    type: 1,
    times: [
      ['08:30', '12:00'],
      ['12:00', '17:00'],
    ],
    companions: 5,
  },
  1003: { type: 2 },
  1004: { type: 4, tips: '梯田里有农户在干活，请走田埂。' },
  // The record lacks many fields, as some operators leave them.
  1005: { type: 1, times: [['09:00', '17:00']] },
  // The tickets can't be bought, because none is on sale yet.
  1006: { type: 3, times: [['08:00', '17:30']], companions: 3, tickets: [] },
  1007: { type: 4 },
  1008: {
    type: 1,
    times: [
      ['08:30', '21:30'],
      ['00:00', '23:59'],
    ],
    companions: 3,
  },
  1009: { type: 2 },
  // Out of season: no dates.
  1010: { type: 1 },
  1012: {
    type: 1,
    times: [
      ['09:00', '12:00'],
      ['13:00', '17:00'],
    ],
    companions: 4,
    tips: '周一闭馆，节假日除外。',
  },
}

/** The id of a scenic area in the reservation service. `undefined` if the area takes no reservations. */
export const reservationIdOf = (scenicId: string) => (scenicId in facts ? `R${scenicId}` : undefined)

/** The number of days that are listed, from today on. The last one is only announced. */
const DAYS = 7
export const isAnnounced = (date: string) => date === day(DAYS - 1)

function areaOf(scenicId: string, { type, times, tickets, tips = '' }: Facts): ReservationArea {
  const area = findScenicArea(scenicId)!
  const isBare = scenicId === '1005'
  const shops = products.filter(({ id }) => tickets?.includes(id)).map(({ saleSubMchId }) => saleSubMchId)
  return {
    id: `9${scenicId}`,
    reservationId: reservationIdOf(scenicId)!,
    scenicId,
    scenicName: area.name,
    coverPath: area.coverUrl,
    scenicLevel: area.scenicLevel,
    areaTag: area.areaTag,
    address: `${area.blongPlace}${area.detailArea}`,
    openingTime: area.openStartTime,
    endingTime: area.openEndTime,
    reservationType: type,
    subMerchantId: area.subMchId,
    dateVoList: times ? Array.from({ length: DAYS }, (_, later) => ({ reservationDate: day(later) })) : [],
    tips,
    description: area.description,
    telephone: scenicId === '1001' ? `${area.telephone},13900001001` : area.telephone,
    latitude: area.latitude,
    longitude: area.longitude,
    productIdList: tickets,
    relateShops: [...new Set(shops)],
    ...(isBare && {
      coverPath: null,
      scenicLevel: null,
      areaTag: null,
      address: '',
      openingTime: null,
      endingTime: null,
      tips: null,
      description: null,
      telephone: null,
      latitude: null,
      longitude: '',
    }),
  }
}

export const reservationAreas = (): ReservationArea[] =>
  Object.entries(facts).map(([scenicId, area]) => areaOf(scenicId, area))

export const findReservationArea = (reservationId: string) =>
  reservationAreas().find((area) => area.reservationId === reservationId)

/** The facts about a scenic area. Areas without any have no time slots. */
export const timesOf = (scenicId: string): Facts => facts[scenicId] ?? { type: 2 }

export const sessionIdOf = (scenicId: string, date: string, beginTime: string) => `${scenicId}/${date}/${beginTime}`
