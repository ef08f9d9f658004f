/** A name and its value, as `FactRows` shows it. */
export interface Fact {
  name: string
  value?: string | number | null | false
  isPrice?: boolean
  /** Runs when the row is tapped. */
  run?: () => void
  /** A button of its own beside the value. */
  extra?: { text: string; run: () => void }
}
