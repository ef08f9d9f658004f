import { defineStore } from 'pinia'
import { shallowRef } from 'vue'
import type { HotelKeyword } from '@/store'

/** Carries the keywords of one group from the keyword page to the page that lists them all. */
export const useKeywordStore = defineStore('hotelKeywords', () => {
  const keywordList = shallowRef<HotelKeyword[]>([])
  const setKeywordList = (list?: HotelKeyword[] | null) => void (keywordList.value = list ?? [])
  return { keywordList, setKeywordList }
})
