import { textOf } from '@/utils/oddAnswers'

/** "王**", "欧阳**": a winner's name, as others may read it. */
export function maskName(name: string | null | undefined): string {
  const letters = [...textOf(name)]
  return letters.length ? `${letters.slice(0, letters.length > 2 ? 2 : 1).join('')}**` : ''
}
