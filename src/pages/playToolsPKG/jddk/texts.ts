import { textOf } from '@/utils/requests/oddAnswers'

/** Shortens a name to its first eight characters, so that it fits into a row. */
export function shorten(name: unknown, ending = '...'): string {
  const letters = [...textOf(name)]
  return letters.length > 8 ? letters.slice(0, 8).join('') + ending : letters.join('')
}

/** The number of likes of a post. */
export const likesText = (count: number | undefined): string => {
  const likes = Math.trunc(Number(count)) || 0
  return likes > 9999 ? '9999+' : `${likes}`
}
