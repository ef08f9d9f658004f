import { AsyncLocalStorage } from 'node:async_hooks'

/**
 * What the sandbox remembers between calls. It lies on `globalThis`, so that it outlives a reload of the modules.
 * Each value of the cookie `sandbox` has a memory of its own: journeys that set one can run side by side.
 */
const memories = ((globalThis as { sandboxMemories?: Map<string, Map<string, unknown>> }).sandboxMemories ??= new Map())

interface RequestContext {
  memory: string
  /** Where the caller reached us, such as "http://localhost:5173". */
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
 * Something a feature remembers, such as its orders. `initial` gives the value after a start and after a reset;
 * it may hand out parts of the world, of which a copy is taken.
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
