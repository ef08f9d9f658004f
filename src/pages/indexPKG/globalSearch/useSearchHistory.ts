import { ref } from 'vue'
import { getStorage, removeStorage, setStorage } from '@/kit/storage'

const KEY = 'historySearch'
const MOST = 36

/** The keywords that have led to something, newest first. They stay on the phone. */
export function useSearchHistory() {
  const history = ref(getStorage<string[]>(KEY) ?? [])

  function remember(keyword: string) {
    history.value = [keyword, ...history.value.filter((one) => one !== keyword)].slice(0, MOST)
    setStorage(KEY, history.value)
  }

  function forget() {
    history.value = []
    removeStorage(KEY)
  }

  return { history, remember, forget }
}
