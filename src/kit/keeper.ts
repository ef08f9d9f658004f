import { report } from './errors'

/** How `storage.ts` and `session.ts` keep small values. Every value is kept as JSON text under its own key. */

export interface Keeper {
  /** Asking for it fails where the browser forbids it. */
  find: () => Storage
  /** What a full or forbidden storage didn't take. It lasts until the app is closed, or nobody could sign in there. */
  untaken: Map<string, string>
}

export function readFrom<T>({ find, untaken }: Keeper, key: string): T | undefined {
  try {
    const text = untaken.get(key) ?? find().getItem(key)
    // Parsing an empty text would throw, and to say where, the browser reads the whole file of the start a second time.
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
    // Where storage is forbidden, nothing was kept.
  }
  return keys.filter((key) => key.startsWith(beginning))
}

/** Without a value, forgets the one that was there. */
export function writeTo(keeper: Keeper, key: string, value: unknown): void {
  if (value === undefined) return removeFrom(keeper, key)
  const text = JSON.stringify(value)
  try {
    keeper.find().setItem(key, text)
    keeper.untaken.delete(key)
  } catch (error) {
    // The value before this one must not come back with the next start.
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
    // Where storage is forbidden, nothing was kept.
  }
}
