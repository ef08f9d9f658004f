import { getStorage, setStorage } from '@/kit/storage'

/**
 * What this phone knows of an order's points before the order does. It outlives a restart, as the phone may end the app
 * while the points are being taken.
 */
interface PointsNote {
  taken?: boolean
  /** Their answer is on its way, or got lost: until then, in ms, they may still be taken. */
  until?: number
}

const KEY = 'mallPoints'
/** By then every order knows of its points. */
const KEPT_MS = 24 * 3600_000

type Notes = Record<string, PointsNote & { writtenAt: number }>

export const readNote = (orderId: string): PointsNote => getStorage<Notes>(KEY)?.[orderId] ?? {}

/** Without a note, forgets the one that was there. */
export function writeNote(orderId: string, note?: PointsNote): void {
  const now = Date.now()
  const others = Object.entries(getStorage<Notes>(KEY) ?? {}).filter(
    ([id, { writtenAt }]) => id !== orderId && writtenAt > now - KEPT_MS,
  )
  setStorage(KEY, { ...Object.fromEntries(others), ...(note && { [orderId]: { ...note, writtenAt: now } }) })
}
