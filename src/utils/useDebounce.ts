import { onScopeDispose } from 'vue'

/** Runs only the last of several quick calls, once there was none for `ms`. A pending call ends with the component. */
export function useDebounce<Args extends unknown[]>(run: (...args: Args) => void, ms: number) {
  let timer: ReturnType<typeof setTimeout> | undefined
  const cancel = () => clearTimeout(timer)
  onScopeDispose(cancel)
  const call = (...args: Args) => {
    cancel()
    timer = setTimeout(run, ms, ...args)
  }
  return Object.assign(call, { cancel })
}
