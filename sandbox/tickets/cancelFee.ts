import type { CancelStep } from '@/utils/marlix/cancelRules'

/** The fee for cancelling under a rule with steps, in percent. The hours are counted back from the start of the day. */
export function feeRate(order: { cancelRules?: CancelStep[] | null; occDate: string }): number {
  const hoursLeft = Math.max(0, (Date.parse(`${order.occDate.slice(0, 10)}T00:00:00+08:00`) - Date.now()) / 3600_000)
  const step = order.cancelRules?.find(
    ({ preTime, preTimeEnd }) => hoursLeft >= preTime && (preTimeEnd === -1 || hoursLeft < preTimeEnd),
  )
  return step?.refundRate ?? 0
}
