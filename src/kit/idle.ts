import { prepare } from './nav'

/**
 * Runs something that can wait until the first page has loaded. On a weak signal, code that is loaded in advance must
 * not slow down the data and pictures that the visitor is waiting for.
 */
export function whenIdle(run: () => void): void {
  // Safari has no idle callback.
  const idle = window.requestIdleCallback ?? ((callback: () => void) => setTimeout(callback, 200))
  const schedule = () => setTimeout(() => idle(run), 1000)
  if (document.readyState === 'complete') schedule()
  else window.addEventListener('load', schedule, { once: true })
}

/**
 * Loads a page's code in advance. Use it for the page that opens after a payment or a form, as the network may fail in the
 * meantime.
 */
export const prepareWhenIdle = (url: string): void => whenIdle(() => prepare(url).catch(() => {}))
