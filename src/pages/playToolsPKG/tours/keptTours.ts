import { getStorage, removeStorage } from '@/kit/storage'
import { useStore } from '@/store'
import { ownedKey, setVisitorStorage } from '@/utils/visitorStorage'
import { fetchTours } from './api'
import { lightDays } from './days'
import type { CustomTour, RouteDay } from './records'

/**
 * The days of the tours that a visitor has saved. The back end takes them and never gives them back, so the phone keeps
 * them for their visitor, also while nobody is signed in.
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
  /** The tours that there were before. */
  before: string[]
  /** The back end has said so. The note then only waits for the list of tours. */
  isSaved?: boolean
}

type Id = string | number
const keyOf = (name: Id) => ownedKey('tours', useStore().userInfo.id, `${name}`)

export const keptTour = (id: Id) => getStorage<KeptTour>(keyOf(id))
export const keepTour = (id: Id, { name, indexImg, days }: KeptTour) =>
  setVisitorStorage(keyOf(id), { name, indexImg, days: lightDays(days) } satisfies KeptTour)
export const forgetTour = (id: Id) => removeStorage(keyOf(id))

const SENT = 'sent'
/** Those that never arrived aren't kept for ever. */
const MAX_SENT = 3
const sentTours = () => getStorage<SentTour[]>(keyOf(SENT)) ?? []

/** What was sent of a draft without an answer. */
export const lostTour = (draft: string) => sentTours().find((one) => one.draft === draft && !one.isSaved)
export const noteSent = (tour: SentTour) =>
  setVisitorStorage(keyOf(SENT), [tour, ...sentTours().filter(({ draft }) => draft !== tour.draft)].slice(0, MAX_SENT))
export const forgetSent = (draft: string) =>
  setVisitorStorage(
    keyOf(SENT),
    sentTours().filter((one) => one.draft !== draft),
  )

/** The entry of the list that a tour has become, if it was saved. */
export const entryOf = (tours: readonly CustomTour[], { name, before }: SentTour): CustomTour | undefined =>
  tours.find((tour) => tour.name === name && !before.includes(`${tour.id}`))

/** The visitor's tours. What was sent and is among them gets its id. */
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
