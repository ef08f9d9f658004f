import { readSession, writeSession } from '@/kit/session'
import { useStore } from '@/store'
import { draftKey } from '@/utils/drafts'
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

/** Until somebody signs in it is nobody's, and from then on theirs: what was theirs before goes back to there. */
const keyOf = (name: string) => draftKey('', `tour/${name}`)
const adoptedKeyOf = (name: string) => draftKey(useStore().userInfo.id ?? '', `tour/${name}`)

export const readTourDraft = (name: string): TourDraft | undefined =>
  readSession(keyOf(name)) ?? readSession(adoptedKeyOf(name))

/** Without a draft, forgets the one that was there. */
export function writeTourDraft(name: string, draft?: TourDraft): void {
  writeSession(adoptedKeyOf(name))
  writeSession(keyOf(name), draft && { ...draft, days: lightDays(draft.days) })
}
