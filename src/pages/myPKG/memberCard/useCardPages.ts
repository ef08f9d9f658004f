import { computed, shallowRef, watch } from 'vue'
import { getCurrentCard } from '@/utils/marlix/member'
import { usePagedList } from '@/utils/requests/usePagedList'
import type { PageQuery } from '@/utils/requests/usePagedList'
import { onShowSignedIn } from '@/utils/visitor/onShowSignedIn'

/**
 * Loads a list about the member's chosen card, page by page. When another card is chosen, the list is cleared at once
 * and loaded for that card. It is refreshed whenever the member comes back to the page.
 */
export function useCardPages<T, CardPage extends { totalRows?: number | null }>(
  fetchPage: (query: { cardId: string; firstResult: number; pageSize: number }) => Promise<CardPage | null>,
  entriesOf: (response: CardPage) => T[] | null | undefined,
  pageSize: number,
) {
  const card = computed(getCurrentCard)
  const cardId = computed(() => card.value?.cardId)
  /** The latest response. It also holds what applies to all pages, such as sums. Empty for a member without a card. */
  const summary = shallowRef<CardPage>()

  async function send({ firstResult, pageSize }: PageQuery) {
    const requestedId = cardId.value
    const response = requestedId ? await fetchPage({ cardId: requestedId, firstResult, pageSize }) : ({} as CardPage)
    if (!response || requestedId !== cardId.value) return null
    summary.value = response
    return { datas: entriesOf(response), totalRows: response.totalRows }
  }

  const pages = usePagedList<T>(send, { pageSize })
  onShowSignedIn(pages.refresh)
  watch(cardId, () => {
    summary.value = undefined
    void pages.restart()
  })

  return { card, summary, ...pages }
}
