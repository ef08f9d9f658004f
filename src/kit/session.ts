/** Values for this session of the app only: they outlive a reload, not a restart. */

export function readSession<T>(key: string): T | undefined {
  try {
    return JSON.parse(sessionStorage.getItem(key) ?? '') as T
  } catch {
    return undefined
  }
}

/** The keys that begin like this. */
export function sessionKeys(beginning: string): string[] {
  try {
    return Object.keys(sessionStorage).filter((key) => key.startsWith(beginning))
  } catch {
    return []
  }
}

/** Without a value, forgets the one that was there. */
export function writeSession(key: string, value?: unknown): void {
  try {
    if (value === undefined) sessionStorage.removeItem(key)
    else sessionStorage.setItem(key, JSON.stringify(value))
  } catch {
    // Full, or forbidden: then nothing is kept.
  }
}
