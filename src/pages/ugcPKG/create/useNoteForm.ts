import { reactive } from 'vue'
import { useStore } from '@/store'
import { useDraft } from '@/utils/forms/useDraft'
import { textOf } from '@/utils/requests/oddAnswers'
import { readDraft, writeDraft } from '@/utils/visitor/drafts'
import { SHORT_VIDEO, STRATEGY } from '../api'
import type { ContentNote } from '../api'
import { findVersion, publishNote } from './api'
import type { Upload } from './useUploads'

type Kind = ContentNote['dataType']

/** The text fields of both kinds of notes. */
const fields = ['name', 'content', 'scenicId', 'labelId', 'labelName'] as const
export type NoteForm = Record<(typeof fields)[number], string>

const draftOf = (kind: Kind, id = '') => `note/${kind}/${id}`

/** The kind of new note that the visitor has begun and left. If there is one of each kind, the one written last. */
const LAST_KIND = 'noteKind'
export function findBegun(visitor = ''): Kind | undefined {
  const last = readDraft<{ kind: Kind }>(visitor, LAST_KIND)?.kind
  const kinds = [last, STRATEGY, SHORT_VIDEO] as const
  return kinds.find((kind) => kind && readDraft(visitor, draftOf(kind)))
}
export const rememberKind = (visitor = '', kind: Kind): void => writeDraft(visitor, LAST_KIND, { kind })

/**
 * The form of one kind of note with its draft, for a new note or an existing one that has been loaded. `media` are the
 * form's uploads; `fieldsOf` converts them to the note's fields.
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

  /** An existing note is sent back with all its fields, and with unchanged texts exactly as they came. */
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

  /** Updates the draft with an upload that has finished after its page was closed. */
  function saveLateUpload(arrived: Upload): void {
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
    saveLateUpload,
    ...draft,
    /** `asNew` publishes it even if an earlier version is under review. */
    save: (asNew: boolean) => publishNote(owner(), dataType, written(form as NoteForm & Media), asNew),
  }
}
