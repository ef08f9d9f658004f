import { useEvent } from '@/kit/events'
import { onShow } from '@/kit/page'
import { useRequest } from '@/utils/requests/useRequest'
import { fetchTravellers, withTraveller } from './travellers'
import type { Traveller } from './travellers'

/**
 * The visitor's travellers, for an order whose people are chosen from them. An unfinished order is restored with the
 * details that they had when it was left: replace these by the records in `all`, and don't send the order while
 * `findFault` returns a message. `all` is `undefined` until the list has loaded.
 */
export function useTravellers(isNeeded = true) {
  const { data: all, error, loading, load, clear } = useRequest(fetchTravellers, { autoRetry: true })
  const refresh = () => void (isNeeded && load())
  refresh()
  // Retry: the visitor may have signed in.
  onShow(() => error.value && !all.value && refresh())

  // Always reload, as a pending response may be older than the change.
  function follow(change: (travellers: Traveller[]) => Traveller[]) {
    all.value = all.value && change(all.value)
    refresh()
  }
  useEvent('createContact', (created) => follow((travellers) => withTraveller(travellers, created)))
  useEvent('updateContact', (changed) => follow((travellers) => withTraveller(travellers, changed)))
  useEvent('delContect', (deleted) =>
    follow((travellers) => travellers.filter(({ contactId }) => `${contactId}` !== `${deleted}`)),
  )
  useEvent('unclearContact', () => {
    clear()
    refresh()
  })

  /**
   * Returns a message if it isn't known yet whether the details of the `chosen` people are up to date. People without
   * an id were typed in.
   */
  function findFault(chosen: readonly { contactId?: Traveller['contactId'] }[]): string | undefined {
    if (!isNeeded || all.value || chosen.every(({ contactId }) => !contactId)) return undefined
    if (!loading.value) refresh()
    return '正在查询联系人，请稍候'
  }

  return { all, error, load, findFault }
}
