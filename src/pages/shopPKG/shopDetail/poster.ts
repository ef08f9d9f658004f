import { beginPoster, POSTER_WIDTH, SCALE } from '@/components/sharing/canvas'
import { formerPrice } from '@/components/shop/products'
import type { Product } from '@/components/shop/products'
import { drawCover, drawQrCode, fillLines, loadPicture } from '@/kit/canvas'
import { price, shownPrice } from '@/utils/filters'
import { $imgBaseUrl } from '@/utils/globalMethods/pictures'

/** The design is 270 wide and 440 high. */
const DESIGN = { width: 270, height: 440 }
export const posterHeight = Math.round((DESIGN.height * POSTER_WIDTH) / DESIGN.width)

/** Draws the poster of a product with a QR code for the link, and returns the file. */
export async function drawGoodsPoster(product: Product, link: string): Promise<string> {
  const { name, coverUrl, productCoverUrl, currentPrice, subMchName } = product
  const before = formerPrice(product)
  const [goods, ground, code] = await Promise.all([
    loadPicture(coverUrl || productCoverUrl || ''),
    loadPicture(`${$imgBaseUrl}/shop/poster-bg-orv.png`),
    drawQrCode(link, { size: 74 * SCALE, margin: 1 }).then(loadPicture),
  ])
  const { context, finish } = beginPoster(posterHeight)
  context.scale(POSTER_WIDTH / DESIGN.width, POSTER_WIDTH / DESIGN.width)
  const { fontFamily } = getComputedStyle(document.body)
  const write = (text: string, size: number, color: string, x: number, y: number) => {
    context.font = `${size}px ${fontFamily}`
    context.fillStyle = color
    fillLines(context, text, { x, y, width: 170, lineHeight: 16, lines: 2 })
    return context.measureText(text).width
  }

  drawCover(context, ground, { x: 0, y: 0, ...DESIGN })
  drawCover(context, goods, { x: 18, y: 18, width: 234, height: 234 }, 3)
  const width = write(`¥${shownPrice(currentPrice)}`, 21, '#ee2735', 18, 284)
  if (before) write(`价格 ¥${price(before)}`, 12, '#bbbbbb', 30 + width, 283)
  write(name, 14, '#353535', 18, 304)
  context.drawImage(code, 18, 349, 74, 74)
  write('长按二维码购买商品', 12, '#000000', 104, 380)
  write(`分享自 ${subMchName ?? ''}`, 10, '#000000', 104, 396)
  return finish()
}
