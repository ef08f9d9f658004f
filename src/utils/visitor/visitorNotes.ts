import { getStorage, removeStorage, storageKeys } from '@/kit/storage'
import { useStore } from '@/store'
import { ownedKey, setVisitorStorage } from './visitorStorage'
import type { OwnedKey, OwnedKind } from './visitorStorage'

export const DAY_MS = 24 * 3600_000

interface Note<T> {
  value: T
  writtenAt: number
}

let latest = ''
/** The visitor's id. Stays the same after the session has expired, as work that they began may end later. */
export const currentVisitor = () => (latest = useStore().userInfo.id || latest)

/**
 * Notes on the phone about a visitor's orders and payments, for the time until the back end shows them. They outlive
 * the session, and also a restart, as the phone may end the app in the meantime. Only the notes of the same visitor are
 * read, and only for a day, unless `lastsMs` gives another time, which may depend on the value. Keep no names, phone
 * numbers or identity numbers in them.
 *
 * If the phone's clock was ahead and has been corrected, a note's time is in the future. Most notes still count then,
 * as they prevent something from being done twice. With `letsPass` they allow something instead, and don't count.
 */
export function visitorNotes<T>(
  kind: OwnedKind,
  lastsMs: number | ((value: T) => number) = DAY_MS,
  { letsPass = false } = {},
) {
  const keyOf = (visitor: string, id: string) => ownedKey(kind, visitor, id)
  const keep = (key: OwnedKey, value: T) => setVisitorStorage(key, { value, writtenAt: Date.now() } satisfies Note<T>)

  function find(key: OwnedKey): T | undefined {
    const note = getStorage<Note<T>>(key)
    if (!note) return undefined
    const age = Date.now() - note.writtenAt
    const maxAgeMs = typeof lastsMs === 'number' ? lastsMs : lastsMs(note.value)
    if (age >= 0) return age < maxAgeMs ? note.value : undefined
    if (letsPass) return undefined
    // Date the note now. With its old time it would only begin to age once the clock has caught up.
    keep(key, note.value)
    return note.value
  }

  return {
    read: (id: string, visitor = currentVisitor()) => find(keyOf(visitor, id)),
    list: (visitor: string) => (storageKeys(keyOf(visitor, '')) as OwnedKey[]).flatMap((key) => find(key) ?? []),

    /** Saves a note. Without a value, deletes it. */
    write(id: string, value?: T, visitor = currentVisitor()): void {
      for (const key of storageKeys(`${kind}/`) as OwnedKey[]) if (find(key) === undefined) removeStorage(key)
      if (value === undefined) removeStorage(keyOf(visitor, id))
      else keep(keyOf(visitor, id), value)
    },

    /** Gives all notes of this kind the same value, those of all visitors. Notes that have it already don't last longer. */
    changeAll(value: T): void {
      for (const key of storageKeys(`${kind}/`) as OwnedKey[]) {
        const before = find(key)
        if (before !== undefined && before !== value) keep(key, value)
      }
    },
  }
}
