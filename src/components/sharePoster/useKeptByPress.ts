import { onBeforeUnmount } from 'vue'
import { savePicture } from '@/kit/media'
import { useDialog } from '@/kit/page'
import { showToast } from '@/kit/ui'

const LONG_MS = 500

/** Puts a poster into the album when a finger rests on it. Bind what this returns to the poster: `v-bind="keeping"`. */
export function useKeptByPress(path: () => string | Promise<string>) {
  let timer: ReturnType<typeof setTimeout> | undefined
  const release = () => clearTimeout(timer)
  onBeforeUnmount(release)
  const ask = useDialog()

  async function save() {
    try {
      await savePicture(await path())
      showToast('海报已保存，快去分享给好友吧!')
    } catch (error) {
      await ask({ content: `保存相册失败，${error instanceof Error ? error.message : ''}`, showCancel: false })
    }
  }

  return {
    draggable: false,
    onPointerdown: () => (timer = setTimeout(save, LONG_MS)),
    onPointerup: release,
    onPointercancel: release,
    onPointerleave: release,
    // The browser's own menu would cover what the press has done.
    onContextmenu: (event: Event) => event.preventDefault(),
  }
}
