import type { Point } from '@/kit/location'
import { $http } from '@/utils/requests/http'
import type { Page } from '@/utils/requests/http'
import { addOnce } from '@/utils/requests/lostAnswers'
import { listOf, partsOf } from '@/utils/requests/oddAnswers'
import { auditStates, fetchNotesOf, fetchStrategyNote, fetchVideoNote, STRATEGY } from '../api'
import type { ContentNote } from '../api'

type Kind = ContentNote['dataType']

/** The requests for publishing a note. */

export interface Choice {
  id: string
  name?: string | null
}

/** The scenic areas that a note can be about, the nearest first if the visitor's position is known. */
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

/** The URLs of a note's pictures and video. Each upload has its own, so they identify the note. */
const addressesOf = (note: Partial<ContentNote>) => media.flatMap((field) => partsOf(note[field]))

const words = ['name', 'content', 'scenicId', 'labelId'] as const
const media = ['imgList', 'imgUrl', 'videoUrl'] as const
const isSame = (sent: ContentNote, note: Partial<ContentNote>) =>
  words.every((field) => sent[field] == null || `${sent[field]}` === `${note[field] ?? ''}`) &&
  media.every((field) => !note[field] || partsOf(sent[field]).join() === partsOf(note[field]).join())

/**
 * Whether this note, new or resubmitted, is already under review or approved: unchanged ("same"), or as an earlier
 * version with other text or pictures ("earlier").
 */
export async function findVersion(userId: string, note: Partial<ContentNote>): Promise<'same' | 'earlier' | undefined> {
  const shown = addressesOf(note)
  // Unless an existing note was rejected before, its state doesn't show that it was resubmitted.
  if (note.id ? Number(note.auditStatus) !== auditStates.REJECTED : !shown.length) return undefined
  const own = listOf(await fetchNotesOf('own', userId, { pageNo: 1, pageSize: 10 }))
  const isVersion = ({ id, coverImg, indexImg, imgUrl, videoUrl }: ContentNote) =>
    note.id
      ? `${id}` === `${note.id}`
      : [coverImg, indexImg, imgUrl, videoUrl].some((one) => one && shown.includes(one))
  const sent = own.filter((one) => Number(one.auditStatus) !== auditStates.REJECTED && isVersion(one))
  // Lists leave out texts and pictures.
  const versions = await Promise.all(
    sent.map(({ id, dataType }) => (Number(dataType) === STRATEGY ? fetchStrategyNote : fetchVideoNote)(id)),
  )
  if (versions.some((one) => isSame(one, note))) return 'same'
  return versions.length ? 'earlier' : undefined
}

/** The fields of a new note. The rest of the record belongs to the existing note. */
const parts = [...words, 'labelName', 'coverImg', ...media] as const
const asNewNote = (note: Partial<ContentNote>): Partial<ContentNote> =>
  Object.fromEntries(parts.map((field) => [field, note[field]]))

/**
 * Submits a note for review: a new one, or an existing one if it has an `id`. An earlier attempt may have succeeded
 * although its response was lost. If the visitor has changed the note since then, nothing is sent, and this resolves
 * with "earlier": `asNew` then publishes it as a second note.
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
    // The back end may store a text in a different form.
    return version && tried ? 'same' : version
  })
}
