/**
 * Answers aren't always what their types say: a record comes where a list belongs, a list where a text does, a gap
 * between the entries. Lists and texts that code goes through or takes apart are read through these, which give what
 * can be read and leave the rest out.
 */

type Entries<T> = readonly (T | null | undefined)[] | null

/** A list, or one page of it as the back end or the vendor sends it. */
export type ListAnswer<T> = Entries<T> | { records?: Entries<T> } | { datas?: Entries<T> } | undefined

/** The entries of a list, or of a page of one. */
export function listOf<T>(answer: ListAnswer<T>): T[] {
  const page = (answer ?? {}) as { records?: Entries<T>; datas?: Entries<T> }
  const list = Array.isArray(answer) ? answer : (page.records ?? page.datas)
  return Array.isArray(list) ? (list as Entries<T>)!.filter((entry): entry is T => entry != null) : []
}

/** A text, or a number as one. */
export const textOf = (value: unknown): string =>
  typeof value === 'string' ? value : typeof value === 'number' ? `${value}` : ''

/** The parts of a text such as "a.jpg;b.jpg". */
export const partsOf = (value: unknown, separator = ','): string[] =>
  (Array.isArray(value) ? value.map(textOf) : textOf(value).split(separator)).filter(Boolean)
