import { useStore } from '@/store'
import { readDraft, writeDraft } from '@/utils/visitor/drafts'
import { lightDays } from './days'
import type { RouteDay } from './records'

declare module '@/kit/nav' {
  interface PageMembers {
    /** The days of a route, for the page that makes a tour of them. Missing after a reload. */
    createDzy: readonly RouteDay[]
  }
}

/**
 * A tour that is being changed. Both the tour's page and the editor read it from here: it outlives a reload of either,
 * and no change is lost, however the visitor leaves the editor.
 */
export interface TourDraft {
  days: RouteDay[]
  /** Whether anything was changed. Otherwise there is nothing to restore. */
  edited?: boolean
  /** The name that the visitor has given the tour. */
  name?: string
}

const keyOf = (name: string) => `tour/${name}`
const owner = () => useStore().userInfo.id ?? ''

export const readTourDraft = (name: string): TourDraft | undefined =>
  readDraft('', keyOf(name)) ?? readDraft(owner(), keyOf(name))

/**
 * Saves a draft. If `draft` is missing, deletes the saved one. Until the app ends, a draft is also stored without an
 * owner. `adoptDrafts` gives it to the visitor at the next sign-in, so that a visitor whose session has expired finds
 * their latest changes.
 */
export function writeTourDraft(name: string, draft?: TourDraft): void {
  for (const id of new Set(['', owner()])) {
    writeDraft(id, keyOf(name), draft && { ...draft, days: lightDays(draft.days, Boolean(id)) })
  }
}
