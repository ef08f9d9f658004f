import { report } from './errors'

/** Saves small values for `storage.ts` and `session.ts`: each as JSON, under its own key. */

export interface Keeper {
  /** Throws if the browser forbids storage. */
  find: () => Storage
  /** Values that a full or forbidden storage has rejected, kept until the app is closed. Signing in depends on them. */
  untaken: Map<string, string>
}

export function readFrom<T>({ find, untaken }: Keeper, key: string): T | undefined {
  try {
    const text = untaken.get(key) ?? find().getItem(key)
    // Parsing an empty string would throw, and to locate the error, browsers read the whole start script again.
    return text ? (JSON.parse(text) as T) : undefined
  } catch {
    return undefined
  }
}

export function keysIn({ find, untaken }: Keeper, beginning: string): string[] {
  const keys = [...untaken.keys()]
  try {
    keys.push(...Object.keys(find()))
  } catch {
    // If storage is forbidden, nothing was saved.
  }
  return keys.filter((key) => key.startsWith(beginning))
}

/** Saves a value. `undefined` removes the saved one. */
export function writeTo(keeper: Keeper, key: string, value: unknown): void {
  if (value === undefined) return removeFrom(keeper, key)
  const text = JSON.stringify(value)
  try {
    keeper.find().setItem(key, text)
    keeper.untaken.delete(key)
  } catch (error) {
    // The previous value must not come back after a restart.
    removeFrom(keeper, key)
    keeper.untaken.set(key, text)
    report(error)
  }
}

export function removeFrom({ find, untaken }: Keeper, key: string): void {
  untaken.delete(key)
  try {
    find().removeItem(key)
  } catch {
    // If storage is forbidden, nothing was saved.
  }
}
