import { readSession, sessionKeys, writeSession } from '@/kit/session'

/**
 * Unfinished forms, as `useDraft` keeps them. They hold personal things, so each belongs to one visitor; the owner is
 * empty for what was typed while nobody was signed in.
 */

const DRAFTS = 'draft/'

export const draftKey = (owner: string, name: string): string => `${DRAFTS}${owner}/${name}`

/** Removes all drafts, or all but one visitor's. */
export function forgetDrafts(except?: string): void {
  const isKept = (key: string) => except !== undefined && key.startsWith(draftKey(except, ''))
  for (const key of sessionKeys(DRAFTS)) if (!isKept(key)) writeSession(key)
}

/** Whoever typed something and then signed in is this visitor. */
export function adoptDrafts(owner: string): void {
  for (const key of sessionKeys(draftKey('', ''))) {
    writeSession(draftKey(owner, key.slice(draftKey('', '').length)), readSession(key))
    writeSession(key)
  }
}
