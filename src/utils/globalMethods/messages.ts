import { sleep } from '@/kit/turns'
import { showDialog, showToast } from '@/kit/ui'
import type { DialogOptions, ToastOptions } from '@/kit/ui'

/** Shows a short message. Resolves when it has gone, so that what follows doesn't cover it. */
export async function $toast(title: string, icon: ToastOptions['icon'] = 'none'): Promise<void> {
  // An overlay that the caller is just ending goes first.
  await sleep(50)
  showToast(title, { icon })
  await sleep(1500)
}

/** A modal question. Resolves on confirm and rejects, without a reason, on cancel and any other close. */
export function $dialog(options: DialogOptions): Promise<void> {
  const answer = showDialog(options).then((agreed) => {
    if (!agreed) throw undefined
  })
  answer.catch(() => {})
  return answer
}

/** More than that can't be read before a toast has gone. */
const TOAST_LENGTH = 20

/** Tells something in the shape that leaves time to read it: a toast, or a dialog if it is long. */
export function jAlert3(text: string, duration = 2000): void {
  if (text.length > TOAST_LENGTH) void showDialog({ title: '提示', content: text, showCancel: false })
  else showToast(text, { duration })
}
