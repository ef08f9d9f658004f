import { state } from './state'

/**
 * - `slow`: responds after three seconds
 * - `failed`: fails before anything has happened
 * - `lost`: does the work, but the response is lost
 * - `refused`: refuses with a message
 */
export interface Fault {
  /** The end of the call's path, such as "/order/placeOrder". For vendor calls, the end of the vendor's path. */
  path: string
  kind: 'slow' | 'failed' | 'lost' | 'refused'
  /** The number of calls that it affects; 1 if missing. */
  times?: number
  message?: string
}

export const faults = state<Fault[]>('faults', () => [])

/** The vendor's paths are the same with and without ".json". */
const plain = (path: string) => `/${path.replace(/^\/|\.json$/g, '')}`

/** Returns the fault that a test has requested for this path, if any, and counts it as used once. */
export function takeFault(path: string): Fault | undefined {
  const fault = faults.value.find((one) => plain(path).endsWith(plain(one.path)))
  if (!fault) return
  fault.times = (fault.times ?? 1) - 1
  if (fault.times <= 0) faults.value = faults.value.filter((one) => one !== fault)
  return fault
}

/** Calls that no file lists, and calls that threw an error. A journey that leaves any here has failed. */
export const unknown = state<string[]>('unknown', () => [])
