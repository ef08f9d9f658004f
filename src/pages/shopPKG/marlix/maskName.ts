import { textOf } from '@/utils/oddAnswers'

/** A name of which only the first character stays, and in longer ones the last. */
export function maskName(name: unknown): string {
  const letters = [...textOf(name)]
  if (letters.length < 2) return letters.join('') || '匿名'
  const last = letters.length > 2 ? letters.at(-1)! : ''
  return `${letters[0]}${'*'.repeat(Math.max(1, letters.length - 2))}${last}`
}
