import { ref } from 'vue'
import type { Ref } from 'vue'
import { uploadPicture } from '@/utils/globalMethods/phone'

/**
 * A file that is being uploaded. The upload continues if its page is closed: an accidental "back" mustn't cost the
 * visitor a video that has been uploading for ten minutes.
 */
export interface Transfer {
  /** The share of the file that has been sent, from 0 to 1. */
  share: Ref<number>
  /** Resolves with the file's URL, or with `undefined` if it was refused. */
  arrival: Promise<string | undefined>
  stop: () => void
}

/** By the file's path on the phone. */
const transfers = new Map<string, Transfer>()

export const findTransfer = (path = ''): Transfer | undefined => transfers.get(path)

/** Pictures are uploaded in sequence, so that the first one arrives soon. Videos don't delay them. */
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
