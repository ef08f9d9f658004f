import { beginPoster } from '@/components/sharing/canvas'
import { loadPicture, roundedPath } from '@/kit/canvas'

export interface FullPoster {
  /** Fills the poster. */
  mainPicUrl: string
  /** A picture of the code. */
  qrcodeUrl: string
  /** How far the code is moved up and to the left from its usual place at the lower right, in half units. */
  bottom?: number
  right?: number
}

const [WIDTH, HEIGHT, CODE, RING] = [375, 677, 75, 2]

/** Draws the poster and returns its file. */
export async function drawFullPoster({ mainPicUrl, qrcodeUrl, bottom = 0, right = 0 }: FullPoster): Promise<string> {
  const [picture, code] = await Promise.all([mainPicUrl, qrcodeUrl].map(loadPicture))
  const { context, finish } = beginPoster(HEIGHT, WIDTH)
  context.drawImage(picture!, 0, 0, WIDTH, HEIGHT)

  const [left, top] = [WIDTH - CODE - 2 - right / 2, HEIGHT - CODE - 8 - bottom / 2]
  const side = CODE + 2 * RING
  roundedPath(context, { x: left - RING, y: top - RING, width: side, height: side }, 2 * RING)
  context.fillStyle = '#fff'
  context.fill()
  context.drawImage(code!, left, top, CODE, CODE)
  return finish()
}
