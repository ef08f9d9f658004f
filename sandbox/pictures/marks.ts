/*
 * Makes small standalone pictures: icons, the image for an empty page, stamps and buttons. Unlike
 * the landscapes, which paint onto a `Drawing` they are given, these functions create one and
 * return it, except for `text`, which adds lettering to an existing one. The icons' outlines come
 * from `signs` and are laid out on a grid of 24 by 24, which the scales here assume.
 */
import { Drawing, mix } from './draw'
import { signs, type Sign } from './signs'

export const tones = {
  ink: '#3b4154',
  grey: '#9aa0b0',
  pale: '#c4c6cf',
  white: '#ffffff',
  blue: '#1280e4',
  green: '#22b938',
  red: '#f04f43',
  orange: '#ff8a1f',
  gold: '#ffb01f',
  violet: '#7a6bea',
  teal: '#12a89d',
  pink: '#f2608f',
}
export type Tone = keyof typeof tones
export type Look = 'line' | 'solid' | 'disc' | 'block' | 'soft' | 'ring'

const pen = { 'stroke-width': 1.8, 'stroke-linecap': 'round', 'stroke-linejoin': 'round' }

/** An icon in one colour: as a line, filled, or on a background. */
export function mark(sign: Sign, tone: Tone, look: Look = 'line', size = 72): Drawing {
  const d = new Drawing(size, size)
  const colour = tones[tone]
  const scale = size / 24
  // Draws the sign shrunk to `share` around its centre. Transforms apply from right to left:
  // shrink, move by the margin, enlarge to the final size. For 0.58 the margin is (24 - 13.92) / 2
  // = 5.04 units on each side.
  const put = (stroke: string, share: number, fill = 'none') => {
    const edge = (24 - 24 * share) / 2
    d.shape('path', {
      d: signs[sign],
      fill,
      stroke,
      ...pen,
      transform: `scale(${scale}) translate(${edge} ${edge}) scale(${share})`,
    })
  }
  if (look === 'line') put(colour, 1)
  if (look === 'solid') put(colour, 1, colour)
  if (look === 'ring') {
    // The stroke straddles the radius, so the ring reaches to 0.475 of the size and isn't cut off
    // at the edge.
    d.circle(size / 2, size / 2, size * 0.45, 'none', { stroke: colour, 'stroke-width': size * 0.05 })
    put(colour, 0.58)
  }
  if (look === 'soft') {
    d.circle(size / 2, size / 2, size / 2, mix(colour, '#ffffff', 0.86))
    put(colour, 0.58)
  }
  if (look === 'disc') {
    d.circle(size / 2, size / 2, size / 2, d.fade([mix(colour, '#ffffff', 0.28), colour], 'across'))
    put('#ffffff', 0.58)
  }
  if (look === 'block') {
    d.rect(0, 0, size, size, d.fade([mix(colour, '#ffffff', 0.32), colour], 'across'))
    put('#ffffff', 0.56)
  }
  return d
}

/** Letters in the phone's own font. */
export function text(
  d: Drawing,
  content: string,
  x: number,
  y: number,
  size: number,
  fill: string,
  more: Record<string, string | number> = {},
) {
  // `x` is the middle of the text and `y` its baseline. `more` is spread last and can therefore
  // replace any of the defaults, even the anchor. The ampersand has to be escaped before the angle
  // bracket; the other way round, the `&lt;` just produced would become `&amp;lt;`.
  d.shape(
    'text',
    {
      x,
      y,
      fill,
      'font-size': size,
      'font-family': 'PingFang SC,Noto Sans SC,Noto Sans CJK SC,Microsoft YaHei,sans-serif',
      'font-weight': 600,
      'text-anchor': 'middle',
      ...more,
    },
    // Visitors may have written it, such as the title of an invoice.
    content.replaceAll('&', '&amp;').replaceAll('<', '&lt;'),
  )
}

