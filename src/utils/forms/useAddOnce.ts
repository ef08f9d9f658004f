import { useBlockBack } from '@/kit/page'
import { addOnce } from '../requests/lostAnswers'

/**
 * `addOnce` for a form that a visitor could leave, find unchanged, and send again. Blocks "back" until the request has
 * succeeded or failed, but not while it looks for a record whose response was lost.
 */
export function useAddOnce(): typeof addOnce {
  const blockBack = useBlockBack()
  return (kind, add, findOutcome) => blockBack((answered) => addOnce(kind, () => add().finally(answered), findOutcome))
}
