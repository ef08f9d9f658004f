import { drawCover, drawQrCode, loadPicture } from '@/kit/canvas'
import { settings } from '@/settings'
import { beginPoster, POSTER_WIDTH, SCALE } from './canvas'

export interface PosterDetail {
  coverPath?: string
  name?: string
  tags?: string[]
  /** Shown if there are no tags. */
  shareTime?: string
  address?: string
  /** Shown if there is no address. */
  subText?: string
}

/** Draws a poster and returns the file. */
export async function drawPoster(detail: PosterDetail, link: string, isShort: boolean): Promise<string> {
  const { coverPath = '', name = '', tags, shareTime, address, subText } = detail
  const [cover, code] = await Promise.all([
    loadPicture(coverPath),
    drawQrCode(link, { size: 80 * SCALE }).then(loadPicture),
  ])

  const { context, write, finish } = beginPoster(isShort ? 370 : 420)
  const line = { x: 16, width: 268 }
  drawCover(context, cover, { x: 0, y: 0, width: POSTER_WIDTH, height: 200 })

  write(name, { ...line, y: 230, size: 17, lineHeight: 20, lines: isShort ? 1 : 2 })
  // The short poster has room for one line more, the other for two.
  const place = isShort ? '' : address ? `地址：${address}` : subText
  const second = { ...line, y: isShort ? 257 : 277, size: 14 }
  if (tags?.length) write(tags.join(' | '), second)
  else if (shareTime) write(shareTime, { ...second, lines: isShort || place ? 1 : 2 })
  if (place) write(place, { ...line, y: 297, size: 14, color: '#666666' })

  const foot = isShort ? 267 : 317
  context.fillStyle = 'rgba(153,153,153,0.12)'
  context.fillRect(16, foot, 172, 1)
  context.drawImage(code, 204, foot + 10, 80, 80)
  write(settings.NAME, { ...line, y: foot + 30, size: 15, color: '#51CADF' })
  write('扫码或长按识别查看更多内容', { ...line, y: foot + 60, size: 12, color: '#666666' })

  return finish()
}
