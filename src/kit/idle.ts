/**
 * Runs what can wait once the first page has had its time: code that is fetched early must not take the
 * weak signal from the data and pictures that the visitor is looking for.
 */
export function whenIdle(run: () => void): void {
  // Safari has no idle callback.
  const idle = window.requestIdleCallback ?? ((callback: () => void) => setTimeout(callback, 200))
  const soon = () => setTimeout(() => idle(run), 1000)
  if (document.readyState === 'complete') soon()
  else window.addEventListener('load', soon, { once: true })
}
