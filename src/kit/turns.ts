export const sleep = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms))

/** Resolves with `undefined` if the work takes longer than `ms`. For data that is only worth a short wait. */
export const withTimeout = <T>(work: Promise<T>, ms = 800): Promise<T | undefined> =>
  Promise.race([work, sleep(ms).then(() => undefined)])

/**
 * Calls `use` with the result of `work` if it arrives within `ms`. Otherwise calls `use` without a result, and again
 * as soon as there is one, even if the first call is still busy. `work` must not reject.
 */
export async function earlyAndLate<T>(
  work: Promise<T | undefined>,
  use: (found?: T) => unknown,
  ms?: number,
): Promise<void> {
  const early = await withTimeout(work, ms)
  await Promise.all([use(early), early || work.then((late) => late && use(late))])
}

/** Resolves once the app has been in front for `ms` without a break. */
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

/** The longest wait for a frame: browsers draw none in the background. */
const MAX_WAIT_MS = 100

/** Resolves in a task of its own, after the next frame has been painted. */
const frame = () =>
  new Promise<void>((resolve) => {
    requestAnimationFrame(() => setTimeout(resolve))
    setTimeout(resolve, MAX_WAIT_MS)
  })

let last = Promise.resolve()

/**
 * Waits until the next frame has been painted. Each call gets a frame of its own: work that is split up like this lets
 * a slow phone paint and react to taps in between.
 */
export const nextTurn = (): Promise<void> => (last = last.then(frame))
