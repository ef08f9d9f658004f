import { ref } from 'vue'
import type { Ref } from 'vue'
import { uploadPicture } from '@/utils/globalMethods/phone'

/**
 * Files on their way to the back end. They travel on when their page is closed: a "back" by mistake must not cost the
 * visitor a video that has taken ten minutes so far.
 */
export interface Transfer {
  /** The share of the file that has been sent, from 0 to 1. */
  share: Ref<number>
  /** Resolves with the file's URL, or with `undefined` if it was refused. */
  arrival: Promise<string | undefined>
  stop: () => void
}

/** By the path that the file has on the phone. */
const transfers = new Map<string, Transfer>()

export const findTransfer = (path = ''): Transfer | undefined => transfers.get(path)

/** Pictures go one after the other, so that the first is there soon. A video holds up none of them. */
let lastPicture: Promise<unknown> = Promise.resolve()

export function startTransfer(path: string, isVideo = false): void {
  const share = ref(0)
  const stopping = new AbortController()
  const watching = { signal: stopping.signal, onProgress: (sent: number) => (share.value = sent) }
  const send = () => uploadPicture(path, undefined, watching)
  const arrival = isVideo ? send() : lastPicture.then(send)
  const settled = arrival.catch(() => 'Whoever waits for it hears of it')
  if (!isVideo) lastPicture = settled
  transfers.set(path, { share, arrival, stop: () => stopping.abort() })
}
