import { report } from './errors'

/**
 * Small values that outlive a restart of the app. Reads and writes take effect at once.
 * Every value is kept as JSON text under its own key.
 */

/** What a full or forbidden storage didn't take. It lasts until the app is closed, or nobody could sign in there. */
const untaken = new Map<string, string>()

export function getStorage<T>(key: string): T | undefined {
  try {
    const text = untaken.get(key) ?? localStorage.getItem(key)
    return text === null ? undefined : (JSON.parse(text) as T)
  } catch {
    return undefined
  }
}

/** The keys that begin like this. */
export function storageKeys(beginning: string): string[] {
  const keys = [...untaken.keys()]
  try {
    keys.push(...Object.keys(localStorage))
  } catch {
    // Where storage is forbidden, nothing was kept.
  }
  return keys.filter((key) => key.startsWith(beginning))
}

export function setStorage(key: string, value: unknown): void {
  if (value === undefined) return removeStorage(key)
  const text = JSON.stringify(value)
  try {
    localStorage.setItem(key, text)
    untaken.delete(key)
  } catch (error) {
    // The value before this one must not come back with the next start.
    removeStorage(key)
    untaken.set(key, text)
    report(error)
  }
}

export function removeStorage(key: string): void {
  untaken.delete(key)
  try {
    localStorage.removeItem(key)
  } catch {
    // Where storage is forbidden, nothing was kept.
  }
}
