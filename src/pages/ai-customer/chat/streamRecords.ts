/**
 * Returns a function that finds the records of a streamed reply. A record is "data:" and a JSON object, with or
 * without a line break before the next one. Call the function with each piece of the text: it returns the records that
 * are complete by then.
 */
export function createRecordReader<T>(): (piece: string) => T[] {
  let rest = ''

  return (piece) => {
    rest += piece
    const records: T[] = []
    for (let start = rest.indexOf(MARK); start >= 0; start = rest.indexOf(MARK)) {
      const from = start + MARK.length
      const length = measureObject(rest.slice(from))
      // The rest of the record hasn't arrived yet.
      if (!length) break
      try {
        if (length > 0) records.push(JSON.parse(rest.slice(from, from + length)) as T)
      } catch {
        // Skip a malformed record: the next one has the whole reply again.
      }
      rest = rest.slice(from + Math.max(length, 0))
    }
    return records
  }
}

const MARK = 'data:'

/** The length of the JSON object at the start of a text: 0 if it is incomplete, -1 if there is none. */
function measureObject(text: string): number {
  if (!/^\s*(\{|$)/.test(text)) return -1
  let depth = 0
  // Skip whole strings, as they may contain brackets and "data:". A string with a line break in it isn't JSON.
  for (const { 0: sign, index } of text.matchAll(/"(?:[^"\\\n]|\\.)*(?:"|$|\n)|[{}]/g)) {
    if (sign.endsWith('\n')) return -1
    if (sign === '{') depth++
    else if (sign === '}' && --depth === 0) return index + 1
  }
  return 0
}
