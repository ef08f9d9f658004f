import { textOf } from '@/utils/requests/oddAnswers'

/** Masks a winner's name for other visitors, such as "王**" or "欧阳**". */
export function maskWinner(name: string | null | undefined): string {
  const letters = [...textOf(name)]
  return letters.length ? `${letters.slice(0, letters.length > 2 ? 2 : 1).join('')}**` : ''
}
