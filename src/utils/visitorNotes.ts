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
/** The visitor's id. Stays the same when the session expires: work that they began may end only then. */
export const currentVisitor = () => (latest = useStore().userInfo.id || latest)

/**
 * What this phone knows of a visitor's orders and payments before the back end tells. It outlives a restart, as the phone
 * may end the app meanwhile, and the end of the session; it is read for its visitor only, and for a day unless said
 * otherwise, perhaps by what it says. Keep no names, phone or identity numbers in it.
 *
 * Most notes keep something from being done twice, and still do after a clock that was ahead has been set right.
 * `letsPass`: this kind lets something pass instead; where its time can't be right it counts for nothing.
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
    const mostMs = typeof lastsMs === 'number' ? lastsMs : lastsMs(note.value)
    if (age >= 0) return age < mostMs ? note.value : undefined
    if (letsPass) return undefined
    // It counts as written now. With its old time it would last until the clock has caught up with that.
    keep(key, note.value)
    return note.value
  }

  return {
    read: (id: string, visitor = currentVisitor()) => find(keyOf(visitor, id)),

    /** Without a value, forgets the one that was there. */
    write(id: string, value?: T, visitor = currentVisitor()): void {
      for (const key of storageKeys(`${kind}/`) as OwnedKey[]) if (find(key) === undefined) removeStorage(key)
      if (value === undefined) removeStorage(keyOf(visitor, id))
      else keep(keyOf(visitor, id), value)
    },

    /** All notes that say the one say the other from now on, whoever's they are. */
    change(from: T, to: T): void {
      for (const key of storageKeys(`${kind}/`) as OwnedKey[]) if (find(key) === from) keep(key, to)
    },
  }
}
