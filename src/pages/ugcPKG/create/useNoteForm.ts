import { reactive } from 'vue'
import { useStore } from '@/store'
import { textOf } from '@/utils/oddAnswers'
import { useDraft } from '@/utils/useDraft'
import type { ContentNote } from '../api'
import { isPublished, publishNote } from './api'

/** What notes of both kinds say. */
const fields = ['name', 'content', 'scenicId', 'labelId', 'labelName'] as const
export type NoteForm = Record<(typeof fields)[number], string>

/**
 * The form of one kind of note with its draft: a new note, or one that exists and has been loaded. `media` are the
 * form's uploads; `fieldsOf` turns them into the note's fields.
 */
export function useNoteForm<Media extends object>(
  dataType: ContentNote['dataType'],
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
  const draft = useDraft(`note/${dataType}/${note?.id ?? ''}`, form, {
    isSaved: (values) => isPublished(owner(), written(values)),
  })
  return { form, ...draft, save: () => publishNote(owner(), dataType, written(form as NoteForm & Media)) }
}
