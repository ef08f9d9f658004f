import { sleep } from '@/kit/turns'
import { showDialog, showToast, toastMs } from '@/kit/ui'
import type { DialogOptions, ToastOptions } from '@/kit/ui'

/** Shows a toast. Resolves when it has disappeared, so that whatever follows doesn't cover it. */
export async function $toast(title: string, icon: ToastOptions['icon'] = 'none'): Promise<void> {
  // An overlay that the caller is just closing must disappear first.
  await sleep(50)
  showToast(title, { icon })
  await sleep(toastMs(title))
}

/** Asks a question in a dialog. Resolves on confirm, and rejects with `undefined` on cancel or any other close. */
export function $dialog(options: DialogOptions): Promise<void> {
  const answer = showDialog(options).then((agreed) => {
    if (!agreed) throw undefined
  })
  answer.catch(() => {})
  return answer
}

/** A longer text stays until the visitor has read it. */
const TOAST_LENGTH = 20

/** Shows a toast, or a dialog if the text is long, so that the visitor has time to read it. */
export function jAlert3(text: string, duration = 2000): void {
  if (text.length > TOAST_LENGTH) void showDialog({ title: '提示', content: text, showCancel: false })
  else showToast(text, { duration })
}
