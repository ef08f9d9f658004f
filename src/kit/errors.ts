/**
 * Refusals that are no faults of the app: the visitor said no, or a request failed and its client has told so.
 * They reject promises like any error, so that callers can stop, but nobody needs a report of them.
 */
const known = new WeakSet<object>()

/** Marks a refusal that needs no report, and returns it. */
export function markExpected<T extends object>(refusal: T): T {
  known.add(refusal)
  return refusal
}

/** A refusal without a reason is the visitor's own. */
export const isExpected = (error: unknown): boolean =>
  error === undefined || (typeof error === 'object' && error !== null && known.has(error))

/** Reports an error of the app as an uncaught one. Phones older than 2022 have no `reportError` for that. */
export function report(error: unknown): void {
  if (isExpected(error)) return
  setTimeout(() => {
    throw error
  })
}
