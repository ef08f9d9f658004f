import { getStorage } from '@/kit/storage'
import { useStore } from '@/store'
import { destinationTime, serverNow } from '@/utils/dates'
import { RequestFailure } from '@/utils/requests/http'
import { setPhoneStorage } from '@/utils/visitor/visitorStorage'

/**
 * Attempts to redeem a code whose response was lost, or whose result the staff haven't seen. The code may have been
 * redeemed all the same. If the next attempt finds it used, these notes show whether such an attempt was the reason.
 * Otherwise the code was used before, and must not admit anybody again. The notes outlast a reload.
 */

interface Attempt {
  code: string
  /** When it began, in ms. */
  began: number
  /** The staff haven't seen the result yet. */
  open: boolean
  /** When the code was last redeemed before this attempt, as far as this phone knows. */
  before?: string | null
}

const KEY = 'writeOffAttempts'
const MAX_ATTEMPTS = 50
/**
 * How long attempts are remembered. After that the visitor has left, or the staff have admitted them without the app.
 */
const LASTS_MS = 10 * 60_000
/** How far the phone's estimate of the server's time may be off, plus the fractions of a second that records lack. */
const CLOCK_MS = 3000

const read = () => getStorage<Attempt[]>(KEY) ?? []
const find = (code: string) => read().find((attempt) => attempt.code === code && serverNow() - attempt.began < LASTS_MS)
const keep = (attempt: Attempt) =>
  setPhoneStorage(KEY, [attempt, ...read().filter(({ code }) => code !== attempt.code)].slice(0, MAX_ATTEMPTS))

/** Whether there was an attempt to redeem this code whose result the staff haven't seen. */
export const isOpen = (code: string): boolean => Boolean(find(code)?.open)

/** Redeems a code by `send`, and notes the attempt. `before` is when the code was last redeemed, if that is known. */
export async function attempt<T>(code: string, send: () => Promise<T>, before?: string | null): Promise<T> {
  const last = find(code)
  if (!last?.open) keep({ code, began: serverNow(), open: true, before: before ?? last?.before })
  try {
    return await send()
  } catch (error) {
    // A refusal is the result of this attempt, but says nothing about an earlier one.
    if (!last?.open && !(error instanceof RequestFailure)) endAttempt(code, before)
    throw error
  }
}

/** Call when the staff know the result. `time` is when the code was redeemed. */
export function endAttempt(code: string, time?: string | null): void {
  keep({ code, began: serverNow(), open: false, before: time })
}

/** Whether the open attempt has redeemed the code: it was this staff member, and after the attempt began. */
export function isFromAttempt(code: string, writer?: string | null, time?: string | null): boolean {
  const attempt = find(code)
  return Boolean(
    attempt?.open &&
    time &&
    writer &&
    writer === useStore().checkUserInfo.name &&
    time !== attempt.before &&
    destinationTime(`${time}`) >= attempt.began - CLOCK_MS,
  )
}
