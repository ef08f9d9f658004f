import { state } from './state'

/**
 * - `slow`: answers after three seconds
 * - `failed`: fails before anything has happened
 * - `lost`: does what was asked, but the answer gets lost
 * - `refused`: says no with a message
 */
export interface Fault {
  /** The end of the call's path, such as "/order/placeOrder"; for vendor calls of the vendor's path. */
  path: string
  kind: 'slow' | 'failed' | 'lost' | 'refused'
  /** How many calls it hits; 1 if missing. */
  times?: number
  message?: string
}

export const faults = state<Fault[]>('faults', () => [])

/** The vendor's paths are the same with and without ".json". */
const plain = (path: string) => `/${path.replace(/^\/|\.json$/g, '')}`

/** The fault that the next call of a path is to meet, which is used up by asking. */
export function takeFault(path: string): Fault | undefined {
  const fault = faults.value.find((one) => plain(path).endsWith(plain(one.path)))
  if (!fault) return
  fault.times = (fault.times ?? 1) - 1
  if (fault.times <= 0) faults.value = faults.value.filter((one) => one !== fault)
  return fault
}

/** Calls that nobody has listed, and those that broke: a journey that leaves some has failed. */
export const unknown = state<string[]>('unknown', () => [])
