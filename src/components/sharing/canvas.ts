import { exportPicture, fillLines } from '@/kit/canvas'
import { readAsDataUrl } from '@/kit/files'
import { isWechatBrowser } from '@/kit/system'
import { sleep } from '@/kit/turns'

/** The width of all posters but some of the vendor's. Lengths on posters are in the same units. */
export const POSTER_WIDTH = 300

/** Pixels for each unit: sharp on any phone, and still a small file. */
export const SCALE = 4

interface TextAt {
  x: number
  y: number
  width: number
  size: number
  color?: string
  lineHeight?: number
  lines?: number
}

/** A white poster of this height, ready to be drawn on. `finish` returns the file. */
export function beginPoster(height: number, width = POSTER_WIDTH) {
  const canvas = document.createElement('canvas')
  canvas.width = width * SCALE
  canvas.height = height * SCALE
  const context = canvas.getContext('2d')!
  context.scale(SCALE, SCALE)
  context.fillStyle = '#fff'
  context.fillRect(0, 0, width, height)

  const { fontFamily } = getComputedStyle(document.body)
  function write(text: string, { size, color = '#333333', lineHeight = 16, ...at }: TextAt) {
    context.font = `${size}px ${fontFamily}`
    context.fillStyle = color
    fillLines(context, text, { ...at, lineHeight })
  }

  async function finish(): Promise<string> {
    const file = await exportPatiently(canvas)
    // The menu of the messaging platform's browser can't save a "blob:" picture.
    return isWechatBrowser() ? readAsDataUrl(file) : file
  }

  return { context, write, finish }
}

/** Retries, as a phone that is short of memory may need a moment. */
async function exportPatiently(canvas: HTMLCanvasElement, tries = 6): Promise<string> {
  try {
    return await exportPicture(canvas, { quality: 0.8 })
  } catch (error) {
    if (tries <= 1) throw error
    await sleep(400)
    return exportPatiently(canvas, tries - 1)
  }
}
