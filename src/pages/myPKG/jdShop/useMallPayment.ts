import { computed } from 'vue'
import { onShow, useClose, useCovered } from '@/kit/page'
import { sleep } from '@/kit/turns'
import { showToast, whileLoading } from '@/kit/ui'
import { useStore } from '@/store'
import { useSubmit } from '@/utils/forms/useSubmit'
import { whileHere } from '@/utils/globalMethods/pages'
import { canCollect, noteUnknownOutcome, requestPayment } from '@/utils/orders/payment'
import { useUnclearPayment, useUnpaidCheck } from '@/utils/orders/useUnpaidCheck'
import { PROCESSING_MS, RequestFailure, TIMEOUT_MS } from '@/utils/requests/http'
import { reasonOf, refusalOf } from '@/utils/requests/tellFailure'
import { useRequest } from '@/utils/requests/useRequest'
import { beginMoneyPayment, fetchMallOrder, payWithPoints } from './api'
import { amountOf, isPaid, nextPart } from './parts'
import { readNote, writeNote } from './pointsNotes'

/** An order shows a payment with this delay. */
const BOOKING_MS = 3000

const PAYING = '支付中'
const paying = <T>(work: Promise<T>) => whileLoading(work, PAYING, { mask: true })

/**
 * Pays an order of the partner's mall. So that neither the points nor the money are taken twice, the order is reloaded
 * before each payment and after each failure, and further taps are ignored until then.
 */
export function useMallPayment(orderId: string) {
  const store = useStore()
  const { data: order, error, load } = useRequest(() => fetchMallOrder(orderId))
  const { sending, submit } = useSubmit()
  onShow(() => void (sending.value || load()))

  const leave = useClose()
  /** A visitor who has left the page pays nothing more, and isn't told of a failure that is uncertain. */
  const isElsewhere = useCovered()

  const isSurelyUnpaid = useUnpaidCheck()
  const tellUnclear = useUnclearPayment()
  const next = () => order.value && nextPart(order.value, readNote(orderId).taken)

  const pay = () =>
    submit(async () => {
      const seen = amountOf(order.value!)
      const isKnown = await whileHere(load(), PAYING)
      if (isKnown === undefined) return
      if (!isKnown) return showToast(reasonOf(error.value))
      if (amountOf(order.value!) !== seen) return showToast('订单金额有变动，请核对后再支付')
      if (!next()) return showToast(isPaid(order.value!) || readNote(orderId).taken ? '订单已支付' : '该订单无需支付')
      if (!(await isSurelyUnpaid(orderId))) return
      // Check this before the points are taken: they would be spent for nothing.
      if (Number(order.value!.totalMoney) > 0 && !canCollect()) return showToast('请在微信小程序中支付')
      if (next() === 'points' && !(await paying(payPoints()))) return
      if (next() !== 'money') await finish('积分支付成功')
      else if (!isElsewhere.value) await payMoney()
    })

  /** Pays the points. Resolves with whether they are paid. */
  async function payPoints(): Promise<boolean> {
    // If the noted time is after `latest`, the phone's clock was set back. Correct the note, so that the wait ends.
    const latest = Date.now() + TIMEOUT_MS + PROCESSING_MS
    if ((readNote(orderId).until ?? 0) > latest) writeNote(orderId, { until: latest })
    const seconds = Math.ceil(((readNote(orderId).until ?? 0) - Date.now()) / 1000)
    if (seconds > 0) {
      showToast(`积分支付结果确认中，请在${seconds}秒后再试`)
      return false
    }
    writeNote(orderId, { until: Date.now() + TIMEOUT_MS + PROCESSING_MS })
    try {
      const { result, msg } = await payWithPoints(orderId, order.value!.credit)
      const isTaken = Number(result) === 1
      writeNote(orderId, isTaken ? { taken: true } : undefined)
      if (isTaken) return true
      await load()
      showToast(msg || '积分支付失败')
      return false
    } catch {
      return findPoints()
    }
  }

  /** Checks whether the points were paid although the response was lost. */
  async function findPoints(): Promise<boolean> {
    // If the session has expired, the payment was refused before anything was done.
    writeNote(orderId, store.token ? { until: Date.now() + PROCESSING_MS } : undefined)
    if (!store.token) return false
    await sleep(BOOKING_MS)
    const isKnown = await load()
    if (isKnown && next() !== 'points') return true
    if (isKnown) showToast('积分支付失败', { icon: 'fail' })
    else tellUnclear()
    return false
  }

  async function payMoney(): Promise<void> {
    let hasBegun = false
    try {
      const { signed, msg } = await paying(beginMoneyPayment(orderId))
      if (isElsewhere.value) return
      if (!signed) {
        await load()
        return showToast(msg || '支付失败')
      }
      hasBegun = true
      await requestPayment(signed, orderId)
    } catch (cause) {
      if (cause instanceof RequestFailure) await paying(sleep(BOOKING_MS))
      const isKnown = await load()
      if (!isKnown && hasBegun) {
        noteUnknownOutcome(orderId)
        return tellUnclear()
      }
      if (!isKnown && isElsewhere.value) return
      // If nothing is left to pay, only the response was lost.
      if (!isKnown || next()) return void (refusalOf(cause) || showToast('支付失败', { icon: 'fail' }))
    }
    await finish('支付成功')
  }

  async function finish(text: string): Promise<void> {
    await leave()
    showToast(text, { icon: 'success' })
  }

  return { order, error, load, sending, pay, next: computed(next) }
}
