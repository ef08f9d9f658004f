import { useBlockBack } from '@/kit/page'
import { addOnce } from './lostAnswers'

/**
 * `addOnce` for a form whose visitor would find the order as it was, and send the same again. "Back" keeps its page until
 * the request has been answered, or has failed; not while a lost answer is looked for.
 */
export function useAddOnce(): typeof addOnce {
  const blockBack = useBlockBack()
  return (kind, add, look) => blockBack((answered) => addOnce(kind, () => add().finally(answered), look))
}
