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
}

/**
 * Brings an unfinished form back to the visitor who typed it: after a "back" by mistake, and after the phone has ended
 * the app. What differs from the form's first values is kept until `forget` is called, or its visitor signs out. Call it
 * in setup, once the form holds what it starts with:
 *
 *     const form = reactive({ name: '', phone: '', ...traveller })
 *     const { restored, startOver, forget } = useDraft(`traveller/${traveller?.contactId ?? ''}`, form)
 */
export function useDraft<T extends object>(name: string, form: T, { isSaved, sessionOnly }: Options<T> = {}) {
  const store = useStore()
  /** Also after their session has run out: nobody else finds what they have typed. */
  let owner = store.userInfo.id ?? ''
  const copy = (values: unknown) => JSON.parse(JSON.stringify(values)) as T
  const first = copy(form)
  /** Something has come back. Show it: who has come for something else wants to `startOver`. */
  const restored = ref(false)

  function restore(): Partial<T> {
    const draft = readDraft<Partial<T>>(owner, name, sessionOnly)
    Object.assign(form, draft)
    restored.value = Boolean(draft)
    if (draft && owner) void startOverIfSaved()
    return draft ?? {}
  }

  async function startOverIfSaved(): Promise<void> {
    const found = findTyped()
    const saved = await isSaved?.(copy(form)).catch(() => false)
    // Somebody may go on with it meanwhile.
    if (saved && isSame(findTyped(), found)) startOver()
  }

  /** An empty field may hold anything that is empty. */
  const isSame = (one: unknown, other: unknown) => JSON.stringify(one ?? '') === JSON.stringify(other ?? '')
  const findTyped = () => Object.entries(copy(form)).filter(([field, value]) => !isSame(value, first[field as keyof T]))

  function keep(): void {
    const typed = findTyped()
    writeDraft(owner, name, typed.length ? Object.fromEntries(typed) : undefined, sessionOnly)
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
    writeDraft(owner, name)
  }

  function startOver(): void {
    const values = copy(first)
    for (const field of Object.keys(form) as (keyof T)[]) form[field] = values[field]
    restored.value = false
  }

  return { restored, startOver, forget }
}
