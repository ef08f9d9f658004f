import { ref, watch } from 'vue'
import { usePagedList } from '@/utils/requests/usePagedList'
import { useDebounce } from '@/utils/useDebounce'
import { fetchProducts } from './lists'
import type { ProductQuery } from './lists'

const DEBOUNCE_MS = 300

/** A list of products that is filtered by `name` once the visitor stops typing. Call `restart` if `query` changes. */
export function useProductSearch(query: () => ProductQuery, pageSize = 20) {
  const name = ref('')
  /** The query for the rows on the screen: further pages must be requested with the same one. */
  let currentQuery: ProductQuery = {}
  const { restart, ...products } = usePagedList((page) => fetchProducts(page, currentQuery), { pageSize })

  function search() {
    currentQuery = { ...query(), name: name.value }
    return restart()
  }
  const searchSoon = useDebounce(search, DEBOUNCE_MS)
  watch(name, () => {
    if (name.value) return searchSoon()
    searchSoon.cancel()
    void search()
  })

  return { ...products, name, restart: search }
}
