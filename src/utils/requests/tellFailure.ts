import { isExpected, Lost, report } from '@/kit/errors'
import { offerReload } from '@/kit/overlay'
import { showToast } from '@/kit/ui'
import { SUCCESS } from './http'
import type { Envelope } from './http'

/** Returns the message with which the back end or the vendor has refused something. */
export function refusalOf(error: unknown): string | undefined {
  const { errorCode, message, data } = (error ?? {}) as Partial<Envelope<{ msg?: string } | null>>
  return errorCode === SUCCESS ? data?.msg : errorCode && message
}

/**
 * Returns the message of a response. If data is missing in a successful one, that may be the reason, or only "操作成功",
 * which is left out. A refusal counts in any case, such as "您已预约成功，请勿重复预约".
 */
export function messageOf(error: unknown): string | undefined {
  const { errorCode, message } = (error ?? {}) as Partial<Envelope<unknown>>
  const isReason = errorCode !== SUCCESS || !/成功|success|^ok$/i.test(message ?? '')
  return errorCode && isReason && message ? message : undefined
}

/** A refusal inside a successful response. Its message is for the visitor. */
export class Refusal extends Error {}

/** Converts the refusal of a silent request to a `Refusal`, so that `tellFailure` shows its message. */
export function rejectWithRefusal(error: unknown): never {
  const message = refusalOf(error)
  throw message ? new Refusal(message) : error
}

/** Returns the reason why something could not be loaded, worded for the visitor. */
export function reasonOf(error: unknown): string {
  if (error instanceof Lost) return '加载失败，请检查网络后重试'
  if (error instanceof Refusal && error.message) return error.message
  const { errorCode, data } = (error ?? {}) as Partial<Envelope<unknown>>
  return refusalOf(error) || (errorCode === SUCCESS && data == null ? '没有找到相关内容' : '加载失败，请稍后重试')
}

/**
 * Tells the visitor what went wrong, unless a client has already shown the message of the back end or the vendor.
 * `otherwise` is shown if there is no message.
 */
export function tellFailure(error: unknown, otherwise = '操作失败，请稍后再试'): void {
  // The visitor has cancelled.
  if (error === undefined) return
  if (offerReload(error)) return
  if (error instanceof Lost) return showToast('网络不给力，请稍后再试')
  if (error instanceof Refusal && error.message) return showToast(error.message)
  if (!refusalOf(error)) showToast(messageOf(error) ?? otherwise)
  if (!isExpected(error)) report(error)
}
