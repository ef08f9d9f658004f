import { onMounted, ref, watch } from 'vue'
import { useStore } from '@/store'
import { readDraft, writeDraft } from './drafts'

interface Options<T> {
  /**
   * For a form that adds a record: how to look for it. What has come back may have been saved after all, and only the
   * answer was lost.
   */
  isSaved?: (form: T) => Promise<boolean>
  /**
   * For identity papers, bank cards, card numbers, codes and passwords, and for what is chosen for an order, as prices and
   * coupons change: they are gone when the app ends.
   */
  sessionOnly?: boolean
  /**
   * For a form that begins with a saved record of the visitor's own: a field that has been saved anew since doesn't get
   * back what was typed before. Names the fields that make sense only together, if there are any. Save it by
   * `forgetAfter`.
   */
  ofRecord?: true | readonly (keyof T)[]
}

/**
 * Brings an unfinished form back to the visitor who typed it: after a "back" by mistake, and after the phone has ended
 * the app. What differs from the form's first values is kept until `forget` is called, or its visitor signs out. Call it
 * in setup, once the form holds what it starts with:
 *
 *     const form = reactive({ name: '', phone: '', ...traveller })
 *     const { restored, startOver, forgetAfter } = useDraft(`traveller/${traveller.contactId}`, form, { ofRecord: true })
 *
 * That may be weeks later. So whatever a form has copied from a record is compared with it when it comes back: by
 * `ofRecord`, or by the form itself, as an address that was picked for an order.
 */
export function useDraft<T extends object>(name: string, form: T, options: Options<T> = {}) {
  const { isSaved, sessionOnly, ofRecord } = options
  const store = useStore()
  /** Also after their session has run out: nobody else finds what they have typed. */
  let owner = store.userInfo.id ?? ''
  const copy = (values: unknown) => JSON.parse(JSON.stringify(values)) as T
  const first = copy(form)
  /** The record as the form was given it, before fields have tidied it up. Without a session the form begins empty. */
  let given = ofRecord && owner ? copy(form) : undefined
  const recordName = `${name}/record`
  /** The draft as this form has found or written it last. */
  let kept: object | undefined
  /** Something has come back. Show it: who has come for something else wants to `startOver`. */
  const restored = ref(false)

  function restore(): Partial<T> {
    const draft: Partial<T> = readDraft(owner, name, sessionOnly) ?? {}
    kept = copy(draft)
    const before = ofRecord ? readDraft<T>(owner, recordName, sessionOnly) : undefined
    given ??= before
    const isChanged = (field: keyof T) => before && !isSame(before[field], given![field])
    /** Saved after all, and only the answer was lost. */
    const isThere = (field: keyof T) => given && isSame(draft[field], given[field])
    const together = Array.isArray(ofRecord) ? ofRecord : []
    const outdated = (Object.keys(draft) as (keyof T)[]).filter(
      (field) => isThere(field) || (together.includes(field) ? together.some(isChanged) : isChanged(field)),
    )
    for (const field of outdated) delete draft[field]
    Object.assign(form, draft)
    // A try to save it has failed before, and the record counts as it is now.
    const isUnmarked = given && !before
    if (outdated.length || isUnmarked) keep()
    restored.value = Object.keys(draft).length > 0
    if (restored.value && owner) void startOverIfSaved()
    return draft
  }

  async function startOverIfSaved(): Promise<void> {
    const found = findTyped()
    const saved = await isSaved?.(copy(form)).catch(() => false)
    // Somebody may go on with it meanwhile.
    if (saved && isSame(findTyped(), found)) startOver()
  }

  /** An empty field may hold anything that is empty: "none" as a choice is `false`. */
  const isSame = (one: unknown, other: unknown) => JSON.stringify(one ?? '') === JSON.stringify(other ?? '')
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
  // Fields tidy up what they are given, such as a phone number with blanks. Nobody has typed that.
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

  /** The form has done its work: what was typed is no longer needed. */
  function forget(): void {
    stopKeeping()
    stopWaiting()
    // The answer may come after the visitor has left, and what they have written since in the same form is still to be sent.
    if (isSame(readDraft(owner, name, sessionOnly), kept)) write()
  }

  /** Forgets the form once this has saved its record. */
  async function forgetAfter(saving: Promise<unknown>): Promise<void> {
    // The answer may get lost. What the record says then comes from here, and must not count against what is typed since.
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

  /** The record has come, or has changed, while the form is open. As long as nobody has typed the form follows it. */
  function follow(record: T): void {
    if (store.userInfo.id !== owner || isSame(record, given)) return
    const isTyped = findTyped().length > 0
    Object.assign(first, copy(record))
    if (isTyped) return
    given = copy(record)
    Object.assign(form, copy(record))
  }

  return { restored, startOver, forget, forgetAfter, follow }
}
