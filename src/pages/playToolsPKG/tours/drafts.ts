import { useStore } from '@/store'
import { readDraft, writeDraft } from '@/utils/drafts'
import { lightDays } from './days'
import type { RouteDay } from './records'

declare module '@/kit/nav' {
  interface PageMembers {
    /** The days of the route that a tour is made of, for the page that opens with them. Missing after a reload. */
    createDzy: readonly RouteDay[]
  }
}

/**
 * A tour that is being changed. The page that shows it and the editor both read it here, so it outlives a reload of
 * either, and a change is there however the editor is left.
 */
export interface TourDraft {
  days: RouteDay[]
  /** Something was changed. Until then there is nothing to bring back. */
  edited?: boolean
  /** What the visitor has called it. */
  name?: string
}

/**
 * While the app runs a draft is also nobody's, until a sign-in makes it the visitor's: see `adoptDrafts`. So who goes on
 * after their session has ended finds what they have just changed.
 */
const keyOf = (name: string) => `tour/${name}`
const owner = () => useStore().userInfo.id ?? ''

export const readTourDraft = (name: string): TourDraft | undefined =>
  readDraft('', keyOf(name)) ?? readDraft(owner(), keyOf(name))

/** Without a draft, forgets the one that was there. */
export function writeTourDraft(name: string, draft?: TourDraft): void {
  const light = draft && { ...draft, days: lightDays(draft.days) }
  for (const id of new Set(['', owner()])) writeDraft(id, keyOf(name), light)
}
