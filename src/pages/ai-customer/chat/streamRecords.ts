/**
 * Finds the records of a streamed answer: "data:" and the JSON of an object, one after the other, with or without a line
 * break between them. Call the reader with each piece of the text; it gives the records that are complete by then.
 */
export function createRecordReader<T>(): (piece: string) => T[] {
  let rest = ''

  return (piece) => {
    rest += piece
    const records: T[] = []
    for (let start = rest.indexOf(MARK); start >= 0; start = rest.indexOf(MARK)) {
      const from = start + MARK.length
      const length = measureObject(rest.slice(from))
      // The rest of it is still on its way.
      if (!length) break
      try {
        if (length > 0) records.push(JSON.parse(rest.slice(from, from + length)) as T)
      } catch {
        // The next record has the whole answer again.
      }
      rest = rest.slice(from + Math.max(length, 0))
    }
    return records
  }
}

const MARK = 'data:'

/** How long the JSON object at the start of a text is: 0 while it isn't complete, -1 where there is none. */
function measureObject(text: string): number {
  if (!/^\s*(\{|$)/.test(text)) return -1
  let depth = 0
  // Texts are passed over as a whole, as they may hold brackets and "data:". One that breaks off at a line's end is no JSON.
  for (const { 0: sign, index } of text.matchAll(/"(?:[^"\\\n]|\\.)*(?:"|$|\n)|[{}]/g)) {
    if (sign.endsWith('\n')) return -1
    if (sign === '{') depth++
    else if (sign === '}' && --depth === 0) return index + 1
  }
  return 0
}
