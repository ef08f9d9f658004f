interface Sorting {
  orderByItems?: { column: string; asc: boolean }[]
  ascs?: string[]
  descs?: string[]
}

/** The parameters of a paged list of the back end. Numbers may arrive as strings. */
export interface PageQuery extends Sorting {
  pageNo?: number | string
  pageSize?: number | string
}

/** The parameters of a paged list of the vendor. */
export interface VendorPageQuery {
  firstResult?: number | string
  pageSize?: number | string
}

/** Reads the columns of the back end's tables whose value isn't in the field of the same name. */
type Columns<T> = Record<string, (item: T) => number | string>

/** Returns one page of a list, sorted as requested: "create_time" sorts by the field `createTime`. */
export function page<T extends object>(list: readonly T[], query: PageQuery, columns: Columns<T> = {}) {
  const size = Number(query.pageSize ?? 10)
  const first = (Number(query.pageNo ?? 1) - 1) * size
  return { records: sort(list, query, columns).slice(first, first + size), total: list.length }
}

/** Returns a part of a list in the vendor's way, by its offset. */
export function vendorPage<T>(list: readonly T[], query: VendorPageQuery) {
  const first = Number(query.firstResult ?? 0)
  return { datas: list.slice(first, first + Number(query.pageSize ?? 10)), totalRows: list.length }
}

export function sort<T extends object>(list: readonly T[], query: Sorting, columns: Columns<T> = {}): T[] {
  const orders = [
    ...(query.orderByItems ?? []),
    ...(query.ascs ?? []).map((column) => ({ column, asc: true })),
    ...(query.descs ?? []).map((column) => ({ column, asc: false })),
  ].map(({ column, asc }) => {
    // "a.sold_number" of a joined table is the field `soldNumber`.
    const field = column.replace(/^\w+\./, '').replace(/_(\w)/g, (_, letter: string) => letter.toUpperCase())
    return { read: columns[column] ?? ((item: T) => (item as Record<string, number | string>)[field]), asc }
  })
  return [...list].sort((a, b) => {
    for (const { read, asc } of orders) {
      const difference = compare(read(a), read(b))
      if (difference) return asc ? difference : -difference
    }
    return 0
  })
}

function compare(a: number | string | undefined, b: number | string | undefined) {
  if (typeof a === 'number' && typeof b === 'number') return a - b
  return String(a ?? '').localeCompare(String(b ?? ''), 'zh')
}
