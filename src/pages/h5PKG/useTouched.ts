import { onUnload, useCovered } from '@/kit/page'

/** Browsers remember for this long that the visitor has tapped or swiped somewhere. */
const ACTIVE_MS = 5000

/**
 * Returns a function that says whether the visitor has used the web page on this page. Then don't reload it for their
 * position: they would lose what they have typed, or the place to which they have moved a map.
 */
export function useTouched(): () => boolean {
  const covered = useCovered()
  /** The last tap outside of the web page. At first, that is the one that has opened this page. */
  let tappedAt = Date.now()
  const noteTap = () => (tappedAt = Date.now())
  document.addEventListener('pointerup', noteTap, true)

  let isTouched = false
  // The app gets no events from the web page. A tap there moves the focus, but a swipe on a map doesn't.
  const look = () =>
    (isTouched ||=
      document.activeElement instanceof HTMLIFrameElement ||
      (Date.now() - tappedAt > ACTIVE_MS && Boolean(navigator.userActivation?.isActive)))
  const watching = setInterval(look, ACTIVE_MS / 5)

  onUnload(() => {
    document.removeEventListener('pointerup', noteTap, true)
    clearInterval(watching)
  })
  return () => covered.value || look()
}
