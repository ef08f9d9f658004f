import { reactive } from 'vue'
import { useStore } from '@/store'

/**
 * A like or collection, for a `LikeStar`. `update` sets it to what a loaded record says, but not after the visitor has
 * tapped: the record may be from before the tap. If the tap fails, as after the end of a session, records count again.
 */
export function useMark(send: (status: 0 | 1) => Promise<unknown>) {
  let isChanged = false

  const mark = reactive({
    active: false,
    /** `undefined` if the record has no such field: then a tap doesn't count either. */
    count: undefined as number | undefined,

    update(active: unknown, count?: unknown) {
      if (isChanged) return
      mark.active = Boolean(Number(active))
      mark.count = count === undefined ? undefined : Number(count) || 0
    },

    async toggle(before: boolean | number) {
      // For a guest, the tap changes nothing.
      isChanged = Boolean(useStore().token)
      try {
        await send(before ? 0 : 1)
      } catch (error) {
        isChanged = false
        throw error
      }
    },
  })
  return mark
}
