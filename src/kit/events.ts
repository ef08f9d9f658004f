import { onScopeDispose } from 'vue'

/** App-wide events and their arguments. A feature adds its own with `declare module '@/kit/events'`. */
export interface AppEvents {
  /** The app has gone to the background. */
  APPHide: []
}

type Listener<E extends keyof AppEvents> = (...args: AppEvents[E]) => void

const listeners = new Map<keyof AppEvents, Set<Listener<never>>>()

export function emit<E extends keyof AppEvents>(event: E, ...args: AppEvents[E]): void {
  for (const listener of [...(listeners.get(event) ?? [])]) (listener as Listener<E>)(...args)
}

/** Returns a function that removes the listener. */
export function listen<E extends keyof AppEvents>(event: E, listener: Listener<E>): () => void {
  const all = listeners.get(event) ?? new Set()
  listeners.set(event, all.add(listener as Listener<never>))
  return () => all.delete(listener as Listener<never>)
}

/** Listens for as long as the calling page or component lives. */
export function useEvent<E extends keyof AppEvents>(event: E, listener: Listener<E>): void {
  onScopeDispose(listen(event, listener))
}
