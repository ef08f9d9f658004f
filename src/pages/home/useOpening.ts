import { ref } from 'vue'
import { onShow } from '@/kit/page'
import { isOpeningDue, rememberOpening } from './openingDate'

export function useOpening() {
  const showOpening = ref(isOpeningDue())
  onShow(() => (showOpening.value = isOpeningDue()))

  function onFixedClose(): void {
    rememberOpening()
    showOpening.value = false
  }

  return { showOpening, onFixedClose }
}
