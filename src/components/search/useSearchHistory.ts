import { ref } from 'vue'
import { getStorage, removeStorage } from '@/kit/storage'
import { setPhoneStorage } from '@/utils/visitor/visitorStorage'

const MAX_KEYWORDS = 36

/** The keywords whose results were opened in one of the searches, newest first. The phone keeps them under `key`. */
export function useSearchHistory(key: 'historySearch' | 'historySearchShop') {
  const history = ref(getStorage<string[]>(key) ?? [])

  function remember(keyword: string) {
    if (!keyword.trim()) return
    history.value = [keyword, ...history.value.filter((one) => one !== keyword)].slice(0, MAX_KEYWORDS)
    setPhoneStorage(key, history.value)
  }

  function forget() {
    history.value = []
    removeStorage(key)
  }

  return { history, remember, forget }
}
