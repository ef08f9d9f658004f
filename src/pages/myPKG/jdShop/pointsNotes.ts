import { visitorNotes } from '@/utils/visitor/visitorNotes'

/** Whether an order's points are paid, noted until the order itself shows it. That takes a day at most. */
interface PointsNote {
  taken?: boolean
  /** The response to the payment is pending, or was lost. The points may still be taken until this time, in ms. */
  until?: number
}

const notes = visitorNotes<PointsNote>('mallPoints')

export const readNote = (orderId: string): PointsNote => notes.read(orderId) ?? {}
/** Saves a note. Without one, deletes the previous note. */
export const writeNote = (orderId: string, note?: PointsNote): void => notes.write(orderId, note)
