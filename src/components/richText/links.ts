import { open } from '@/kit/nav'
import { callNumber } from '@/kit/phone'
import { decodeText } from '@/kit/query'
import { routeDrop } from '@/utils/links/routeDrop'

export interface Link {
  href: string | null
  /** "tel": the number is in `value`. */
  type: string | null
  value: string | null
}

/**
 * Follows a link of a text: a phone number, a web page, a page of the app ("mp_path?/pages/my/main"), or other content
 * by its kind and query ("scenic?id=12").
 */
export async function followLink({ href, type, value }: Link): Promise<void> {
  const number = type === 'tel' ? value : /^tel:(.+)/i.exec(href ?? '')?.[1]
  if (number) return callNumber(number)
  if (type === 'tel' || !href) return
  if (/^(https?:)?\/\//i.test(href)) return routeDrop('h5', `id=${href.replace(/^\/\//, 'https://')}`)
  const [kind = '', ...rest] = href.split('?')
  const query = rest.join('?')
  // Some editors encode the page's URL as a whole. If there is no such page, the visitor stays on this one.
  if (kind.includes('mp_path')) void open(query.includes('/') ? query : decodeText(query))
  else await routeDrop(kind, query)
}
