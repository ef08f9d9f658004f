import { destinationMoment, destinationTime } from '@/utils/dates'
import { moment } from './calendar'

/** The steps of a parcel, with the hours after the carrier has taken it. */
const way: [hours: number, status: string][] = [
  [0, '【霁川市】顺丰速运已收件'],
  [4, '【霁川市】快件已发往贵阳转运中心'],
  [14, '【贵阳市】快件已到达观山湖营业点'],
  [16, '【贵阳市】快件正在派送中，派送员：谢师傅 13900001234'],
]

/** The steps until now of a parcel that the carrier has taken at this time, the oldest first. */
export const parcelSteps = (taken: string): { status: string; time: string }[] =>
  way
    .map(([hours, status]) => ({ status, time: destinationMoment(destinationTime(taken) + hours * 3600_000) }))
    .filter(({ time }) => time <= moment())
