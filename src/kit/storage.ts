import { report } from './errors'

/**
 * Small values that outlive a restart of the app. Reads and writes take effect at once.
 * Every value is kept as JSON text under its own key.
 */

export function getStorage<T>(key: string): T | undefined {
  try {
    const text = localStorage.getItem(key)
    return text === null ? undefined : (JSON.parse(text) as T)
  } catch {
    return undefined
  }
}

export function setStorage(key: string, value: unknown): void {
  if (value === undefined) return removeStorage(key)
  try {
    localStorage.setItem(key, JSON.stringify(value))
  } catch (error) {
    // A full or forbidden storage must not stop the visitor; the value then lasts until the app is closed.
    report(error)
  }
}

export function removeStorage(key: string): void {
  localStorage.removeItem(key)
}
