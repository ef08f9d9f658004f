import { ref, shallowRef, watch } from 'vue'

/**
 * The result of a play, for the popup that shows it. `show` resolves once the visitor has closed the popup: until then,
 * nothing else can be played. If they have left the page, the popup is there when they return.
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
