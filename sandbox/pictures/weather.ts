/*
 * Builds a weather icon in layers, back to front: sun or moon, clouds, then rain, snow or mist.
 * Flags derived from the code choose the layers, and later shapes cover earlier ones, so the
 * drawing calls must keep their order.
 */
import { Drawing } from './draw'

/**
 * Only the offsets grow with scale, not the starting point at the lower left. The minus signs also
 * separate numbers in the path, so scale must be positive.
 */
const cloud = (x: number, y: number, scale: number) =>
  `M${x} ${y}a${15 * scale} ${15 * scale} 0 0 1 ${3 * scale}-${30 * scale}q${7 * scale}-${22 * scale} ${30 * scale}-${19 * scale}q${20 * scale} ${1 * scale} ${24 * scale} ${21 * scale}q${21 * scale} ${2 * scale} ${19 * scale} ${17 * scale}q-${3 * scale} ${11 * scale}-${15 * scale} ${11 * scale}Z`

/**
 * The icon for a weather code: 1xx sky (from 150 at night), 3xx rain, 4xx snow, 5xx mist and dust. It is in colour for
 * light backgrounds, or white.
 */
export function weather(code: number, white: boolean): Drawing {
  const d = new Drawing(120, 120)
  const group = Math.floor(code / 100)
  const night = group === 1 && code >= 150
  const clear = code === 100 || code === 150
  // The remainder admits 101 to 103 and 151 to 153, while 104 leaves 4 and gets no sun.
  const sunny = clear || (group === 1 && code % 50 < 4) || code === 300 || code === 301 || code === 406 || code === 407
  const heavy = [303, 304, 308, 310, 311, 312, 316, 317, 318, 402, 403, 409, 410].includes(code)
  const fill = (colour: string) => (white ? '#ffffff' : colour)

  if (sunny) {
    const [x, y, r] = clear ? [60, 60, 27] : [44, 46, 21]
    if (night)
      d.path(
        `M${x + r * 0.5} ${y - r * 1.1}a${r * 1.2} ${r * 1.2} 0 1 0 ${r * 0.8} ${r * 1.4}a${r} ${r} 0 0 1-${r * 0.8}-${r * 1.4}Z`,
        fill('#f7c64a'),
      )
    else {
      d.circle(x, y, r, fill('#ffb62e'))
      let rays = ''
      for (let i = 0; i < 8; i++) {
        const [cos, sin] = [Math.cos((i * Math.PI) / 4), Math.sin((i * Math.PI) / 4)]
        // With the clear sun, ray 0 runs from 60 + 27 × 1.35 to 60 + 27 × 1.65, rounded to 96 and
        // 105.
        const at = (away: number) => `${Math.round(x + cos * r * away)} ${Math.round(y + sin * r * away)}`
        rays += `M${at(1.35)}L${at(1.65)}`
      }
      d.stroke(rays, fill('#ffb62e'), 6)
    }
  }
  if (clear) return d

  const dull = code === 104 || heavy || group === 5
  if (dull && group !== 5) d.path(cloud(46, 66, 0.85), fill('#b9c6d6'), { opacity: white ? 0.6 : 1 })
  // In white, the faint outline keeps the cloud distinct from the sun or moon behind it.
  d.path(
    cloud(26, group === 1 ? 92 : 78, 1),
    fill(dull ? '#93a6bd' : '#a9cdf0'),
    white && sunny ? { stroke: '#00000022', 'stroke-width': 1 } : {},
  )
  const drops = heavy ? [34, 52, 70, 88] : [42, 62, 82]
  if (group === 3) {
    d.stroke(drops.map((x) => `M${x} 88l-6 16`).join(''), fill('#2f93e6'), 6)
    if ([302, 303, 304].includes(code)) d.path('M64 80 50 102H60L54 118 74 94H63L70 80Z', fill('#ffb62e'))
  }
  // These lines have no length, so only their caps can show as flakes.
  if (group === 4) d.stroke(drops.map((x, i) => `M${x} ${92 + (i % 2) * 12}h0`).join(''), fill('#6fb3ea'), 11)
  if (group === 5) d.stroke('M24 92H96M36 106H84', fill('#b2bdca'), 7)
  return d
}
