import { getStorage, removeStorage, storageKeys } from '@/kit/storage'
import { useStore } from '@/store'
import { ownedKey, setVisitorStorage } from './visitorStorage'
import type { OwnedKind } from './visitorStorage'

const DAY_MS = 24 * 3600_000

interface Note<T> {
  value: T
  writtenAt: number
}

let latest = ''
/** Also after their session has run out: what they had begun may end only then. */
const currentVisitor = () => (latest = useStore().userInfo.id || latest)

/**
 * What this phone knows of a visitor's orders and payments before the back end tells. It outlives a restart, as the phone
 * may end the app meanwhile, and the end of the session; it is read for its visitor only, and for a day unless said
 * otherwise. Keep no names, phone or identity numbers in it.
 */
export function visitorNotes<T>(kind: OwnedKind, lastsMs = DAY_MS) {
  const keyOf = (visitor: string, id: string) => ownedKey(kind, visitor, id)

  function find(key: string): T | undefined {
    const { value, writtenAt = NaN } = getStorage<Note<T>>(key) ?? {}
    const age = Date.now() - writtenAt
    // A time that lies ahead tells nothing: the phone's clock may have been set back.
    return age >= 0 && age < lastsMs ? value : undefined
  }

  return {
    read: (id: string, visitor = currentVisitor()) => find(keyOf(visitor, id)),

    /** Without a value, forgets the one that was there. */
    write(id: string, value?: T, visitor = currentVisitor()): void {
      for (const key of storageKeys(`${kind}/`)) if (find(key) === undefined) removeStorage(key)
      const note = value === undefined ? undefined : ({ value, writtenAt: Date.now() } satisfies Note<T>)
      setVisitorStorage(keyOf(visitor, id), note)
    },
  }
}
