import { ref, shallowRef } from 'vue'
import { prepareWhenIdle } from '@/kit/idle'
import { isRough } from '@/kit/location'
import { open, relaunch } from '@/kit/nav'
import { useCovered } from '@/kit/page'
import { showToast, whileLoading } from '@/kit/ui'
import { $getLocation } from '@/utils/globalMethods/phone'
import { listOf } from '@/utils/requests/oddAnswers'
import { messageOf, tellFailure } from '@/utils/requests/tellFailure'
import { TOO_ROUGH, whyNotFound } from '@/utils/visitor/findVisitor'
import { checkIn, codeOf, fetchCheckInList, fetchReservationId, USED } from './api'
import type { CheckInList } from './api'

const RECORD = '/pages/appointmentPKG/particulars/main'
const OUTSIDE = '您目前的定位不在景区范围内，不能核销'
const LATER = '核销失败，请稍候重试'

/** The action that the dialog offers besides closing the page. */
type Offer = 'reserve' | 'detail' | 'confirm'

export interface CheckInDialog {
  title: string
  message?: string
  list?: CheckInList
  offer?: Offer
}

/**
 * The visitor was refused because of their position, and may have come closer since: an earlier position doesn't count.
 * It outlasts the page, as they scan the code again.
 */
let wasAway = false

/** Lets a visitor at the gate use their reservation of a scenic area without the staff. */
export function useCheckIn(scenicId: string) {
  const dialog = shallowRef<CheckInDialog>()
  /** The reservation to use. */
  const cId = ref('')
  const covered = useCovered()
  /** There is no reservation to use, and no message about it. */
  const hasNone = ref(false)
  let busy = false
  prepareWhenIdle(RECORD)

  /** Looks for reservations, and uses a single one at once. Does nothing if it is already running. */
  async function check(): Promise<void> {
    if (busy) return
    busy = true
    try {
      await findReservations()
    } finally {
      busy = false
    }
  }

  async function findReservations() {
    const position = await whileLoading($getLocation({ tapped: true, now: wasAway }), '定位中…').catch(() => undefined)
    if (!position?.latitude) {
      dialog.value = { title: '核销失败', message: await whyNotFound(OUTSIDE) }
      return
    }
    cId.value = ''
    hasNone.value = false
    const list = await whileLoading(fetchCheckInList(scenicId, position), '').catch(() => undefined)
    if (!list) {
      dialog.value = { title: '核销失败', message: LATER }
      return
    }
    const { errMsg, status } = list
    const records = listOf(list.recordDetailVos)
    const none = Number(status) === 2
    wasAway = Boolean(errMsg) && !none
    if (errMsg) {
      const title = none ? '无预约订单' : '核销失败'
      const message = !none && isRough(position) ? `${errMsg}\n${TOO_ROUGH}` : errMsg
      dialog.value = { title, message, list, offer: none ? 'reserve' : undefined }
    } else if (records.length > 1) {
      const message = '当前存在多条可核销预约单，请选择一条进行核销'
      dialog.value = { title: '预约订单列表', message, list, offer: 'confirm' }
    } else {
      dialog.value = undefined
      hasNone.value = !records.length
      if (records[0]) await useOnly(records[0].id, list)
    }
  }

  async function useOnly(id: string, list: CheckInList) {
    // Don't use the reservation if the visitor has left the page.
    if (covered.value) return
    cId.value = id
    try {
      await whileLoading(checkIn(id), '', { mask: true })
    } catch (error) {
      const offer = codeOf(error) === USED ? 'detail' : undefined
      dialog.value = { title: '核销失败', message: messageOfRefusal(error), list, offer }
      return
    }
    succeed()
  }

  /** The message of a lost connection is for developers only. */
  const messageOfRefusal = (error: unknown) => messageOf(error) || LATER

  function succeed() {
    showToast('核销成功', { duration: 2000, mask: true })
    if (!covered.value) void relaunch(RECORD, { id: cId.value })
  }

  /** If a page can't be shown, it says so itself. */
  const show = (route: string, query: Record<string, string>) => open(route, query).catch(() => {})

  const actions: Record<Offer, () => Promise<unknown>> = {
    async reserve() {
      const reservationId = await fetchReservationId(scenicId)
      if (!reservationId) return showToast('当前景区无预约信息')
      await show('/pages/appointmentPKG/scenicDetails/main', { reservationId })
    },
    detail: () => show(RECORD, { id: cId.value }),
    async confirm() {
      if (!cId.value) return showToast('请选择一条预约信息进行核销', { duration: 2000, mask: true })
      try {
        await checkIn(cId.value)
      } catch (error) {
        return showToast(messageOfRefusal(error))
      }
      succeed()
    },
  }

  /** Runs the action that the dialog offers. */
  async function onConfirm(): Promise<void> {
    const offer = dialog.value?.offer
    if (!offer || busy) return
    busy = true
    try {
      await actions[offer]()
    } catch (error) {
      // The dialog stays open for a retry.
      tellFailure(error)
    } finally {
      busy = false
    }
  }

  return { dialog, cId, hasNone, check, onConfirm }
}
