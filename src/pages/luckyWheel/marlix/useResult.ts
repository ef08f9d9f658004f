import { computed, ref, shallowRef } from 'vue'
import { onBack, useCovered } from '@/kit/page'

/**
 * What has come of a play, for the popup that shows it. `show` resolves once the visitor has closed it: until then
 * nothing else is played. Where the page was left meanwhile it waits for them.
 */
export function useResult<T>() {
  const result = shallowRef<T>()
  const isOpen = ref(false)
  let closed = () => {}

  function show(value: T): Promise<void> {
    result.value = value
    isOpen.value = true
    return new Promise((resolve) => (closed = resolve))
  }
  function close() {
    isOpen.value = false
    closed()
  }
  onBack(
    () => {
      close()
      return true
    },
    () => isOpen.value,
  )
  const covered = useCovered()
  return { result, isShown: computed(() => isOpen.value && !covered.value), show, close }
}
