import { showToast } from '@/kit/ui'
import { RequestFailure } from './http'

/** Tells the visitor that there was no answer. What the back end itself had to say has already been shown. */
export function tellFailure(error: unknown): void {
  if (error instanceof RequestFailure) showToast('网络不给力，请稍后再试')
}
