import { visitorNotes } from '@/utils/visitorNotes'

/** What this phone knows of an order's points before the order does. After a day every order knows of its points. */
interface PointsNote {
  taken?: boolean
  /** Their answer is on its way, or got lost: until then, in ms, they may still be taken. */
  until?: number
}

const notes = visitorNotes<PointsNote>('mallPoints')

export const readNote = (orderId: string): PointsNote => notes.read(orderId) ?? {}
/** Without a note, forgets the one that was there. */
export const writeNote = (orderId: string, note?: PointsNote): void => notes.write(orderId, note)
