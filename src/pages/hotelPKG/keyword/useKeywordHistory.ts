import { shallowRef } from 'vue'
import { getStorage, removeStorage } from '@/kit/storage'
import type { HotelKeyword } from '@/store'
import { listOf } from '@/utils/requests/oddAnswers'
import { setPhoneStorage } from '@/utils/visitor/visitorStorage'

const KEY = 'searchHistory'
const MAX_KEYWORDS = 4

/** The last keywords that were searched for, the newest first. They are saved on the phone. */
export function useKeywordHistory() {
  const history = shallowRef(listOf(getStorage<HotelKeyword[]>(KEY)))

  function remember(keyword: HotelKeyword) {
    history.value = [keyword, ...history.value].slice(0, MAX_KEYWORDS)
    setPhoneStorage(KEY, history.value)
  }

  function forget() {
    history.value = []
    removeStorage(KEY)
  }

  return { history, remember, forget }
}
