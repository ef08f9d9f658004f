import { AsyncLocalStorage } from 'node:async_hooks'

/**
 * The sandbox's data between calls. It is on `globalThis`, so that it survives a reload of the modules. Each value of
 * the cookie `sandbox` has its own data, so that journeys that set the cookie can run in parallel.
 */
const memories = ((globalThis as { sandboxMemories?: Map<string, Map<string, unknown>> }).sandboxMemories ??= new Map())

interface RequestContext {
  memory: string
  /** The origin that the request was sent to, such as "http://localhost:5173". */
  origin: string
}

export const requestContext = new AsyncLocalStorage<RequestContext>()

function memory() {
  const name = requestContext.getStore()?.memory ?? ''
  let found = memories.get(name)
  if (!found) memories.set(name, (found = new Map()))
  return found
}

/**
 * Data that a feature keeps between calls, such as its orders. `initial` returns the value after a start or a reset. It
 * may return parts of the world, because the value is copied.
 */
export function state<T>(name: string, initial: () => T) {
  return {
    get value(): T {
      const values = memory()
      if (!values.has(name)) values.set(name, structuredClone(initial()))
      return values.get(name) as T
    },
    set value(value: T) {
      memory().set(name, value)
    },
  }
}

export function resetState() {
  memory().clear()
}
