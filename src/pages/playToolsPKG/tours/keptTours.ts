import { getStorage, removeStorage } from '@/kit/storage'
import { useStore } from '@/store'
import { ownedKey, setVisitorStorage } from '@/utils/visitor/visitorStorage'
import { fetchTours } from './api'
import { lightDays } from './days'
import type { CustomTour, RouteDay } from './records'

/**
 * A saved tour with its days. The back end stores the days but never returns them, so the phone keeps them for their
 * visitor, even while nobody is signed in.
 */
export interface KeptTour {
  name: string
  indexImg?: string
  days: RouteDay[]
}

/** A new tour that was sent. Its id is only known once the list of tours has it. */
export interface SentTour extends KeptTour {
  /** The draft that it was made from. */
  draft: string
  /** The ids of the tours that existed before. */
  before: string[]
  /** The back end has confirmed that the tour was saved. It is only kept here until the list of tours has it. */
  isSaved?: boolean
}

type Id = string | number
const keyOf = (name: Id) => ownedKey('tours', useStore().userInfo.id, `${name}`)

export const keptTour = (id: Id) => getStorage<KeptTour>(keyOf(id))
export const keepTour = (id: Id, { name, indexImg, days }: KeptTour) =>
  setVisitorStorage(keyOf(id), { name, indexImg, days: lightDays(days, true) } satisfies KeptTour)
export const forgetTour = (id: Id) => removeStorage(keyOf(id))

const SENT = 'sent'
/** Limits the sent tours, as those that never arrived would be kept forever. */
const MAX_SENT = 3
const sentTours = () => getStorage<SentTour[]>(keyOf(SENT)) ?? []

/** The tour that was sent from a draft, if there was no response. */
export const lostTour = (draft: string) => sentTours().find((one) => one.draft === draft && !one.isSaved)
export const noteSent = (tour: SentTour) =>
  setVisitorStorage(keyOf(SENT), [tour, ...sentTours().filter(({ draft }) => draft !== tour.draft)].slice(0, MAX_SENT))
export const forgetSent = (draft: string) =>
  setVisitorStorage(
    keyOf(SENT),
    sentTours().filter((one) => one.draft !== draft),
  )

/** Finds the entry of a sent tour in the list. `undefined` if the tour wasn't saved. */
export const entryOf = (tours: readonly CustomTour[], { name, before }: SentTour): CustomTour | undefined =>
  tours.find((tour) => tour.name === name && !before.includes(`${tour.id}`))

/** Loads the visitor's tours. If a sent tour is among them, keeps its days under its id. */
export async function loadTours(): Promise<CustomTour[]> {
  const tours = await fetchTours()
  for (const sent of sentTours()) {
    const entry = entryOf(tours, sent)
    if (!entry) continue
    keepTour(entry.id, sent)
    forgetSent(sent.draft)
  }
  return tours
}
