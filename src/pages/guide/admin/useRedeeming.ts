import { computed, ref } from 'vue'
import { useBlockBackBriefly, useDialog } from '@/kit/page'
import { showToast, whileLoading } from '@/kit/ui'
import { useStore } from '@/store'
import { useSubmit } from '@/utils/forms/useSubmit'
import { RequestFailure } from '@/utils/requests/http'
import { textOf } from '@/utils/requests/oddAnswers'
import { rejectWithRefusal } from '@/utils/requests/tellFailure'
import { useRequest } from '@/utils/requests/useRequest'
import { visitorNotes } from '@/utils/visitor/visitorNotes'
import { checkCode, redeemCode } from './api'
import type { CodeCheck } from './api'

/** Why a code can't be redeemed, by its state at the back end. */
const reasons: Record<string, string> = {
  1: '权限不足',
  2: '订单已经被核销过',
  3: '可用时间段不正确',
  4: '核销码不正确，请重试',
}
const [FREE, REDEEMED] = ['0', '2']
const stateOf = (check?: CodeCheck) => textOf(check?.status)

/** How long a guide may take to find out the outcome of an attempt. */
const ATTEMPT_MS = 5 * 60_000
const attempts = visitorNotes<true>('redeeming', ATTEMPT_MS, { letsPass: true })

/**
 * Redeems the code that a visitor shows, but only once. If the response is lost, the code is checked again: it was
 * unused before the attempt, so if it is used now, the attempt has succeeded. Only the first check that finds it used
 * counts as a success. Otherwise a copy of the code would be accepted too.
 */
export function useRedeeming(exchangeCode: string) {
  /* ---------- an attempt whose outcome is unknown ---------- */

  const isOpen = () => Boolean(attempts.read(exchangeCode))
  const begin = () => attempts.write(exchangeCode, true)
  const end = () => attempts.write(exchangeCode)

  /** This page has redeemed the code: don't report that it has been used. */
  const done = ref(false)
  function succeed() {
    end()
    done.value = true
    showToast('核销成功', { icon: 'success' })
  }

  async function ask(): Promise<CodeCheck> {
    const response = await checkCode(exchangeCode)
    if (stateOf(response) === REDEEMED && isOpen()) succeed()
    return response
  }
  const { data: check, error, load } = useRequest(ask, { afterRetry: () => redeem() })
  const state = computed(() => stateOf(check.value))

  /* ---------- redeeming ---------- */

  const store = useStore()
  const question = useDialog()
  /** A guide who leaves earlier would find the order still unused in their list. */
  const blockBack = useBlockBackBriefly()
  const { sending, submit } = useSubmit()

  async function send(): Promise<void> {
    const hasOpenTry = isOpen()
    begin()
    try {
      await redeemCode(exchangeCode)
    } catch (cause) {
      const isOutcomeUnknown = hasOpenTry || cause instanceof RequestFailure
      if (!isOutcomeUnknown) end()
      if (!store.token) throw cause
      await load()
      if (done.value) return
      if (!isOutcomeUnknown || !error.value) rejectWithRefusal(cause)
      const content = '网络不给力，还不知道是否核销成功。请在网络恢复后下拉刷新，不会重复核销。'
      return void question({ title: '温馨提示', content, showCancel: false, confirmText: '我知道了' })
    }
    succeed()
    await load()
  }

  /** Asks whether to redeem the code, or says why it can't be redeemed. */
  const redeem = (): Promise<void> =>
    submit(async () => {
      if (done.value || error.value || !check.value) return
      if (state.value !== FREE) {
        const content = reasons[state.value] ?? '异常'
        return question({ title: '温馨提示', content, showCancel: false, confirmText: '我知道了' })
      }
      if (await question({ title: '提示', content: '确定核销该订单吗？' }))
        await whileLoading(blockBack(send), undefined, { mask: true })
    })

  return { check, error, isFree: computed(() => state.value === FREE), sending, load, redeem }
}
