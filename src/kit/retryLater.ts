import { whenOnline } from './network'

const RETRY_MS = 3000
export const MAX_TRIES = 5

/**
 * Retries what the network has lost: after a pause, and when the network is back or has delivered another response.
 * `tries` is how often it has failed. `again` may run twice, and has to check whether it is still wanted.
 */
export function retryLater(again: () => void, tries: number): void {
  if (tries >= MAX_TRIES) return
  if (tries < 3) setTimeout(again, tries * RETRY_MS)
  whenOnline(again)
}
