import { getStorage } from '@/kit/storage'
import { useStore } from '@/store'
import { destinationTime, serverNow } from '@/utils/dates'
import { RequestFailure } from '@/utils/http'
import { setPhoneStorage } from '@/utils/visitorStorage'

/**
 * Write-offs whose answer got lost, or whose result nobody has seen. The code may have been written off all the same: the next try, also after a reload,
 * tells that from an earlier write-off of the same code, which lets nobody in a second time.
 */

interface Attempt {
  code: string
  /** When it began, in ms. */
  began: number
  /** Nobody knows its result yet. */
  open: boolean
  /** When the code was last written off before, as far as this phone knows. */
  before?: string | null
}

const KEY = 'writeOffAttempts'
const MAX_ATTEMPTS = 50
/** Afterwards the visitor has gone, or was let in by hand. */
const LASTS_MS = 10 * 60_000
/** By how much the phone's idea of the server's time, and times without fractions, may be wrong. */
const CLOCK_MS = 3000

const read = () => getStorage<Attempt[]>(KEY) ?? []
const find = (code: string) => read().find((attempt) => attempt.code === code && serverNow() - attempt.began < LASTS_MS)
const keep = (attempt: Attempt) =>
  setPhoneStorage(KEY, [attempt, ...read().filter(({ code }) => code !== attempt.code)].slice(0, MAX_ATTEMPTS))

/** Whether nobody has seen what came of an earlier try to write this code off. */
export const isOpen = (code: string): boolean => Boolean(find(code)?.open)

/** Writes a code off by `send`. `before` is when it was last written off, where that is known. */
export async function attempt<T>(code: string, send: () => Promise<T>, before?: string | null): Promise<T> {
  const last = find(code)
  if (!last?.open) keep({ code, began: serverNow(), open: true, before: before ?? last?.before })
  try {
    return await send()
  } catch (error) {
    // A refusal is an answer too, though not to an earlier try.
    if (!last?.open && !(error instanceof RequestFailure)) endAttempt(code, before)
    throw error
  }
}

/** The staff know the outcome; `time` is when the code was written off. */
export function endAttempt(code: string, time?: string | null): void {
  keep({ code, began: serverNow(), open: false, before: time })
}

/** Whether this write-off is the one whose answer got lost: by this very person, and since the attempt began. */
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
