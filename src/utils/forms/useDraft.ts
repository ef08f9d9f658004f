import { onMounted, ref, watch } from 'vue'
import { useStore } from '@/store'
import { readDraft, writeDraft } from '../visitor/drafts'

interface Options<T> {
  /**
   * For a form that adds a record: whether the record has been saved. A restored form may have been saved after all, if
   * only the response was lost.
   */
  isSaved?: (form: T) => Promise<boolean>
  /**
   * Deletes the draft when the app ends. For identity documents, bank cards, card numbers and codes, and for choices in
   * an order, as prices and coupons change. Leave passwords out of drafts.
   */
  sessionOnly?: boolean
  /**
   * For a form that edits a saved record of the visitor's: a field that has been saved with another value since then
   * doesn't get its draft back. Lists the fields that make sense only together, if there are any. Save the record with
   * `forgetAfter`.
   */
  ofRecord?: true | readonly (keyof T)[]
}

/**
 * Restores an unfinished form for the visitor who typed it: after an accidental "back", and after the phone has ended
 * the app. Values that differ from the form's initial ones are kept until `forget` is called, or the visitor signs out.
 * Call it in setup, once the form has its initial values:
 *
 *     const form = reactive({ name: '', phone: '', ...traveller })
 *     const { restored, startOver, forgetAfter } = useDraft(`traveller/${traveller.contactId}`, form, { ofRecord: true })
 *
 * A draft may be restored weeks later. If it contains values that were copied from a record, compare them with that
 * record then: by `ofRecord`, or in the form itself, as for an address that was picked for an order.
 */
export function useDraft<T extends object>(name: string, form: T, options: Options<T> = {}) {
  const { isSaved, sessionOnly, ofRecord } = options
  const store = useStore()
  /** Stays the same when the session expires, so that nobody else gets this visitor's draft. */
  let owner = store.userInfo.id ?? ''
  const copy = (values: unknown) => JSON.parse(JSON.stringify(values)) as T
  const first = copy(form)
  /** The record as it was given to the form, before fields tidied it up. Without a session the form begins empty. */
  let given = ofRecord && owner ? copy(form) : undefined
  const recordName = `${name}/record`
  /** The draft as this form has last read or written it. */
  let kept: object | undefined
  /** True if a draft was restored. Show this: a visitor who has come for something else needs `startOver`. */
  const restored = ref(false)

  function restore(): Partial<T> {
    const draft: Partial<T> = readDraft(owner, name, sessionOnly) ?? {}
    kept = copy(draft)
    const before = ofRecord ? readDraft<T>(owner, recordName, sessionOnly) : undefined
    given ??= before
    const isChanged = (field: keyof T) => before && !isSame(before[field], given![field])
    /** Whether the field was saved after all, and only the response was lost. */
    const isThere = (field: keyof T) => given && isSame(draft[field], given[field])
    const together = Array.isArray(ofRecord) ? ofRecord : []
    const outdated = (Object.keys(draft) as (keyof T)[]).filter(
      (field) => isThere(field) || (together.includes(field) ? together.some(isChanged) : isChanged(field)),
    )
    for (const field of outdated) delete draft[field]
    Object.assign(form, draft)
    // An earlier attempt to save has failed. From now on, compare with the record as it is now.
    const isUnmarked = given && !before
    if (outdated.length || isUnmarked) keep()
    restored.value = Object.keys(draft).length > 0
    if (restored.value && owner) void startOverIfSaved()
    return draft
  }

  async function startOverIfSaved(): Promise<void> {
    const found = findTyped()
    const saved = await isSaved?.(copy(form)).catch(() => false)
    // The visitor may have typed more in the meantime.
    if (saved && isSame(findTyped(), found)) startOver()
  }

  /** `null`, `undefined` and "" are all empty. `false` isn't: it may be the choice "none". */
  const isSame = (one: unknown, other: unknown) => JSON.stringify(one ?? '') === JSON.stringify(other ?? '')
  /** Returns the fields that the visitor has changed, with their values. */
  const findTyped = () => Object.entries(copy(form)).filter(([field, value]) => !isSame(value, first[field as keyof T]))

  function write(draft?: object): void {
    kept = draft
    writeDraft(owner, name, draft, sessionOnly)
    if (ofRecord) writeDraft(owner, recordName, draft && given, sessionOnly)
  }

  function keep(): void {
    const typed = findTyped()
    write(typed.length ? Object.fromEntries(typed) : undefined)
  }

  const draft = restore()
  // Fields tidy up the values that they are given, such as a phone number with spaces. The visitor hasn't typed that.
  onMounted(() => {
    const drawn = copy(form)
    for (const field of Object.keys(drawn) as (keyof T)[]) if (!(field in draft)) first[field] = drawn[field]
  })
  const stopKeeping = watch(form, keep)

  // After a reload without a session the form is empty until its visitor has signed in.
  const stopWaiting = watch(
    () => store.userInfo.id,
    (id) => {
      if (!id || owner) return
      owner = id
      if (findTyped().length) keep()
      else restore()
    },
  )

  /** Call when the form has done its work: deletes the draft. */
  function forget(): void {
    stopKeeping()
    stopWaiting()
    // The response may come after the visitor has left and reopened the form: keep what they have typed there since.
    if (isSame(readDraft(owner, name, sessionOnly), kept)) write()
  }

  /** Deletes the draft once `saving` has saved the record. */
  async function forgetAfter(saving: Promise<unknown>): Promise<void> {
    // If the response is lost, this form may still have changed the record: that mustn't discard what is typed next.
    given = undefined
    keep()
    await saving
    forget()
  }

  function startOver(): void {
    const values = copy(first)
    for (const field of Object.keys(form) as (keyof T)[]) form[field] = values[field]
    restored.value = false
  }

  /** Fills in values that the app knows while the form is open. The visitor hasn't typed them, so they aren't kept. */
  function fillIn(values: Partial<T>): void {
    Object.assign(first, copy(values))
    Object.assign(form, values)
  }

  /** Call if the record loads or changes while the form is open. Updates the form unless the visitor has typed. */
  function follow(record: T): void {
    if (store.userInfo.id !== owner || isSame(record, given)) return
    const isTyped = findTyped().length > 0
    Object.assign(first, copy(record))
    if (isTyped) return
    given = copy(record)
    Object.assign(form, copy(record))
  }

  return { restored, fillIn, startOver, forget, forgetAfter, follow }
}
