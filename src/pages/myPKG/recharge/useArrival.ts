import { ref, shallowRef } from 'vue'
import { whileHere } from '@/utils/globalMethods/pages'
import { isBeingBooked, mayBePaid } from '@/utils/payment'
import { useBookedPayments } from '@/utils/useBookedPayments'
import { useUnpaidCheck } from '@/utils/useUnpaidCheck'
import { visitorNotes } from '@/utils/visitorNotes'

interface Recharge {
  payNo: string
  /** The balance at that time, in fen. */
  before: number
}

/** The newest one alone. */
const notes = visitorNotes<Recharge>('recharge')
const NEWEST = 'newest'

/**
 * Money that was paid is on the balance a moment later only. Whoever comes back from the cashier learns that it is on its
 * way, and sees the balance change; nobody pays again because it looked as if nothing had happened.
 */
export function useArrival(loadBalance: () => Promise<number | undefined>) {
  /** The balance hasn't changed since it was handed to the cashier. */
  const pending = shallowRef<Recharge>()
  const isArriving = ref(false)

  /** Call when a recharge is handed to the cashier. */
  const note = (recharge: Recharge) => notes.write(NEWEST, recharge)

  /** Loads the balance, and again where money may be on its way. */
  async function look(): Promise<void> {
    const balance = await loadBalance()
    const recharge = notes.read(NEWEST)
    const hasArrived = balance !== undefined && balance !== recharge?.before
    if (hasArrived) notes.write(NEWEST)
    pending.value = hasArrived ? undefined : recharge
    isArriving.value = Boolean(pending.value && isBeingBooked(pending.value.payNo))
  }
  const isAwaited = ({ payNo }: Recharge) => mayBePaid(payNo)
  useBookedPayments(() => (pending.value ? [pending.value] : []), isAwaited, look)

  const isSurelyUnpaid = useUnpaidCheck()
  /** Whether another recharge may be ordered: not while the last one may be paid. */
  async function mayRecharge(): Promise<boolean> {
    // `pending` may not know of it yet: on a weak signal the balance takes its time.
    const newest = notes.read(NEWEST)
    if (newest && isAwaited(newest) && !(await whileHere(look().then(() => true)))) return false
    return !pending.value || isSurelyUnpaid(pending.value.payNo)
  }

  return { isArriving, note, look, mayRecharge }
}
