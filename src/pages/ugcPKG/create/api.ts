import type { Point } from '@/kit/location'
import { $http } from '@/utils/http'
import type { Page } from '@/utils/http'
import { addOnce } from '@/utils/lostAnswers'
import { listOf } from '@/utils/oddAnswers'
import { fetchNotesOf, STRATEGY } from '../api'
import type { ContentNote } from '../api'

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

/** Each upload has an address of its own, so the cover tells new notes apart. */
const coversOf = ({ coverImg, imgUrl, indexImg }: Partial<ContentNote>) => [coverImg, imgUrl, indexImg].filter(Boolean)

const facts = ['name', 'content', 'scenicId', 'labelId'] as const

/** Whether this note, new or sent in anew, waits for its review already, or has passed it. */
export async function isPublished(userId: string, note: Partial<ContentNote>): Promise<boolean> {
  // Only a note that was turned down shows by its state that it was sent in anew.
  if (note.id ? Number(note.auditStatus) !== 2 : !coversOf(note).length) return false
  const own = listOf(await fetchNotesOf('own', userId, { pageNo: 1, pageSize: 10 }))
  return own.some(
    (one) =>
      (note.id ? `${one.id}` === `${note.id}` : coversOf(one).some((cover) => coversOf(note).includes(cover))) &&
      Number(one.auditStatus) !== 2 &&
      facts.every((fact) => one[fact] == null || `${one[fact]}` === `${note[fact] ?? ''}`),
  )
}

/**
 * Sends a note in for its review: a new one, or with its `id` one that exists. An earlier try may have done so, and only
 * its answer was lost.
 */
export async function publishNote(userId: string, kind: ContentNote['dataType'], note: Partial<ContentNote>) {
  const path = `${note.id ? 'update' : 'create'}${kind === STRATEGY ? 'Strategy' : 'Video'}`
  const send = () => $http.ask(`/ugc/ugcVideoAndStrategy/${path}`, note).then(() => true)
  await addOnce(send, async () => (await isPublished(userId, note)) || undefined)
}
