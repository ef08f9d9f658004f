import { encodeQuery } from '@/kit/query'
import type { FoundContent, PopularSearch } from './api'

type Content = Pick<FoundContent, 'src_type' | 'srcId' | 'id' | 'subType'>

const isVenue = ({ src_type, subType }: Content) => src_type === 'scenic' && subType === '02'

/** The text next to a result's name: its kind, if that isn't obvious, and its city. */
export function describeFound(found: FoundContent): string {
  const kind = isVenue(found) ? '场馆' : found.src_type === 'area_info' && Number(found.level) === 2 ? '区县' : ''
  const city = found.city_name === 'none' ? '' : found.city_name
  return [kind, city].filter(Boolean).join('/')
}

/** The link of a result or a popular search, for `routeDrop`. */
export function linkOf(content: Content): [type: string, query: string] {
  const id = content.srcId || content.id
  // The operator's hotels come from several sources. 3 is the search.
  if (content.src_type === 'hotel') return ['hotel', encodeQuery({ id, dataSource: 3 })]
  return [isVenue(content) ? 'venue' : content.src_type, encodeQuery({ id })]
}

export const linkOfPopular = ({ type, ...content }: PopularSearch) => linkOf({ ...content, src_type: type })
