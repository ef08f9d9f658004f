import { drawCover, drawQrCode, exportPicture, fillLines, loadPicture } from '@/kit/canvas'
import { settings } from '@/settings'

export interface PosterDetail {
  coverPath?: string
  name?: string
  tags?: string[]
  /** Shown where there are no tags. */
  shareTime?: string
  address?: string
  /** Shown where there is no address. */
  subText?: string
}

const POSTER_WIDTH = 300

/** Pixels for each unit of the poster: sharp on any phone, and still a small file. */
const SCALE = 4

/** Draws a poster and returns the file. Lengths are in units, of which the poster is 300 wide. */
export async function drawPoster(detail: PosterDetail, link: string, isShort: boolean): Promise<string> {
  const { coverPath = '', name = '', tags, shareTime, address, subText } = detail
  const [cover, code] = await Promise.all([
    loadPicture(coverPath),
    drawQrCode(link, { size: 80 * SCALE }).then(loadPicture),
  ])

  const height = isShort ? 370 : 420
  const canvas = document.createElement('canvas')
  canvas.width = POSTER_WIDTH * SCALE
  canvas.height = height * SCALE
  const context = canvas.getContext('2d')!
  context.scale(SCALE, SCALE)

  const { fontFamily } = getComputedStyle(document.body)
  function write(text: string, y: number, size: number, { color = '#333333', lineHeight = 16, lines = 1 } = {}) {
    context.font = `${size}px ${fontFamily}`
    context.fillStyle = color
    fillLines(context, text, { x: 16, y, width: 268, lineHeight, lines })
  }

  context.fillStyle = '#fff'
  context.fillRect(0, 0, POSTER_WIDTH, height)
  drawCover(context, cover, { x: 0, y: 0, width: POSTER_WIDTH, height: 200 })

  write(name, 230, 17, { lineHeight: 20, lines: isShort ? 1 : 2 })
  // The short poster has room for one line more, the other for two.
  const place = isShort ? '' : address ? `地址：${address}` : subText
  if (tags?.length) write(tags.join(' | '), isShort ? 257 : 277, 14)
  else if (shareTime) write(shareTime, isShort ? 257 : 277, 14, { lines: isShort || place ? 1 : 2 })
  if (place) write(place, 297, 14, { color: '#666666' })

  const foot = isShort ? 267 : 317
  context.fillStyle = 'rgba(153,153,153,0.12)'
  context.fillRect(16, foot, 172, 1)
  context.drawImage(code, 204, foot + 10, 80, 80)
  write(settings.NAME, foot + 30, 15, { color: '#51CADF' })
  write('扫码或长按识别查看更多内容', foot + 60, 12, { color: '#666666' })

  return exportPatiently(canvas)
}

/** A phone short of memory may need a moment. */
async function exportPatiently(canvas: HTMLCanvasElement, tries = 6): Promise<string> {
  try {
    return await exportPicture(canvas, { quality: 0.8 })
  } catch (error) {
    if (tries <= 1) throw error
    await new Promise((resolve) => setTimeout(resolve, 400))
    return exportPatiently(canvas, tries - 1)
  }
}
