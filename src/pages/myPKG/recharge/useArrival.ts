import { ref, shallowRef } from 'vue'
import { whileHere } from '@/utils/globalMethods/pages'
import { isBeingBooked, mayBePaid } from '@/utils/orders/payment'
import { useBookedPayments } from '@/utils/orders/useBookedPayments'
import { useUnpaidCheck } from '@/utils/orders/useUnpaidCheck'
import { visitorNotes } from '@/utils/visitor/visitorNotes'

interface Recharge {
  payNo: string
  /** The balance at that time, in fen. */
  before: number
}

/** Only the newest recharge is noted. */
const notes = visitorNotes<Recharge>('recharge')
const NEWEST = 'newest'

/**
 * A recharge reaches the balance with a delay. Tells a visitor who comes back from the cashier that the money is on its
 * way, and reloads the balance until it changes. Otherwise it would look as if nothing had happened, and they might pay
 * again.
 */
export function useArrival(loadBalance: () => Promise<number | undefined>) {
  /** The last recharge, as long as the balance hasn't changed since it was handed to the cashier. */
  const pending = shallowRef<Recharge>()
  const isArriving = ref(false)

  /** Call when a recharge is handed to the cashier. */
  const note = (recharge: Recharge) => notes.write(NEWEST, recharge)

  /** Loads the balance. `useBookedPayments` repeats this while money may be on its way. */
  async function checkBalance(): Promise<void> {
    const balance = await loadBalance()
    const recharge = notes.read(NEWEST)
    const hasArrived = balance !== undefined && balance !== recharge?.before
    if (hasArrived) notes.write(NEWEST)
    pending.value = hasArrived ? undefined : recharge
    isArriving.value = Boolean(pending.value && isBeingBooked(pending.value.payNo))
  }
  useBookedPayments(() => (pending.value ? [pending.value.payNo] : []), mayBePaid, checkBalance)

  const isSurelyUnpaid = useUnpaidCheck()
  /** Whether another recharge may be ordered. False while the last one may have been paid. */
  async function mayRecharge(): Promise<boolean> {
    // `pending` may not be set yet: on a weak signal the balance loads slowly.
    const newest = notes.read(NEWEST)
    if (newest && mayBePaid(newest.payNo) && !(await whileHere(checkBalance().then(() => true)))) return false
    return !pending.value || isSurelyUnpaid(pending.value.payNo)
  }

  return { isArriving, note, checkBalance, mayRecharge }
}
