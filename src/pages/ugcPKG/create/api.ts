import type { Point } from '@/kit/location'
import { $http } from '@/utils/http'
import type { Page } from '@/utils/http'
import { addOnce } from '@/utils/lostAnswers'
import { listOf, partsOf } from '@/utils/oddAnswers'
import { fetchNotesOf, fetchStrategyNote, fetchVideoNote, STRATEGY } from '../api'
import type { ContentNote } from '../api'

type Kind = ContentNote['dataType']

/** What notes are published with. */

export interface Choice {
  id: string
  name?: string | null
}

/** The scenic areas that a note can be about, the nearest first where the visitor's position is known. */
export const fetchNoteAreas = async (visitor?: Point): Promise<Choice[]> =>
  listOf(
    await $http.ask<Choice[]>('/scenic/queryForList', {
      status: 1,
      type: '01',
      longitude: visitor?.longitude ?? '',
      latitude: visitor?.latitude ?? '',
    }),
  )

export const fetchLabels = async (): Promise<Choice[]> =>
  listOf(await $http.ask<Page<Choice>>('/ugc/label/queryForPage', { status: 1 }))

/** The addresses of what a note shows. Each upload has one of its own, so they tell notes apart. */
const addressesOf = (note: Partial<ContentNote>) => media.flatMap((field) => partsOf(note[field]))

const words = ['name', 'content', 'scenicId', 'labelId'] as const
const media = ['imgList', 'imgUrl', 'videoUrl'] as const
const isSame = (sent: ContentNote, note: Partial<ContentNote>) =>
  words.every((field) => sent[field] == null || `${sent[field]}` === `${note[field] ?? ''}`) &&
  media.every((field) => !note[field] || partsOf(sent[field]).join() === partsOf(note[field]).join())

/**
 * Whether this note, new or sent in anew, waits for its review already, or has passed it: as it is, or as an earlier
 * version with other words or pictures.
 */
export async function findVersion(userId: string, note: Partial<ContentNote>): Promise<'same' | 'earlier' | undefined> {
  const shown = addressesOf(note)
  // Only a note that was turned down shows by its state that it was sent in anew.
  if (note.id ? Number(note.auditStatus) !== 2 : !shown.length) return undefined
  const own = listOf(await fetchNotesOf('own', userId, { pageNo: 1, pageSize: 10 }))
  const isVersion = ({ id, coverImg, indexImg, imgUrl, videoUrl }: ContentNote) =>
    note.id
      ? `${id}` === `${note.id}`
      : [coverImg, indexImg, imgUrl, videoUrl].some((one) => one && shown.includes(one))
  const sent = own.filter((one) => Number(one.auditStatus) !== 2 && isVersion(one))
  // Lists leave out texts and pictures.
  const versions = await Promise.all(
    sent.map(({ id, dataType }) => (Number(dataType) === STRATEGY ? fetchStrategyNote : fetchVideoNote)(id)),
  )
  if (versions.some((one) => isSame(one, note))) return 'same'
  return versions.length ? 'earlier' : undefined
}

/** What a note is made of. The rest of its record belongs to the one that exists. */
const parts = [...words, 'labelName', 'coverImg', ...media] as const
const asNewNote = (note: Partial<ContentNote>): Partial<ContentNote> =>
  Object.fromEntries(parts.map((field) => [field, note[field]]))

/**
 * Sends a note in for its review: a new one, or with its `id` one that exists. An earlier try may have done so, and only
 * its answer was lost. Where the visitor has changed the note since, nothing is sent, and this resolves with "earlier":
 * `asNew` then makes a second note of it.
 */
export function publishNote(userId: string, kind: Kind, note: Partial<ContentNote>, asNew = false) {
  const facts = asNew ? asNewNote(note) : note
  const path = `${facts.id ? 'update' : 'create'}${kind === STRATEGY ? 'Strategy' : 'Video'}`
  let tried = false
  async function send() {
    tried = true
    await $http.ask(`/ugc/ugcVideoAndStrategy/${path}`, facts)
    return 'same' as const
  }
  return addOnce('note', send, async () => {
    const version = await findVersion(userId, facts)
    if (asNew) return version === 'same' ? version : undefined
    // The back end may keep a text in its own way.
    return version && tried ? 'same' : version
  })
}
