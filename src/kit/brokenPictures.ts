/**
 * Browsers draw a sign of their own in the place of a picture that could not be loaded. Where the picture only adorns,
 * so that it has no text to stand in for it, its place stays empty instead.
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
