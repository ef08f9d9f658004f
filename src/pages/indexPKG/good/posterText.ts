/** The layout of texts on the poster of goods. Widths are estimated, so that every phone draws the same. */

/** The width of a character at size 10. */
const widths: [letters: RegExp, width: number][] = [
  [/[A-Za-z]/, 7],
  [/\d/, 5.5],
  [/\./, 2.7],
  [/-/, 3.25],
  [/[()]/, 3.73],
  [/\s/, 2.5],
  [/%/, 8],
]
const letterWidth = (letter: string) => widths.find(([letters]) => letters.test(letter))?.[1] ?? 10

export const estimate = (text: string, size: number): number =>
  ([...text].reduce((sum, letter) => sum + letterWidth(letter), 0) * size) / 10

/** Breaks a text into lines. If it doesn't fit, the last line ends in "...". */
export function breakLines(text: string, size: number, width: number, limit: number): string[] {
  const lines: string[] = []
  let rest = [...text]
  while (rest.length && lines.length < limit) {
    let sum = 0
    const end = rest.findIndex((letter) => (sum += estimate(letter, size)) > width)
    if (end < 0) return [...lines, rest.join('')]
    const isLast = lines.length === limit - 1
    lines.push(isLast ? `${rest.slice(0, end - 1).join('')}...` : rest.slice(0, end).join(''))
    rest = rest.slice(end)
  }
  return lines
}

/** The period in which goods are sold, or an empty string if they always are. */
export function saleTimeText({
  preStartTime,
  preEndTime,
}: {
  preStartTime?: string | null
  preEndTime?: string | null
}) {
  if (!preStartTime) return ''
  const short = (time: string) => time.slice(5, 16)
  if (preEndTime?.startsWith('2099')) return `${short(preStartTime)}起长期有效`
  return preEndTime ? `${short(preStartTime)} 至 ${short(preEndTime)}` : `${short(preStartTime)}起`
}
