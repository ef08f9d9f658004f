import { destinationDate, destinationTime, serverNow } from '../dates'
import { isAmount } from '../filters'
import { listOf } from '../requests/oddAnswers'
import { cancelConditions } from './codes'

/** The cancellation rule of a room or ticket, as in its product and order records. */
export interface CancelRule {
  cancelCondition?: string | null
  cancelPrehour?: number | null
  cancelRules?: CancelStep[] | null
  /** "SCORE" when paid with points. */
  payMethod?: string | null
}

export interface CancelStep {
  refundMoney?: number | null
  /** In percent. */
  refundRate?: number | null
  /** Hours from the base time; -1 means no limit. */
  preTime: number
  preTimeEnd: number
}

/** The steps of a rule. Leaves out any without hours, which would read as if cancelling were free. */
export const cancelSteps = ({ cancelRules }: Pick<CancelRule, 'cancelRules'>): CancelStep[] =>
  listOf(cancelRules)
    .filter(({ preTime, preTimeEnd }) => isAmount(preTime) && isAmount(preTimeEnd))
    .map(({ preTime, preTimeEnd, refundMoney, refundRate }) => ({
      preTime: Number(preTime),
      preTimeEnd: Number(preTimeEnd),
      refundMoney: Number(refundMoney ?? 0),
      refundRate: Number(refundRate ?? 0),
    }))

/** One row of the cancellation table. */
export interface CancelRow {
  time: string
  discount: string
  discountDesc: string
}

const HOUR_MS = 3_600_000

/** The time `hours` after the base time, at the destination: "05月01日", the `gap`, "12:00". */
function hoursAfter(base: string, hours: number, gap: string): string {
  const time = destinationTime(base) + hours * HOUR_MS
  const [, month, day] = destinationDate(time).split('-')
  const clock = new Date(time + 8 * HOUR_MS).toISOString().slice(11, 16)
  return `${month}月${day}日${gap}${clock}`
}

/** The rows that explain a cancellation rule. The base time, "YYYY-MM-DD HH:mm:ss", is today at noon by default. */
export function getCancelDesc(rule: CancelRule, baseTime = ''): CancelRow[] {
  if (Number.isNaN(destinationTime(baseTime))) baseTime = `${destinationDate()} 12:00:00`
  const always = (text: string): CancelRow[] => [{ time: '', discount: text, discountDesc: text }]
  switch (rule.cancelCondition) {
    case cancelConditions.ANYTIME:
      return always('随意取消')
    case cancelConditions.NEVER:
      return always('不可取消')
    case cancelConditions.IN_TIME: {
      const time = `${hoursAfter(baseTime, rule.cancelPrehour || 0, ' ')}前`
      return [{ time, discount: '可免费取消', discountDesc: '可免费取消' }]
    }
    case cancelConditions.BY_RULES:
      return cancelSteps(rule).flatMap((step) => describeStep(step, baseTime, rule.payMethod === 'SCORE'))
    default:
      return []
  }
}

/** The rows of `getCancelDesc` that still apply: a deadline that has passed would read like an offer. */
export function currentCancelRows(rule: CancelRule, baseTime: string): CancelRow[] {
  /** Not a number if the base time is unknown. Then all rows apply. */
  const hours = (serverNow() - destinationTime(baseTime)) / HOUR_MS
  const steps = cancelSteps(rule)
  const cancelRules = steps.filter(({ preTimeEnd }) => preTimeEnd === -1 || !(preTimeEnd <= hours))
  const isOver = {
    [cancelConditions.IN_TIME]: (rule.cancelPrehour || 0) <= hours,
    [cancelConditions.BY_RULES]: steps.length > 0 && !cancelRules.length,
  }[`${rule.cancelCondition}`]
  const text = '已过免费取消时间'
  if (isOver) return [{ time: '', discount: text, discountDesc: text }]

  const rows = getCancelDesc({ ...rule, cancelRules }, baseTime)
  // Once the step without an end has begun, it is the only one left, and its start would read like a deadline, too.
  const [step] = cancelRules
  const isLast = rule.cancelCondition === cancelConditions.BY_RULES && step?.preTimeEnd === -1 && step.preTime <= hours
  return isLast ? rows.map((row) => ({ ...row, time: '' })) : rows
}

function describeStep(step: CancelStep, baseTime: string, inPoints: boolean): CancelRow[] {
  const at = (hours: number) => (hours === -1 ? '' : hoursAfter(baseTime, hours, ''))
  const start = at(step.preTime)
  const end = at(step.preTimeEnd)
  if (!start && !end) return []
  const time = start && end ? `${start} ~ ${end}` : start ? `${start}内` : `${end}前`

  const rate = step.refundRate || 0
  const money = step.refundMoney || 0
  if (!rate && !money) return [{ time, discount: '取消免费', discountDesc: '取消免费' }]
  const cost = rate > 0 ? `扣除房费${rate}%` : `扣除房费${money}${inPoints ? '积分' : '元'}`
  return [{ time, discount: cost, discountDesc: `取消${cost}` }]
}
