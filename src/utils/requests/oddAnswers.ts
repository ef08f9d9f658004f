/**
 * Responses don't always match their types: there may be a record instead of a list, a list instead of a text, or a gap
 * between the records. The HTTP client removes the gaps. Code that goes through a list or takes a text apart reads it
 * by `listOf` and the like, which return what is readable and leave out the rest.
 */

export const isRecord = (value: unknown): boolean =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

const isGap = (entry: unknown) => entry === null || Array.isArray(entry)

/**
 * Removes the gaps, which are `null` or a list in place of a record, from all lists of a response that has just
 * arrived. In lists of numbers, texts and lists they stay: there the position has a meaning, such as a day without
 * entries.
 */
export function closeGaps<T>(response: T): T {
  if (typeof response !== 'object' || !response) return response
  if (Array.isArray(response) && response.some(isGap) && response.some(isRecord))
    response.splice(0, response.length, ...response.filter((entry) => !isGap(entry)))
  Object.values(response).forEach(closeGaps)
  return response
}

type Entries<T> = readonly (T | null | undefined)[] | null

/** A list, or one page of it as the back end or the vendor sends it. */
export type ListResponse<T> = Entries<T> | { records?: Entries<T> } | { datas?: Entries<T> } | undefined

/** Returns the entries of a list, or of a page of a list. */
export function listOf<T>(response: ListResponse<T>): T[] {
  const page = (response ?? {}) as { records?: Entries<T>; datas?: Entries<T> }
  const list = Array.isArray(response) ? response : (page.records ?? page.datas)
  return Array.isArray(list) ? (list as Entries<T>)!.filter((entry): entry is T => entry != null) : []
}

/** Returns the record or `null`: a missing record may also arrive as an empty one, or as a list. */
export const recordOf = <T extends object>(response: T | null | undefined): T | null =>
  isRecord(response) && Object.keys(response as T).length ? (response as T) : null

/** Returns a text, or a number as text. */
export const textOf = (value: unknown): string =>
  typeof value === 'string' ? value : typeof value === 'number' ? `${value}` : ''

/** Returns the parts of a text such as "a.jpg;b.jpg". */
export const partsOf = (value: unknown, separator = ','): string[] =>
  (Array.isArray(value) ? value.map(textOf) : textOf(value).split(separator)).filter(Boolean)
