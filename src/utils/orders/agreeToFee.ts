import { destinationMoment } from '../dates'

const minute = () => destinationMoment().slice(0, 16)

/**
 * Asks the visitor to accept the fee that a question names. Fees rise with time, such as at midnight: if the question
 * has changed while the visitor was reading, asks again.
 */
export async function agreeToFee(
  loadQuestion: () => Promise<string>,
  ask: (question: string) => Promise<boolean>,
): Promise<boolean> {
  let loaded = minute()
  let question = await loadQuestion()
  while (await ask(question)) {
    if (minute() === loaded) return true
    const accepted = question
    loaded = minute()
    question = await loadQuestion()
    if (question === accepted) return true
  }
  return false
}
