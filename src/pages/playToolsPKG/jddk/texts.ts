import { textOf } from '@/utils/oddAnswers'

/** A name that fits into a row: the first eight characters of a long one. */
export function shorten(name: unknown, ending = '...'): string {
  const letters = [...textOf(name)]
  return letters.length > 8 ? letters.slice(0, 8).join('') + ending : letters.join('')
}

/** How many like a post. */
export const likesText = (count: number | undefined): string => {
  const likes = Math.trunc(Number(count)) || 0
  return likes > 9999 ? '9999+' : `${likes}`
}
