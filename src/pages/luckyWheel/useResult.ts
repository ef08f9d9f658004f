import { ref, shallowRef, watch } from 'vue'

/**
 * What has come of a play, for the popup that shows it. `show` resolves once the visitor has closed it: until then
 * nothing else is played. Where the page was left meanwhile it waits for them.
 */
export function useResult<T>() {
  const result = shallowRef<T>()
  const isOpen = ref(false)
  let closed = () => {}
  watch(isOpen, (open) => open || closed())

  function show(value: T): Promise<void> {
    result.value = value
    isOpen.value = true
    return new Promise((resolve) => (closed = resolve))
  }
  return { result, isOpen, show }
}
