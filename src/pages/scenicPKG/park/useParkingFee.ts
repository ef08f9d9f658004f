import { computed, watch } from 'vue'
import { useAnswer } from '@/utils/requests/useAnswer'
import { fetchFee } from './api'
import type { FeeQuery } from './api'
import { isPending } from './parkingFee'

const AGAIN_MS = 2000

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
  const pending = computed(() => isPending(fee.value))
  watch(loading, (isLoading, _, onCleanup) => {
    if (isLoading || !pending.value) return
    const timer = setTimeout(load, AGAIN_MS)
    onCleanup(() => clearTimeout(timer))
  })
  return { fee, pending, error, loading, load }
}
