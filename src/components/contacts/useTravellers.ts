import { watch } from 'vue'
import { useEvent } from '@/kit/events'
import { useRequest } from '@/utils/requests/useRequest'
import { fetchTravellers, withTraveller } from './travellers'
import type { Traveller } from './travellers'

/**
 * The visitor's travellers, for an order whose people are chosen from them. An unfinished order is restored with the
 * details that they had when it was left: replace these by the records in `all`, and don't send the order while
 * `findFault` returns a message. `all` is `undefined` until the list has loaded.
 */
export function useTravellers(isNeeded = true) {
  const { data: all, error, loading, load, clear } = useRequest(fetchTravellers)
  const refresh = () => void (isNeeded && load())
  refresh()

  // Always reload, as a pending response may be older than the change.
  function follow(change: (travellers: Traveller[]) => Traveller[]) {
    all.value = all.value && change(all.value)
    refresh()
  }
  useEvent('createContact', (created) => follow((travellers) => withTraveller(travellers, created)))
  useEvent('updateContact', (updated) => follow((travellers) => withTraveller(travellers, updated)))
  useEvent('delContect', (deleted) =>
    follow((travellers) => travellers.filter(({ contactId }) => `${contactId}` !== `${deleted}`)),
  )
  useEvent('unclearContact', () => {
    clear()
    refresh()
  })

  /** Stays true until the list has loaded, also while a retry is in flight. */
  let hasFailed = false
  watch([all, error], () => (hasFailed = !all.value && (hasFailed || Boolean(error.value))))

  /**
   * Returns a message while the order has to wait for the list, and retries if it has failed to load. `contact` is
   * somebody whose details can also be typed in. Typed details have no id, and don't need the list.
   */
  function findFault(contact?: { contactId?: Traveller['contactId'] }): string | undefined {
    if (!isNeeded || all.value || (contact && !contact.contactId)) return undefined
    if (!loading.value) refresh()
    if (!hasFailed) return '正在查询联系人，请稍候'
    return `联系人加载失败，请稍后再试${contact ? '，或重新填写姓名、手机号码和证件号码' : ''}`
  }

  return { all, error, load, findFault }
}
