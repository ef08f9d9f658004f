/**
 * Answers aren't always what their types say: a record comes where a list belongs, a list where a text does, a gap
 * between the records. The HTTP client closes the gaps. Lists and texts that code goes through or takes apart are read
 * through `listOf` and its like, which give what can be read and leave the rest out.
 */

export const isRecord = (value: unknown): boolean =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

const isGap = (entry: unknown) => entry === null || Array.isArray(entry)

/**
 * Takes the gaps, `null` or a list where a record belongs, out of all lists of an answer that has just arrived. In lists
 * of numbers, texts and lists they stay: there a place means something, such as a day without any.
 */
export function closeGaps<T>(answer: T): T {
  if (typeof answer !== 'object' || !answer) return answer
  if (Array.isArray(answer) && answer.some(isGap) && answer.some(isRecord))
    answer.splice(0, answer.length, ...answer.filter((entry) => !isGap(entry)))
  Object.values(answer).forEach(closeGaps)
  return answer
}

type Entries<T> = readonly (T | null | undefined)[] | null

/** A list, or one page of it as the back end or the vendor sends it. */
export type ListAnswer<T> = Entries<T> | { records?: Entries<T> } | { datas?: Entries<T> } | undefined

/** The entries of a list, or of a page of one. */
export function listOf<T>(answer: ListAnswer<T>): T[] {
  const page = (answer ?? {}) as { records?: Entries<T>; datas?: Entries<T> }
  const list = Array.isArray(answer) ? answer : (page.records ?? page.datas)
  return Array.isArray(list) ? (list as Entries<T>)!.filter((entry): entry is T => entry != null) : []
}

/** A record, or null: nothing also comes as an empty record, or as a list. */
export const recordOf = <T extends object>(answer: T | null | undefined): T | null =>
  isRecord(answer) && Object.keys(answer as T).length ? (answer as T) : null

/** A text, or a number as one. */
export const textOf = (value: unknown): string =>
  typeof value === 'string' ? value : typeof value === 'number' ? `${value}` : ''

/** The parts of a text such as "a.jpg;b.jpg". */
export const partsOf = (value: unknown, separator = ','): string[] =>
  (Array.isArray(value) ? value.map(textOf) : textOf(value).split(separator)).filter(Boolean)
