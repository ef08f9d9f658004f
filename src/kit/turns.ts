export const sleep = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms))

/** Browsers draw no frames where nobody looks. */
const PATIENCE_MS = 100

/** A task of its own, after the next frame has been painted. */
const frame = () =>
  new Promise<void>((resolve) => {
    requestAnimationFrame(() => setTimeout(resolve))
    setTimeout(resolve, PATIENCE_MS)
  })

let last = Promise.resolve()

/**
 * Waits for a frame that nobody else has. Work that is cut into such turns lets a slow phone paint and take taps in
 * between.
 */
export const nextTurn = (): Promise<void> => (last = last.then(frame))
