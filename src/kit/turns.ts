export const sleep = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms))

/** What is good to know but worth no more than a moment's wait: nothing where it takes longer. */
export const withTimeout = <T>(work: Promise<T>, ms = 800): Promise<T | undefined> =>
  Promise.race([work, sleep(ms).then(() => undefined)])

/**
 * Calls `use` with the result of `work` if it is there within `ms`. Otherwise calls it without, and again when there is
 * one. `work` must not reject.
 */
export async function earlyAndLate<T>(
  work: Promise<T | undefined>,
  use: (found?: T) => unknown,
  ms?: number,
): Promise<void> {
  const early = await withTimeout(work, ms)
  await use(early)
  const late = early ? undefined : await work
  if (late) await use(late)
}

/** Resolves once the app has been in front for so long without a break. */
export function timeInFront(ms: number): Promise<void> {
  return new Promise((resolve) => {
    let timer: ReturnType<typeof setTimeout>
    function follow() {
      clearTimeout(timer)
      if (!document.hidden) timer = setTimeout(end, ms)
    }
    function end() {
      document.removeEventListener('visibilitychange', follow)
      resolve()
    }
    document.addEventListener('visibilitychange', follow)
    follow()
  })
}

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
