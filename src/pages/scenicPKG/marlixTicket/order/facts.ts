/** A named row on a card of an order's page. Without a value it is left out. */
export interface Fact {
  name: string
  value?: string | number | null | false
  isPrice?: boolean
  /** What a tap on the row does. */
  run?: () => void
  /** A button of its own beside the value. */
  extra?: { text: string; run: () => void }
}
