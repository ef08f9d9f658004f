import { ref, watch } from 'vue'
import { useDebounce } from '@/utils/useDebounce'
import { usePagedList } from '@/utils/usePagedList'
import { fetchProducts } from './lists'
import type { ProductQuery } from './lists'

const PAUSE_MS = 300

/** A list of products that a name narrows down, once its typing has paused. Call `restart` after another choice. */
export function useProductSearch(query: () => ProductQuery, pageSize = 20) {
  const name = ref('')
  /** What the rows on the screen were asked for with: more of them must be asked for alike. */
  let asked: ProductQuery = {}
  const { restart, ...products } = usePagedList((page) => fetchProducts(page, asked), { pageSize })

  function search() {
    asked = { ...query(), name: name.value }
    return restart()
  }
  const searchSoon = useDebounce(search, PAUSE_MS)
  watch(name, () => {
    if (name.value) return searchSoon()
    searchSoon.cancel()
    void search()
  })

  return { ...products, name, restart: search }
}
