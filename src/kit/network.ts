import { ref } from 'vue'
import { report } from './errors'
import { isApp } from './system'

export type NetworkType = 'wifi' | 'cellular' | 'none' | 'unknown'

const ofBrowser = (): NetworkType => (navigator.onLine ? 'unknown' : 'none')

export async function getNetworkType(): Promise<NetworkType> {
  if (!isApp()) return ofBrowser()
  const { Network } = await import('@capacitor/network')
  return (await Network.getStatus()).connectionType
}

/** Calls `run` at every change, also from Wi-Fi to the mobile network. Returns a function that stops it. */
export function onNetworkChange(run: (type: NetworkType) => void): () => void {
  if (!isApp()) {
    const notify = () => run(ofBrowser())
    window.addEventListener('online', notify)
    window.addEventListener('offline', notify)
    return () => {
      window.removeEventListener('online', notify)
      window.removeEventListener('offline', notify)
    }
  }
  const listening = import('@capacitor/network').then(({ Network }) =>
    Network.addListener('networkStatusChange', (status) => run(status.connectionType)),
  )
  listening.catch(report)
  return () => void listening.then((handle) => handle.remove())
}

const waiting = new Set<() => void>()

/**
 * Calls `run` once, when the network works again: `noteOnline` reports that. Returns a function that stops waiting for it.
 */
export function whenOnline(run: () => void): () => void {
  waiting.add(run)
  return () => void waiting.delete(run)
}

export function noteOnline(): void {
  // One of them may stop another.
  for (const run of [...waiting]) if (waiting.delete(run)) run()
}

/**
 * Whether the "no network" screen covers everything. It isn't a page of the stack: the open pages stay as they are,
 * with what the visitor has typed and what is being sent. Only videos pause.
 */
export const isCutOff = ref(false)
