export type QueryValue = string | number | boolean | null | undefined
export type Query = Record<string, QueryValue>

/** Encodes a record as a query string. `null` and `undefined` are left out, empty strings stay. */
export function encodeQuery(query: Query): string {
  return Object.entries(query)
    .filter(([, value]) => value !== undefined && value !== null)
    .map(([key, value]) => `${encodeURIComponent(key)}=${encodeURIComponent(value as string)}`)
    .join('&')
}

/** Decodes a URI component. A string that can't be decoded stays as it is. */
export function decodeText(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** Decodes a query string. "+" stays "+": the app's own links never write a space that way. */
export function decodeQuery(text: string): Record<string, string> {
  const query: Record<string, string> = {}
  for (const pair of text.split('&')) {
    if (!pair) continue
    const [key = '', ...value] = pair.split('=')
    query[decodeText(key)] = decodeText(value.join('='))
  }
  return query
}

/** Adds a query to a URL that may already have one. */
export function withQuery(url: string, query: Query = {}): string {
  const text = encodeQuery(query)
  return text ? `${url}${url.includes('?') ? '&' : '?'}${text}` : url
}
