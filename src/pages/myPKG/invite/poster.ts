import { drawQrCode, loadPicture, roundedPath } from '@/kit/canvas'
import { beginPoster, SCALE } from '@/components/sharing/canvas'
import { settings } from '@/settings'

/** The invitation, as friends see it. */
export interface ShareConfig {
  /** The name of the visitor who invites them. */
  name: string
  avatar: string
  coverUrl: string
  /** Replaces a cover that fails to load. */
  coverUrlDefault: string
}

const BLUE = '#0087e1'

/** Draws the poster with which friends are invited, and returns the file. */
export async function drawInvitation(config: ShareConfig, link: string): Promise<string> {
  const { name, avatar, coverUrl, coverUrlDefault } = config
  const [cover, portrait, code] = await Promise.all([
    loadPicture(coverUrl).catch(() => loadPicture(coverUrlDefault)),
    loadPicture(avatar),
    drawQrCode(link, { size: 80 * SCALE }).then(loadPicture),
  ])

  const { context, write, finish } = beginPoster(420)
  context.drawImage(cover, 12, 56, 276, 256)
  write(name, { x: 50, y: 33, width: 200, size: 17, color: BLUE })
  context.drawImage(code, 208, 327, 80, 80)
  write(settings.NAME, { x: 12, y: 347, width: 190, size: 15, color: BLUE })
  write('扫码或长按识别查看更多内容', { x: 12, y: 377, width: 190, size: 12, color: '#666666' })

  roundedPath(context, { x: 11, y: 11, width: 30, height: 30 }, 15)
  context.strokeStyle = 'rgba(0,135,225,0.20)'
  context.stroke()
  context.clip()
  context.drawImage(portrait, 11, 11, 30, 30)
  return finish()
}
