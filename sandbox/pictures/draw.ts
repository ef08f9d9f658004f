/** A random number generator that returns the same sequence for the same text. */
export interface Random {
  /** From 0 up to 1. */
  (): number
  between(least: number, most: number): number
  whole(least: number, most: number): number
  pick<T>(list: readonly T[]): T
}

export function seededRandom(text: string): Random {
  let seed = 2166136261
  for (let i = 0; i < text.length; i++) seed = Math.imul(seed ^ text.charCodeAt(i), 16777619)
  const roll = () => {
    seed = (seed + 0x6d2b79f5) | 0
    let t = Math.imul(seed ^ (seed >>> 15), 1 | seed)
    t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t
    return ((t ^ (t >>> 14)) >>> 0) / 4294967296
  }
  roll()
  return Object.assign(roll, {
    between: (least: number, most: number) => least + roll() * (most - least),
    whole: (least: number, most: number) => Math.floor(least + roll() * (most - least + 1)),
    pick: <T>(list: readonly T[]) => list[Math.floor(roll() * list.length)] as T,
  })
}

const channels = (colour: string) => [1, 3, 5].map((at) => parseInt(colour.slice(at, at + 2), 16))

/**
 * Mixes two colours ("#rrggbb") as light mixes, so that the middle doesn't turn muddy. Mixing with white is linear, or
 * the colour would turn too pale.
 */
export function mix(from: string, to: string, share: number): string {
  const [a, b] = [channels(from), channels(to)]
  const power = to === '#ffffff' ? 1 : 2
  const blend = (one: number, other: number) => (one ** power * (1 - share) + other ** power * share) ** (1 / power)
  return `#${a.map((value, i) => hex(blend(value, b[i] as number))).join('')}`
}
const hex = (value: number) =>
  Math.round(Math.min(255, Math.max(0, value)))
    .toString(16)
    .padStart(2, '0')

export type Point = [x: number, y: number]

const short = (value: number) => `${Math.round(value * 10) / 10}`

/** An SVG path through the points. Whole units are precise enough for mountains. */
export const line = (points: Point[], precise = false) =>
  points
    .map(([x, y], i) => `${i ? 'L' : 'M'}${precise ? `${short(x)} ${short(y)}` : `${Math.round(x)} ${Math.round(y)}`}`)
    .join('')

/** An SVG path along the points, with soft bends. */
export function curve(points: Point[]): string {
  const [first, ...rest] = points
  if (!first) return ''
  let path = `M${short(first[0])} ${short(first[1])}`
  rest.forEach(([x, y], i) => {
    const next = rest[i + 1]
    path += next
      ? `Q${short(x)} ${short(y)} ${short((x + next[0]) / 2)} ${short((y + next[1]) / 2)}`
      : `L${short(x)} ${short(y)}`
  })
  return path
}

type Paint = Record<string, string | number | undefined>

const attributes = (paint: Paint) =>
  Object.entries(paint)
    .filter(([, value]) => value !== undefined)
    .map(([name, value]) => ` ${name}="${typeof value === 'number' ? Math.round(value * 100) / 100 : value}"`)
    .join('')

/** An SVG that is put together shape by shape, from the back to the front. */
export class Drawing {
  private defs = ''
  private body = ''
  private count = 0

  constructor(
    readonly width: number,
    readonly height: number,
  ) {}

  shape(tag: string, paint: Paint, inside?: string): this {
    this.body +=
      inside === undefined ? `<${tag}${attributes(paint)}/>` : `<${tag}${attributes(paint)}>${inside}</${tag}>`
    return this
  }
  path(d: string, fill: string, more: Paint = {}) {
    return this.shape('path', { d, fill, ...more })
  }
  stroke(d: string, stroke: string, width: number, more: Paint = {}) {
    return this.shape('path', { d, fill: 'none', stroke, 'stroke-width': width, 'stroke-linecap': 'round', ...more })
  }
  rect(x: number, y: number, width: number, height: number, fill: string, more: Paint = {}) {
    return this.shape('rect', { x, y, width, height, fill, ...more })
  }
  circle(cx: number, cy: number, r: number, fill: string, more: Paint = {}) {
    return this.shape('circle', { cx, cy, r, fill, ...more })
  }
  ellipse(cx: number, cy: number, rx: number, ry: number, fill: string, more: Paint = {}) {
    return this.shape('ellipse', { cx, cy, rx, ry, fill, ...more })
  }

  /** Puts everything that `draw` adds into one group. */
  group(paint: Paint, draw: () => void): this {
    const before = this.body
    this.body = ''
    draw()
    this.body = `${before}<g${attributes(paint)}>${this.body}</g>`
    return this
  }
  /** Clips everything that `draw` adds to the path `d`. */
  within(d: string, draw: () => void): this {
    return this.group({ 'clip-path': this.define('clipPath', {}, `<path d="${d}"/>`) }, draw)
  }

  /** Adds another drawing in a frame of its own. */
  inset(x: number, y: number, width: number, height: number, draw: (inner: Drawing) => void): this {
    const inner = new Drawing(width, height)
    inner.count = this.count
    draw(inner)
    this.count = inner.count
    this.defs += inner.defs
    return this.shape('svg', { x, y, width, height, viewBox: `0 0 ${width} ${height}` }, inner.body)
  }

  /** Defines a gradient from the first colour to the last, downwards or in the direction of `way`. */
  fade(colours: (string | [colour: string, opacity: number])[], way: 'down' | 'right' | 'across' = 'down'): string {
    const to = { down: { x2: 0, y2: 1 }, right: {}, across: { y2: 1 } }[way]
    return this.define('linearGradient', to, stops(colours))
  }
  /** Defines a radial gradient that is strongest in the middle. */
  glow(colours: (string | [colour: string, opacity: number])[]): string {
    return this.define('radialGradient', {}, stops(colours))
  }
  private define(tag: string, paint: Paint, inside: string): string {
    const id = `p${this.count++}`
    this.defs += `<${tag} id="${id}"${attributes(paint)}>${inside}</${tag}>`
    return `url(#${id})`
  }

  /** The finished picture as SVG, to be shown at `scale`. */
  toString(scale = 1): string {
    const { width, height } = this
    // Lets pages stretch this picture like any other.
    const size = `width="${width * scale}" height="${height * scale}" viewBox="0 0 ${width} ${height}" preserveAspectRatio="none"`
    return `<svg xmlns="http://www.w3.org/2000/svg" ${size}><defs>${this.defs}</defs>${this.body}</svg>`
  }
}

const stops = (colours: (string | [string, number])[]) =>
  colours
    .map((entry, i) => {
      const [colour, opacity] = typeof entry === 'string' ? [entry, 1] : entry
      const offset = Math.round((i / (colours.length - 1)) * 100) / 100
      return `<stop offset="${offset}" stop-color="${colour}"${opacity < 1 ? ` stop-opacity="${opacity}"` : ''}/>`
    })
    .join('')
