export type QueryValue = string | number | boolean | null | undefined
export type Query = Record<string, QueryValue>

/** A record as query text. Missing values are left out, empty texts stay. */
export function encodeQuery(query: Query): string {
  return Object.entries(query)
    .filter(([, value]) => value !== undefined && value !== null)
    .map(([key, value]) => `${encodeURIComponent(key)}=${encodeURIComponent(value as string)}`)
    .join('&')
}

/** Decodes a URI component; a text that can't be decoded stays as it is. */
export function decodeText(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** Query text as a record. "+" stays "+": the app's own links never write a space that way. */
export function decodeQuery(text: string): Record<string, string> {
  const query: Record<string, string> = {}
  for (const pair of text.split('&')) {
    if (!pair) continue
    const [key = '', ...value] = pair.split('=')
    query[decodeText(key)] = decodeText(value.join('='))
  }
  return query
}

/** Joins a query to an address that may already carry one. */
export function withQuery(url: string, query: Query = {}): string {
  const text = encodeQuery(query)
  return text ? `${url}${url.includes('?') ? '&' : '?'}${text}` : url
}
