import { readSession, sessionKeys, writeSession } from '@/kit/session'
import { getStorage, removeStorage } from '@/kit/storage'
import { ownedKey, setVisitorStorage } from './visitorStorage'

/**
 * What somebody has written or put together and left unfinished, as `useDraft` keeps it. It holds personal things, so it
 * belongs to one visitor. Theirs outlives the app's end and an expired session, and goes when they sign out or somebody
 * else signs in. The owner is empty for what was typed while nobody was signed in: that is kept for this session of the
 * app only.
 */

export const draftKey = (owner: string, name: string) => ownedKey('draft', owner, name)

/** What was typed last is in the session, where a sign-in has made it this visitor's. */
export function readDraft<T>(owner: string, name: string, sessionOnly?: boolean): T | undefined {
  const key = draftKey(owner, name)
  // An earlier release may have kept this form over the app's end.
  if (sessionOnly) removeStorage(key)
  return readSession<T>(key) ?? getStorage<T>(key)
}

/** Without a draft, forgets the one that was there. */
export function writeDraft(owner: string, name: string, draft?: object, sessionOnly?: boolean): void {
  const key = draftKey(owner, name)
  const outlivesApp = owner && !sessionOnly
  writeSession(key, outlivesApp ? undefined : draft)
  if (outlivesApp) setVisitorStorage(key, draft)
  else removeStorage(key)
}

/** Whoever typed something and then signed in is this visitor. */
export function adoptDrafts(owner: string): void {
  for (const key of sessionKeys(draftKey('', ''))) {
    writeSession(draftKey(owner, key.slice(draftKey('', '').length)), readSession(key))
    writeSession(key)
  }
}
