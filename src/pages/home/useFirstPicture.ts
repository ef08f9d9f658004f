import { onMounted, provide } from 'vue'
import { picturesMayLoad } from '@/components/media/LazyPicture.vue'

/** The other pictures don't wait longer than this. */
const MAX_WAIT_MS = 3000

/** For slow connections: loads the first wide picture before all others, which wait until `firstIsThere` is called. */
export function useFirstPicture() {
  let firstIsThere!: () => void
  const firstPicture = new Promise<void>((resolve) => (firstIsThere = resolve))
  provide(picturesMayLoad, firstPicture)
  onMounted(() => setTimeout(firstIsThere, MAX_WAIT_MS))
  return { firstPicture, firstIsThere }
}
