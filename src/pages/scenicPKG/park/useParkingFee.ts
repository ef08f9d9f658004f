import { computed } from 'vue'
import { useBookedPayments } from '@/utils/orders/useBookedPayments'
import { useAnswer } from '@/utils/requests/useAnswer'
import { fetchFee } from './api'
import type { FeeQuery } from './api'
import { isBeingBooked, mayBePaid } from './parkingFee'

/**
 * The fee of a parked car; `null` if it isn't in the car park. Reloads until a payment that was just made has arrived.
 */
export function useParkingFee(query: () => FeeQuery | undefined) {
  const {
    data: fee,
    error,
    loading,
    load,
  } = useAnswer(query, ({ areaId, parkNumber, plate }) => fetchFee({ areaId, parkNumber, plate }))
  useBookedPayments(() => (fee.value ? [fee.value] : []), mayBePaid, load)
  return { fee, isBeingBooked: computed(() => isBeingBooked(fee.value)), error, loading, load }
}
