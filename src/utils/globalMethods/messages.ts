import { showDialog, showToast } from '@/kit/ui'
import type { DialogOptions, ToastOptions } from '@/kit/ui'

const wait = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms))

/** Shows a short message. Resolves when it has gone, so that what follows doesn't cover it. */
export async function $toast(title: string, icon: ToastOptions['icon'] = 'none'): Promise<void> {
  // An overlay that the caller is just ending goes first.
  await wait(50)
  showToast(title, { icon })
  await wait(1500)
}

/** A modal question. Resolves on confirm and rejects, without a reason, on cancel and any other close. */
export function $dialog(options: DialogOptions): Promise<void> {
  const answer = showDialog(options).then((agreed) => {
    if (!agreed) throw undefined
  })
  answer.catch(() => {})
  return answer
}
