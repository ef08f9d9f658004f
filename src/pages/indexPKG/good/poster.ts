import { beginPoster, POSTER_WIDTH } from '@/components/sharing/canvas'
import { drawCover, loadPicture, roundedPath } from '@/kit/canvas'
import { getStorage } from '@/kit/storage'
import { breakLines, estimate } from './posterText'

/** The content of the poster of goods. */
export interface ShareConfig {
  mainPicUrl: string
  /** The URL of the code's picture. */
  qrcodeUrl: string
  /** The id of the goods. */
  scene: string
  info1: {
    name: string
    title: string
    /** In yuan. */
    afterPrice: number | string
    /** Including the "¥". Empty if it isn't to be shown. */
    originPrice: string
    hotelName: string
    /** When the goods are sold. */
    time: string
    credit?: number | string | null
    /** There are several prices, of which this is the lowest. */
    hasSKU: boolean
    /** The price is for buying in a group. */
    type?: 'group'
  }
}

/** The design is 375 wide. */
const DESIGN = { width: 375, height: 677 }
const FACTOR = POSTER_WIDTH / DESIGN.width

/** Draws the poster and returns its file. */
export async function drawVendorPoster({ mainPicUrl, qrcodeUrl, info1 }: ShareConfig): Promise<string> {
  const [picture, code] = await Promise.all([mainPicUrl, qrcodeUrl].map(loadPicture))
  const { context, finish } = beginPoster(DESIGN.height * FACTOR)
  context.scale(FACTOR, FACTOR)
  const { fontFamily } = getComputedStyle(document.body)
  const write = (text: string, x: number, y: number, size: number, color: string, weight = '') => {
    context.font = `${weight} ${size}px ${fontFamily}`
    context.fillStyle = color
    context.fillText(text, x, y)
  }
  const LINE = 18
  const writeLines = (text: string, y: number, size: number, color: string, width: number, lines: number) =>
    breakLines(text, size, width, lines).forEach((line, index) =>
      write(line, 24, y + LINE * (index + 1), size, color, lines === 1 ? 'bold' : ''),
    )

  drawCover(context, picture!, { x: 0, y: 0, width: DESIGN.width, height: 460 })
  if (info1.time) drawSaleTime(info1.time)

  const { hotelName, name, title, credit, afterPrice, originPrice, hasSKU } = info1
  write(hotelName, (DESIGN.width - estimate(hotelName, 15)) / 2, 664, 15, '#666')
  writeLines(name, 482, 19, '#333', 327, 1)
  writeLines(title, 509, 14, '#666', 212, 4)
  if (Number(credit) > 0) write(`${credit}${getStorage<string>('creditName') || '积分'}`, 24, 604, 15, '#333')
  context.drawImage(code!, 260, 522, 83, 83)
  write('长按扫码看详情', 250, 633, 15, '#999')

  const price = `¥${afterPrice}`
  write(price, 21, 638, 30, '#E76434', 'bold')
  let next = estimate(price, 30) + 24
  if (hasSKU) {
    write('起', next, 636, 16, '#E76434', 'bold')
    next += estimate('起', 16)
  }
  next += 6
  if (originPrice) {
    write(originPrice, next, 636, 16, '#999')
    context.fillRect(next, 630.5, estimate(originPrice, 16), 1)
    next += estimate(originPrice, 16) + 6
  }
  if (info1.type === 'group') drawGroupTag(next)
  return finish()

  function drawGroupTag(x: number) {
    const tag = '拼团价'
    roundedPath(context, { x, y: 615, width: estimate(tag, 12) + 16, height: 26 }, 13)
    context.strokeStyle = '#E76434'
    context.stroke()
    write(tag, x + 9, 633, 12, '#E76434')
  }

  function drawSaleTime(time: string) {
    const label = '活动时间'
    const [labelWidth, timeWidth] = [estimate(label, 12) + 16, estimate(time, 12) + 16]
    const left = (DESIGN.width - labelWidth - timeWidth) / 2
    const fill = (width: number, color: string) => {
      roundedPath(context, { x: left, y: 450, width, height: 20 }, 2)
      context.fillStyle = color
      context.fill()
    }
    context.save()
    Object.assign(context, { shadowColor: 'rgba(0, 0, 0, 0.3)', shadowBlur: 12 })
    fill(labelWidth + timeWidth, '#fff')
    context.restore()
    fill(labelWidth, '#05428B')
    write(label, left + 8, 464, 12, '#fff')
    write(time, left + labelWidth + 8, 464, 12, '#555555', 'bold')
  }
}
