import { isKnown, report } from '@/kit/errors'
import { showToast } from '@/kit/ui'
import { RequestFailure } from './http'
import type { Envelope } from './http'

/** What the back end or the vendor said when it refused something. */
export function refusalOf(error: unknown): string | undefined {
  const { errorCode, message, data } = (error ?? {}) as Partial<Envelope<{ msg?: string } | null>>
  return errorCode === '00000' ? data?.msg : errorCode && message
}

/** Tells the visitor what went wrong, unless a client has shown already what the back end or the vendor had to say. */
export function tellFailure(error: unknown): void {
  // The visitor's own no.
  if (error === undefined) return
  if (error instanceof RequestFailure) return showToast('网络不给力，请稍后再试')
  const { errorCode, message } = error as Partial<Envelope<unknown>>
  if (!refusalOf(error)) showToast((errorCode && message) || '操作失败，请稍后再试')
  if (!isKnown(error)) report(error)
}
