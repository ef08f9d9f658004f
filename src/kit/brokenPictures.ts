/**
 * Browsers show an icon of their own in place of a picture that failed to load. If the picture is only decorative, and
 * so has no `alt` text, its place stays empty instead.
 */
export function hideBrokenPictures(): void {
  // Neither event bubbles.
  for (const type of ['error', 'load'])
    document.addEventListener(
      type,
      ({ target }) => {
        if (target instanceof HTMLImageElement) target.toggleAttribute('data-broken', type === 'error' && !target.alt)
      },
      true,
    )
}
