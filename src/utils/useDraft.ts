import { ref, watch } from 'vue'
import { readSession, writeSession } from '@/kit/session'
import { useStore } from '@/store'

/**
 * Brings an unfinished form back to the visitor who typed it: after a "back" by mistake, and after the phone has put the
 * app away. What differs from the form's first values is kept until `forget` is called, but only for this session of
 * the app, as forms hold personal things. Call it in setup, once the form holds what it starts with:
 *
 *     const form = reactive({ name: '', phone: '', ...traveller })
 *     const { restored, startOver, forget } = useDraft(`traveller/${traveller?.contactId ?? ''}`, form)
 */
export function useDraft<T extends object>(name: string, form: T) {
  const key = `draft/${useStore().userInfo.id ?? ''}/${name}`
  const copy = (values: unknown) => JSON.parse(JSON.stringify(values)) as T
  const first = copy(form)

  const draft = readSession<Partial<T>>(key)
  Object.assign(form, draft)
  /** Something has come back. Show it: who has come for something else wants to `startOver`. */
  const restored = ref(Boolean(draft))

  const stop = watch(form, () => {
    const typed = Object.entries(copy(form)).filter(
      ([field, value]) => JSON.stringify(value) !== JSON.stringify(first[field as keyof T]),
    )
    writeSession(key, typed.length ? Object.fromEntries(typed) : undefined)
  })

  /** The form has done its work: what was typed is no longer needed. */
  function forget(): void {
    stop()
    writeSession(key)
  }

  function startOver(): void {
    const values = copy(first)
    for (const field of Object.keys(form) as (keyof T)[]) form[field] = values[field]
    restored.value = false
  }

  return { restored, startOver, forget }
}
