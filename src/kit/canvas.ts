import { keepFile } from './files'
import { downloadFile } from './transfer'

/** Functions for drawing posters. Lengths are in canvas pixels. */

export interface Box {
  x: number
  y: number
  width: number
  height: number
}

/** Draws a text as a QR code. Returns the picture's URL. */
export async function drawQrCode(text: string, { size = 400, margin = 2 } = {}): Promise<string> {
  const { toDataURL } = await import('qrcode')
  return toDataURL(text, { width: size, margin, errorCorrectionLevel: 'M' })
}

/**
 * Draws a text as a CODE128 bar code, a picture that stretches to any box. Returns its URL, or `undefined` if the text
 * can't be encoded.
 */
export async function drawBarCode(text: string): Promise<string | undefined> {
  const { default: encode } = await import('jsbarcode')
  const drawn: { encodings?: { data: string }[] } = {}
  let holds = true
  encode(drawn, text, { format: 'CODE128', valid: (valid) => (holds = valid) })
  if (!holds) return undefined
  const bars = drawn.encodings!.map(({ data }) => data).join('')
  // Scanners need a margin of ten bars' width on both sides. The minimum width keeps short codes from being stretched.
  const width = Math.max(bars.length + 20, 120)
  const start = (width - bars.length) / 2
  const path = [...bars.matchAll(/1+/g)].map(
    ({ 0: bar, index }) => `M${start + index} 0h${bar.length}v1h-${bar.length}z`,
  )
  const box = `viewBox="0 0 ${width} 1" preserveAspectRatio="none"`
  return `data:image/svg+xml,${encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg" ${box}><path d="${path.join('')}"/></svg>`)}`
}

/** Loads a picture from any host, in a way that leaves the canvas exportable. */
export async function loadPicture(address: string): Promise<HTMLImageElement> {
  const image = new Image()
  image.src = await downloadFile(address)
  await image.decode()
  return image
}

/**
 * Starts a path around the box, to fill, stroke or clip with. `radius` is one for all corners, or a pair: one for the
 * upper and one for the lower corners.
 */
export function roundedPath(context: CanvasRenderingContext2D, box: Box, radius: number | [number, number]): void {
  const { x, y, width, height } = box
  const [upper, lower] = typeof radius === 'number' ? [radius, radius] : radius
  context.beginPath()
  context.moveTo(x + upper, y)
  context.arcTo(x + width, y, x + width, y + height, upper)
  context.arcTo(x + width, y + height, x, y + height, lower)
  context.arcTo(x, y + height, x, y, lower)
  context.arcTo(x, y, x + width, y, upper)
  context.closePath()
}

/** Draws a picture so that it fills the box, and crops what doesn't fit. `radius` rounds its corners. */
export function drawCover(
  context: CanvasRenderingContext2D,
  picture: HTMLImageElement,
  box: Box,
  radius: number | [number, number] = 0,
): void {
  const scale = Math.max(box.width / picture.naturalWidth, box.height / picture.naturalHeight)
  const width = picture.naturalWidth * scale
  const height = picture.naturalHeight * scale
  context.save()
  roundedPath(context, box, radius)
  context.clip()
  context.drawImage(picture, box.x + (box.width - width) / 2, box.y + (box.height - height) / 2, width, height)
  context.restore()
}

/** Writes text in lines of the given width. If it is too long, it ends in "...". Set the font and colour before. */
export function fillLines(
  context: CanvasRenderingContext2D,
  text: string,
  at: { x: number; y: number; width: number; lineHeight: number; lines?: number },
): void {
  const { x, y, width, lineHeight, lines: limit = 1 } = at
  const lines = ['']
  for (const character of text) {
    const line = lines[lines.length - 1]!
    if (context.measureText(line).width < width) lines[lines.length - 1] = line + character
    else lines.push(character)
  }
  const kept = lines.slice(0, limit)
  if (lines.length > limit) kept[limit - 1] += '...'
  kept.forEach((line, index) => context.fillText(line, x, y + index * lineHeight, width))
}

/** Saves a canvas or a loaded picture as a JPEG file on the phone, in its own size or another. Returns the path. */
export async function exportPicture(
  source: HTMLCanvasElement | HTMLImageElement,
  { width = source.width, height = source.height, quality = 0.9 } = {},
): Promise<string> {
  const canvas = document.createElement('canvas')
  canvas.width = width
  canvas.height = height
  const context = canvas.getContext('2d')!
  // Transparent areas would be black in a JPEG.
  context.fillStyle = '#fff'
  context.fillRect(0, 0, width, height)
  context.drawImage(source, 0, 0, width, height)
  const file = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', quality))
  // A phone that is short of memory returns an empty file instead of an error.
  if (!file?.size) throw new Error('The picture could not be exported')
  return keepFile(file)
}