/** The picture of an empty page: an icon of the missing thing, among clouds and hills. */
export function nothing(sign: Sign, tone: Tone = 'blue'): Drawing {
  const d = new Drawing(600, 360)
  const colour = tones[tone]
  // A larger share is fainter. The whole picture lives on these tints of one tone, so a new tone
  // needs no further colours.
  const pale = (share: number) => mix(colour, '#f3f6fa', share)
  d.ellipse(300, 318, 236, 20, pale(0.88))
  d.path('M84 318Q150 196 214 250 262 158 336 232 396 176 446 258 486 240 520 318Z', d.fade([pale(0.82), pale(0.94)]))
  d.path(
    'M96 132a18 18 0 0 1 4-36q10-26 38-20 20-20 42 2 28-2 28 26 18 4 14 28ZM430 96a13 13 0 0 1 3-26q8-18 28-14 15-14 30 2 20 0 20 18 13 4 10 20Z',
    pale(0.9),
  )
  // The card is 192 wide, and 204 + 96 puts its middle at 300, half of the picture. The sign at a
  // scale of 4.5 measures 108, which leaves the 42 on both sides used below.
  d.group({ transform: 'translate(204 92)' }, () => {
    d.rect(6, 12, 192, 204, pale(0.72), { rx: 26, opacity: 0.5 })
    d.rect(0, 0, 192, 204, d.fade(['#ffffff', pale(0.93)]), { rx: 26 })
    d.rect(0, 0, 192, 204, 'none', { rx: 26, stroke: pale(0.7), 'stroke-width': 3 })
    d.rect(62, -13, 68, 26, pale(0.62), { rx: 13 })
    d.shape('path', {
      d: signs[sign],
      fill: pale(0.9),
      stroke: pale(0.42),
      ...pen,
      transform: 'translate(42 30) scale(4.5)',
    })
    d.stroke('M58 166H134', pale(0.74), 9).stroke('M78 184H114', pale(0.82), 7)
  })
  d.stroke('M140 192v18M131 201h18M470 176v14M463 183h14', pale(0.6), 4)
  d.circle(452, 226, 6, pale(0.68)).circle(166, 252, 5, pale(0.66))
  d.path('M436 318q-4-44 14-64 14 24 6 64M462 318q0-28 18-42 8 22-4 42', pale(0.58))
  return d
}

/** A rubber stamp. */
export function stamp(content: string, colour: string): Drawing {
  const d = new Drawing(160, 160)
  // The band follows the rings, to interrupt them behind the letters.
  d.group({ transform: 'rotate(-18 80 80)', opacity: 0.85 }, () => {
    d.circle(80, 80, 72, 'none', { stroke: colour, 'stroke-width': 5 })
    d.circle(80, 80, 62, 'none', { stroke: colour, 'stroke-width': 2 })
    // White stamps are shown on dark backgrounds, so their label is dark, too.
    d.rect(4, 56, 152, 48, colour === '#ffffff' ? '#4a4e5c' : '#ffffff', { opacity: 0.85 })
    d.stroke('M6 56H154M6 104H154', colour, 4)
    // More than three characters get smaller type, to fit into the band.
    text(d, content, 80, 93, content.length > 3 ? 32 : 38, colour)
  })
  return d
}

/** A button that is a picture. */
export function button(content: string, from: string, to: string, width = 400, height = 96, ink = '#ffffff'): Drawing {
  const d = new Drawing(width, height)
  // Half the height of the pill, which gives it fully round ends: 43 for a height of 96.
  const r = (height - 10) / 2
  // The same pill as the one above it, only 8 lower and darker; the strip that stays visible looks
  // like the button's thickness.
  d.rect(2, 8, width - 4, height - 10, mix(to, '#5a1f10', 0.35), { rx: r })
  d.rect(2, 0, width - 4, height - 10, d.fade([from, to]), { rx: r })
  // The gloss leaves out the round ends, so the button has to be wider than `2 * r`.
  d.rect(r, 6, width - r * 2, height * 0.14, '#ffffff', { rx: height * 0.07, opacity: 0.3 })
  if (content) text(d, content, width / 2, height * 0.585, height * 0.39, ink)
  return d
}
