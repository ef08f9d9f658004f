import { on, replace, top } from '@/kit/nav'
import { isApp } from '@/kit/system'
import { sleep } from '@/kit/turns'
import { showDialog } from '@/kit/ui'
import { isWechatInstalled, launchMiniProgram } from '@/kit/wechat'
import { settings } from '@/settings'
import { noteHandOver, noteReturn, noteUnknownOutcome, payNumberOf } from '@/utils/orders/payment'

export interface JumpMpOptions {
  /** The page of the operator's mini program, with its query. */
  url: string
  /** The page of this app that replaces the current one afterwards. */
  orderdUrl?: string
  /** Runs afterwards, in place of `orderdUrl`. */
  callback?: () => void
  /** For a call without a follow-up: in a browser, the mini program's page replaces the current one. */
  isLast?: boolean
}

/**
 * Opens the operator's mini program, above all for paying, if the visitor agrees. If there is a follow-up, the page
 * then asks whether the payment went well. The follow-up runs either way, as the order itself has the outcome.
 */
export async function $jumpMp({ url, orderdUrl, callback, isLast }: JumpMpOptions): Promise<void> {
  const page = top.value
  const agreed = await showDialog({
    title: '跳转微信小程序说明',
    content: '该功能需要打开微信并跳转至对应微信小程序才可使用，是否确定?',
    confirmText: '确认跳转',
  })
  if (!agreed || !(await isWechatInstalled())) return
  const launch = () =>
    launchMiniProgram(settings.GH_ID, url).catch((error) => console.warn('The mini program did not open', error))

  // In a browser the mini program's page opens in this app, and shows the outcome itself. The order is right below it.
  if (!isApp()) {
    if (isLast) return void replace(url)
    if (callback) runOnReturn(callback)
    else if (orderdUrl) void replace(orderdUrl)
    return void launch()
  }

  const payNumber = payNumberOf(url)
  if (payNumber) noteHandOver(payNumber)
  // `noteReturn` runs even if the mini program hasn't opened: then the visitor has never been away.
  void launch().then(noteReturn)
  if (!callback && !orderdUrl) return
  await sleep(2000)
  const hasPaid = await showDialog({ title: '温馨提示', content: '确认是否支付成功?' }, page)
  if (hasPaid && payNumber) noteUnknownOutcome(payNumber)
  // The visitor may have left the page without replying.
  if (page !== top.value) return
  if (callback) callback()
  else if (orderdUrl) void replace(orderdUrl)
}

function runOnReturn(callback: () => void): void {
  const stop = on('show', () => {
    stop()
    callback()
  })
}
