import { onBeforeUnmount } from 'vue'
import { savePicture } from '@/kit/media'
import { useDialog } from '@/kit/page'
import { isWechatBrowser } from '@/kit/system'
import { showToast } from '@/kit/ui'

const LONG_MS = 500

/** Saves a poster to the album after a long press. Bind the returned attributes to the poster: `v-bind="keeping"`. */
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

  // In the messaging platform's browser, the browser's own menu saves the poster.
  if (isWechatBrowser()) return {}
  return {
    draggable: false,
    // The browser's own menu would cover the message.
    style: { userSelect: 'none', WebkitTouchCallout: 'none' } as const,
    onContextmenu: (event: Event) => event.preventDefault(),
    onPointerdown: () => (timer = setTimeout(save, LONG_MS)),
    onPointerup: release,
    onPointercancel: release,
    onPointerleave: release,
  }
}
