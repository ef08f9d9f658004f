import { reactive } from 'vue'
import { useStore } from '@/store'
import { readDraft, writeDraft } from '@/utils/drafts'
import { textOf } from '@/utils/oddAnswers'
import { useDraft } from '@/utils/useDraft'
import { SHORT_VIDEO, STRATEGY } from '../api'
import type { ContentNote } from '../api'
import { findVersion, publishNote } from './api'
import type { Upload } from './useUploads'

type Kind = ContentNote['dataType']

/** What notes of both kinds say. */
const fields = ['name', 'content', 'scenicId', 'labelId', 'labelName'] as const
export type NoteForm = Record<(typeof fields)[number], string>

const draftOf = (kind: Kind, id = '') => `note/${kind}/${id}`

/** The kind of new note that the visitor has begun and left: if there are both, what they wrote last. */
const LAST_KIND = 'noteKind'
export function findBegun(visitor = ''): Kind | undefined {
  const last = readDraft<{ kind: Kind }>(visitor, LAST_KIND)?.kind
  const kinds = [last, STRATEGY, SHORT_VIDEO] as const
  return kinds.find((kind) => kind && readDraft(visitor, draftOf(kind)))
}
export const noteKind = (visitor = '', kind: Kind): void => writeDraft(visitor, LAST_KIND, { kind })

/**
 * The form of one kind of note with its draft: a new note, or one that exists and has been loaded. `media` are the
 * form's uploads; `fieldsOf` turns them into the note's fields.
 */
export function useNoteForm<Media extends Record<string, Upload[]>>(
  dataType: Kind,
  note: ContentNote | undefined,
  media: Media,
  fieldsOf: (media: Media) => Partial<ContentNote>,
) {
  const store = useStore()
  const texts = Object.fromEntries(fields.map((field) => [field, textOf(note?.[field])])) as NoteForm
  const form = reactive({ ...texts, ...media }) as NoteForm & Media

  /** An existing note goes back with all that it came with, and to the letter where nobody has changed it. */
  function written(values: NoteForm & Media): Partial<ContentNote> {
    const changed = Object.fromEntries(
      fields.map((field) => [field, note && textOf(note[field]) === values[field] ? note[field] : values[field]]),
    )
    return { ...note, ...changed, ...fieldsOf(values) }
  }

  const owner = () => store.userInfo.id ?? ''
  const name = draftOf(dataType, note?.id)
  const isSaved = async (values: typeof form) => (await findVersion(owner(), written(values))) === 'same'
  const draft = useDraft(name, form, { isSaved })

  /** The draft gets what has arrived after its page was closed. */
  function keepLate(arrived: Upload): void {
    const kept = readDraft<Partial<Media>>(owner(), name)
    if (!kept) return
    const lists = Object.keys(media).flatMap((list) => {
      const uploads = kept[list]?.map((one) => (one.path === arrived.path ? arrived : one))
      return uploads ? [[list, uploads]] : []
    })
    writeDraft(owner(), name, { ...kept, ...Object.fromEntries(lists) })
  }

  return {
    form,
    keepLate,
    ...draft,
    /** `asNew`: although an earlier version of it waits for its review. */
    save: (asNew: boolean) => publishNote(owner(), dataType, written(form as NoteForm & Media), asNew),
  }
}
