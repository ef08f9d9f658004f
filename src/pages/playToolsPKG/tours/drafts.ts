import { readSession, writeSession } from '@/kit/session'
import { getStorage, setStorage } from '@/kit/storage'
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

/**
 * For this session of the app a draft is nobody's, until a sign-in makes it the visitor's: see `adoptDrafts`. Who is
 * signed in also finds it after the phone has ended the app.
 */
const keysOf = (name: string) => {
  const { id = '' } = useStore().userInfo
  return {
    session: draftKey('', `tour/${name}`),
    adopted: draftKey(id, `tour/${name}`),
    phone: id && `tours/${id}/draft/${name}`,
  }
}

export function readTourDraft(name: string): TourDraft | undefined {
  const { session, adopted, phone } = keysOf(name)
  return readSession(session) ?? readSession(adopted) ?? (phone ? getStorage(phone) : undefined)
}

/** Without a draft, forgets the one that was there. */
export function writeTourDraft(name: string, draft?: TourDraft): void {
  const { session, adopted, phone } = keysOf(name)
  const light = draft && { ...draft, days: lightDays(draft.days) }
  writeSession(adopted)
  writeSession(session, light)
  if (phone) setStorage(phone, light)
}
