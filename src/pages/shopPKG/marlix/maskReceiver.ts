import { textOf } from '@/utils/requests/oddAnswers'

/** Masks a name. Only its first character stays, and the last one if it has more than two. */
export function maskReceiver(name: unknown): string {
  const letters = [...textOf(name)]
  if (letters.length < 2) return letters.join('') || '匿名'
  const last = letters.length > 2 ? letters.at(-1)! : ''
  return `${letters[0]}${'*'.repeat(Math.max(1, letters.length - 2))}${last}`
}
