import { onMounted, provide } from 'vue'
import { picturesMayLoad } from '@/components/LazyPicture.vue'

/** It must not keep the others away for ever. */
const PATIENCE_MS = 3000

/** On a weak signal the first wide picture goes before all others: they wait for `firstIsThere`. */
export function useFirstPicture() {
  let firstIsThere!: () => void
  const firstPicture = new Promise<void>((resolve) => (firstIsThere = resolve))
  provide(picturesMayLoad, firstPicture)
  onMounted(() => setTimeout(firstIsThere, PATIENCE_MS))
  return { firstPicture, firstIsThere }
}
