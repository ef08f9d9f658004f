import { ref } from 'vue'
import { onUnload } from '@/kit/page'
import { sleep } from '@/kit/turns'
import { isBeingBooked, mayBePaid } from '@/utils/payment'
import { visitorNotes } from '@/utils/visitorNotes'

interface Recharge {
  payNo: string
  /** The balance at that time, in fen. */
  before: number
}

/** The newest one alone. */
const notes = visitorNotes<Recharge>('recharge')
const NEWEST = 'newest'

const LOOKS = 5
const PAUSE_MS = 2000

/**
 * Money that was paid is on the balance a moment later only. Whoever comes back from the cashier learns that it is on its
 * way, and sees the balance change; nobody pays again because it looked as if nothing had happened.
 */
export function useArrival(loadBalance: () => Promise<number | undefined>) {
  const isArriving = ref(false)
  let newest = 0
  onUnload(() => newest++)

  /** Call when a recharge is handed to the cashier. */
  const note = (recharge: Recharge) => notes.write(NEWEST, recharge)

  /** Loads the balance, several times where money may be on its way. */
  async function look(): Promise<void> {
    const mine = ++newest
    const recharge = notes.read(NEWEST)
    for (let looks = 1; mine === newest; looks++) {
      const balance = await loadBalance()
      if (mine !== newest) return
      const hasArrived = balance !== undefined && balance !== recharge?.before
      if (hasArrived) notes.write(NEWEST)
      isArriving.value = Boolean(recharge && !hasArrived && isBeingBooked(recharge.payNo))
      if (!recharge || hasArrived || looks === LOOKS || !mayBePaid(recharge.payNo)) return
      await sleep(PAUSE_MS)
    }
  }

  return { isArriving, note, look }
}
