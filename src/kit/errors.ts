/**
 * Errors that aren't faults of the app: the visitor has cancelled, or has already been told that a request failed. They
 * reject promises like any other error, so that callers can stop, but they need no report.
 */
const known = new WeakSet<object>()

/** Marks an error that needs no report, and returns it. */
export function markExpected<T extends object>(refusal: T): T {
  known.add(refusal)
  return refusal
}

/** Whether an error needs no report. Rejecting with `undefined` means that the visitor cancelled or left. */
export const isExpected = (error: unknown): boolean =>
  error === undefined || (typeof error === 'object' && error !== null && known.has(error))

/**
 * The network has lost a request or a file, or a server has failed to deliver it. That is no fault of the app. `status`
 * is set if a server has responded.
 */
export class Lost extends Error {
  constructor(
    message: string,
    readonly status?: number,
    readonly cause?: unknown,
  ) {
    super(message)
    markExpected(this)
  }
}

/** Reports an error of the app as an uncaught one. Phones older than 2022 have no `reportError` for that. */
export function report(error: unknown): void {
  if (isExpected(error)) return
  setTimeout(() => {
    throw error
  })
}
