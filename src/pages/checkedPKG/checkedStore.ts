import { defineStore } from 'pinia'
import { computed, ref, shallowRef } from 'vue'
import { destinationDate } from '@/utils/dates'

/**
 * What the staff's home page shows: the list of records, the staff member's own page, or neither while a code is
 * redeemed.
 */
export type RoutePage = 'index' | 'my' | 'code'

/**
 * The period of the listed records: a month (type 1) or a range of days (type 2). The values of the other type are
 * kept.
 */
export interface DateTarget {
  type: 1 | 2
  month: string
  startTime: string
  endTime: string
}

export const useCheckedStore = defineStore('checkedStore', () => {
  const routePage = ref<RoutePage>('index')
  const chosen = shallowRef<Partial<DateTarget>>({})
  const dateTarget = computed((): DateTarget => {
    const today = destinationDate()
    return { type: 1, month: today.slice(0, 7), startTime: today, endTime: today, ...chosen.value }
  })

  return {
    routePage,
    dateTarget,
    setRoutePage: (page: RoutePage) => void (routePage.value = page),
    setDateTarget: (changes: Partial<DateTarget>) => void (chosen.value = { ...chosen.value, ...changes }),
  }
})
