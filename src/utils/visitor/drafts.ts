import { readSession, sessionKeys, writeSession } from '@/kit/session'
import { getStorage, removeStorage } from '@/kit/storage'
import { ownedKey, setVisitorStorage } from './visitorStorage'

/**
 * Stores what visitors have written or put together and not finished, for `useDraft` and the like. Drafts hold personal
 * data, so each belongs to one visitor. It outlives the app's end and an expired session, and is deleted when the
 * visitor signs out or somebody else signs in. The owner is empty for drafts that were typed while nobody was signed
 * in: they are kept only until the app ends.
 */

export const draftKey = (owner: string, name: string) => ownedKey('draft', owner, name)

/** Reads a draft. One that was typed just before the sign-in is in the session storage, and newer than a stored one. */
export function readDraft<T>(owner: string, name: string, sessionOnly?: boolean): T | undefined {
  const key = draftKey(owner, name)
  // An earlier release may have kept this draft after the app's end.
  if (sessionOnly) removeStorage(key)
  return readSession<T>(key) ?? getStorage<T>(key)
}

/** Saves a draft. If `draft` is missing, deletes the saved one. */
export function writeDraft(owner: string, name: string, draft?: object, sessionOnly?: boolean): void {
  const key = draftKey(owner, name)
  const outlivesApp = owner && !sessionOnly
  writeSession(key, outlivesApp ? undefined : draft)
  if (outlivesApp) setVisitorStorage(key, draft)
  else removeStorage(key)
}

/** Assigns drafts that were typed before the sign-in to the visitor who has signed in. */
export function adoptDrafts(owner: string): void {
  for (const key of sessionKeys(draftKey('', ''))) {
    writeSession(draftKey(owner, key.slice(draftKey('', '').length)), readSession(key))
    writeSession(key)
  }
}
