import { computed, ref } from 'vue'
import type { Ref } from 'vue'
import type { TimeSlot } from '../types'
import { slotsOn } from './choice'

/**
 * The slots of a day. Slots may end while the form is open: call `recheck` before an order, so that those have nothing
 * left.
 */
export function useSlots(day: Ref<string | undefined>, records: Ref<readonly TimeSlot[] | undefined>) {
  const checks = ref(0)
  const slots = computed(() => {
    void checks.value
    return day.value ? slotsOn(day.value, records.value ?? []) : []
  })
  return { slots, recheck: () => void checks.value++ }
}
