/*
 * Paints the landscape that other pictures stand in: sky, mist, mountains, trees and water. A
 * range takes several steps: `peaks` scatters summits, `outline` turns them into a list of points,
 * and `range` fills the area beneath, with shade, snow and firs as asked. The x returned by `sky`
 * goes into `range` as `sun`, so the sky is drawn first. Points run from left to right, and since
 * y grows downwards, a summit is a point with a small y.
 */
import { curve, line, mix, type Drawing, type Point, type Random } from './draw'
import type { Light } from './light'

/** Draws the sky with the sun or the moon, stars and clouds. Returns the x of the light source. */
export function sky(d: Drawing, light: Light, random: Random, horizon: number): number {
  const { width, height } = d
  d.rect(0, 0, width, height, d.fade([...light.sky, light.mist]))
  // The four choices keep the light source away from the middle, so that slopes have a clear lit
  // and shaded side.
  const x = width * random.pick([0.22, 0.3, 0.68, 0.78])
  const y = horizon * (light.night ? 0.3 : random.between(0.32, 0.6))
  const size = Math.min(width, height)
  d.circle(
    x,
    y,
    size * 0.42,
    d.glow([
      [light.orb, light.night ? 0.34 : 0.6],
      [light.orb, 0.16],
      [light.orb, 0],
    ]),
  )
  if (light.night) {
    let stars = ''
    // Segments without length show up as dots only if the line's caps are round or square.
    for (let i = 0; i < 40; i++) stars += `M${random.whole(0, width)} ${random.whole(0, horizon * 0.8)}h0`
    d.stroke(stars, '#fff', 2.2, { opacity: 0.7 })
  }
  d.circle(x, y, size * (light.night ? 0.05 : 0.06), light.orb)
  // Each part of the sky has one cloud, so that they don't pile up.
  const clouds = random.whole(2, 4)
  // Even clouds hang low and odd ones high, which keeps neighbours apart even if their x values
  // come close.
  for (let i = 0; i < clouds; i++) {
    const at = (i + random.between(0.1, 0.9)) / clouds
    cloud(
      d,
      width * at,
      horizon * (i % 2 ? random.between(0.14, 0.34) : random.between(0.44, 0.66)),
      size * random.between(0.0013, 0.0025),
      light,
      random,
    )
  }
  return x
}

/** Draws a cloud: a few soft streaks, the longest at the bottom. */
export function cloud(d: Drawing, x: number, y: number, scale: number, light: Light, random: Random) {
  const colour = light.night ? light.far : mix('#ffffff', light.mist, 0.4)
  const long = random.between(90, 190) * scale
  const rows = random.whole(2, 3)
  let streaks = ''
  for (let row = 0; row < rows; row++) {
    // Row 0 is the lowest and longest. Rows lie 13 apart but are 15 thick, so they merge into one
    // body.
    const share = [1, 0.56, 0.26][row] as number
    const left = x - (long * share) / 2 + random.between(-0.16, 0.16) * long
    streaks += `M${Math.round(left)} ${Math.round(y - row * 13 * scale)}h${Math.round(long * share)}`
  }
  // One path for all streaks, because separate translucent strokes would show a denser band where
  // they overlap.
  d.stroke(streaks, colour, 15 * scale, { opacity: light.night ? 0.45 : 0.62 })
}

/** Draws a band of mist, thickest in its middle. */
export function mist(d: Drawing, y: number, thickness: number, light: Light, strength = 0.75, x = d.width / 2) {
  // The radius of 0.75 of the width carries a centred band past both edges of the picture.
  // `thickness` is a radius too, so the band is twice as high.
  d.ellipse(
    x,
    y,
    d.width * 0.75,
    thickness,
    d.glow([
      [light.mist, strength],
      [light.mist, strength * 0.55],
      [light.mist, 0],
    ]),
  )
}

/**
 * `x`, `height` and `width` are in pixels. `width` is the reach to one side: `outline` lets the
 * peak drop to nothing at that distance.
 */
export interface Peak {
  x: number
  height: number
  width: number
}

/** Spreads peaks over the width. The highest is near `crown`, a share of the width. */
export function peaks(
  d: Drawing,
  random: Random,
  count: number,
  height: number,
  crown = random.between(0.25, 0.75),
): Peak[] {
  return Array.from({ length: count }, (_, i) => {
    // One peak per slot of equal width, so they come sorted by x and cannot all gather in one
    // place.
    const x = (i + random.between(0.2, 0.8)) / count
    // Falls from 1 at the crown to 0.35 at a distance of half the picture. Even at 0 a peak keeps
    // 0.42 of `height`.
    const share = 1 - Math.min(1, Math.abs(x - crown) * 1.3)
    return {
      x: x * d.width,
      height: height * (0.42 + 0.58 * share * random.between(0.8, 1.05)),
      width: (d.width / count) * random.between(0.95, 1.6),
    }
  })
}

/** The outline of a range from left to right. A `bend` over 1 makes pointed peaks, one under 1 round ones. */
export function outline(
  d: Drawing,
  random: Random,
  base: number,
  tops: Peak[],
  bend: number,
  rough: number,
  step = 11,
) {
  const noise = waves(random, d.width)
  const points: Point[] = []
  // Starts before the left edge and ends beyond the right one, so that the ends of the ridge are
  // never visible.
  for (let x = -step; x <= d.width + step; x += step) {
    let height = 0
    for (const top of tops) {
      const away = Math.abs(x - top.x) / top.width
      // Overlapping peaks take the higher value instead of adding up. Halfway down a peak of 100,
      // a bend of 1.4 leaves 38 and one of 0.5 leaves 71.
      if (away < 1) height = Math.max(height, top.height * (1 - away) ** bend)
    }
    // Roughness grows with the height: a factor of 0.4 in the valleys, 1.4 at a height of 160.
    points.push([x, base - height - rough * noise(x) * (0.4 + height / 160)])
  }
  return points
}

/** A gently uneven line, from -1 to 1. */
export function waves(random: Random, width: number): (x: number) => number {
  // Four sine waves, the shorter ones weaker. Their lengths scale with the width, so a large
  // picture shows about as many bumps as a small one. Randomness is used only here; the returned
  // function gives the same value for the same x.
  const parts = [130, 61, 27, 13].map((length, i) => ({
    length: length * (width / 750) * random.between(0.8, 1.2),
    phase: random.between(0, 9),
    strength: 0.5 / (i * 0.6 + 1),
  }))
  return (x) => parts.reduce((sum, part) => sum + part.strength * Math.sin((x / part.length) * 2 + part.phase), 0)
}

export interface RangeLook {
  /** 0 at the horizon, 1 right in front. */
  near: number
  /** The height of the trees along the ridge; no trees if missing. */
  trees?: number
  /** The x of the light source. The other side of each peak lies in shade. */
  sun?: number
  /** How much the foot of the range fades into mist, from 0 to 1. */
  veil?: number
  /**
   * Replaces the mixture that `near` would give.
   */
  colour?: string
}

/** Draws a mountain range, its foot in the mist. */
export function range(d: Drawing, light: Light, random: Random, ridge: Point[], look: RangeLook) {
  const { near, trees = 0, sun, veil = 0.75 } = look
  const colour = look.colour ?? mix(light.far, light.near, near)
  const top = Math.min(...ridge.map(([, y]) => y))
  const path = `${trees ? wood(ridge, random, trees) : line(ridge)}V${d.height}H0Z`
  d.path(path, d.fade([colour, mix(colour, light.mist, veil * 0.45), mix(colour, light.mist, veil)]))
  // Without a sun there is neither shade nor snow: the caps are drawn at the end of this function.
  if (sun === undefined) return

  // Each peak turns one side away from the light.
  const dark = mix(colour, light.near, 0.5)
  let shades = ''
  for (let i = 2; i < ridge.length - 2; i++) {
    const [x, y] = ridge[i] as Point
    // Lower in the picture means a larger y. A summit has to stand above two neighbours on each
    // side, which filters out small bumps.
    const lower = (by: number) => (ridge[i + by]?.[1] ?? y) > y
    if (!lower(1) || !lower(-1) || !lower(2) || !lower(-2)) continue
    const way = x > sun ? 1 : -1
    const side: Point[] = [[x, y]]
    let at = i
    // Follows the slope away from the sun for at most 16 points. Rises of less than 1.5 are
    // tolerated, as the uneven outline would otherwise stop the walk early.
    while (ridge[at + way] && (ridge[at + way] as Point)[1] > (ridge[at] as Point)[1] - 1.5 && side.length < 16) {
      at += way
      side.push(ridge[at] as Point)
    }
    const [endX, endY] = side.at(-1) as Point
    // Drops under 14 are too shallow for a visible shade.
    if (endY - y < 14) continue
    const depth = endY - y
    // The way back runs through the body of the mountain. For a summit at y 100 and an end at 160,
    // the corners lie at y 190, 157, 137 and about 122, the last one slightly on the sunny side.
    side.push([endX - way * depth * 0.16, endY + depth * 0.5])
    side.push([x + way * depth * 0.2, y + depth * 0.95], [x + way * depth * 0.3, y + depth * 0.62])
    side.push([x - way * depth * 0.06, y + depth * 0.36])
    shades += `${line(side)}Z`
  }
  if (shades)
    d.path(
      shades,
      d.fade([
        [dark, 0.55],
        [dark, 0],
      ]),
      { opacity: light.snow ? 0.7 : 1 },
    )
  if (light.snow) snowCaps(d, ridge, top)
}

function snowCaps(d: Drawing, ridge: Point[], top: number) {
  // Snow lies on the upper 34% between the highest summit and the picture's lower edge.
  const limit = top + (d.height - top) * 0.34
  let caps = ''
  let run: Point[] = []
  // The extra point at the bottom lies below the limit and thus closes a run that lasts until the
  // end of the ridge.
  for (const [x, y] of [...ridge, [d.width + 99, d.height] as Point]) {
    if (y < limit) {
      run.push([x, y])
      continue
    }
    if (run.length > 2) {
      // The jagged lower edge alternates between 45% and 95% of the way to the limit: with the
      // limit at 200 and a ridge at 100, it lies at 148 and 198. Reversed, it leads back to the
      // start of the run.
      const edge = run.map(([px, py], i): Point => [px, py + (limit - py) * (i % 2 ? 0.95 : 0.45) + 3]).reverse()
      caps += `${line([...run, ...edge])}Z`
    }
    run = []
  }
  d.path(caps, '#ffffff', { opacity: 0.85 })
}

/** A ridge line with firs on it. */
function wood(ridge: Point[], random: Random, size: number): string {
  const [first] = ridge
  let path = `M${Math.round((first as Point)[0])} ${Math.round((first as Point)[1])}`
  for (let i = 1; i < ridge.length; i++) {
    const [fromX, fromY] = ridge[i - 1] as Point
    const [toX, toY] = ridge[i] as Point
    // At least one fir per section. A section of 11 with a size of 8 gets 2, as 11 / 4.96 rounds
    // to 2. `size` must not be 0, and `range` calls this only with a height for the trees.
    const trees = Math.max(1, Math.round((toX - fromX) / (size * 0.62)))
    for (let tree = 0; tree < trees; tree++) {
      const at = (tree + 0.5) / trees
      const top = size * random.between(0.45, 1.15)
      // Up to the tip, then down to the ridge where the next tree starts. The path stays open;
      // `range` adds the sides and the foot.
      path += `L${Math.round(fromX + (toX - fromX) * at)} ${Math.round(fromY + (toY - fromY) * at - top)}`
      path += `L${Math.round(fromX + ((toX - fromX) * (tree + 1)) / trees)} ${Math.round(fromY + ((toY - fromY) * (tree + 1)) / trees)}`
    }
  }
  return path
}

/** An old pine that leans out over the valley, its boughs in flat pads. */
export function pine(d: Drawing, x: number, y: number, scale: number, light: Light, random: Random, way = 1) {
  const bark = mix(light.near, '#3a2a22', light.night ? 0.2 : 0.5)
  const green = light.snow ? '#e8eff6' : mix(light.near, light.leaf, 0.35)
  // The origin is the foot of the trunk. A `way` of -1 turns the horizontal scale negative, and
  // the tree leans to the other side.
  d.group(
    {
      transform: `translate(${Math.round(x)} ${Math.round(y)}) scale(${Math.round(scale * way * 100) / 100} ${Math.round(scale * 100) / 100})`,
    },
    () => {
      d.path('M-9 8Q-4-50 10-84 18-112 12-140L20-141Q28-112 20-82 8-48 9 8Z', bark)
      d.stroke('M10-82Q40-92 74-88M14-104Q-10-116-30-114M18-126Q36-138 58-136', bark, 5)
      // The upper curves advance by 0.5, 0.7 and 0.8 of `w`, and the last one takes those 2 `w`
      // back, which closes the pad.
      const pad = (px: number, py: number, w: number) => {
        const h = w * 0.3
        return `M${px - w} ${py}q${w * 0.12} ${-h * 1.1} ${w * 0.5} ${-h * 0.9}q${w * 0.3} ${-h * 0.95} ${w * 0.7} ${-h * 0.2}q${w * 0.6} ${-h * 0.2} ${w * 0.8} ${h * 1.1}q${-w} ${h * 0.5} ${-w * 2} 0Z`
      }
      const pads: [number, number, number][] = [
        [80, -90, 44],
        [-34, -116, 34],
        [64, -138, 32],
        [16, -152, 40],
        [38, -108, 26],
      ]
      const jitter = () => random.between(-4, 4)
      const path = pads
        .map(([px, py, w]) => pad(Math.round(px + jitter()), Math.round(py + jitter()), w))
        .join('')
        .replace(/(\.\d)\d+/g, '$1')
      d.path(path, green)
      // The same pads again, a little smaller and higher, as light from above.
      d.path(path, mix(green, light.orb, 0.35), { transform: 'translate(1 -3) scale(.93 .97)', opacity: 0.4 })
    },
  )
}

/** A round tree: trunk and crown, the crown lit from above. */
export function tree(d: Drawing, x: number, y: number, size: number, colour: string, light: Light) {
  d.ellipse(Math.round(x), Math.round(y), size * 0.3, size * 0.05, light.near, { opacity: 0.25 })
  // The trunk reaches 0.5 of the size up and the crown begins at 0.42, so the crown, drawn later,
  // hides the trunk's upper end.
  d.rect(x - size * 0.05, y - size * 0.5, size * 0.1, size * 0.5, mix(light.near, '#3a2a22', 0.5))
  const crown = `M${Math.round(x - size * 0.42)} ${Math.round(y - size * 0.42)}q${Math.round(-size * 0.12)} ${Math.round(-size * 0.3)} ${Math.round(size * 0.17)} ${Math.round(-size * 0.36)}q${Math.round(size * 0.24)} ${Math.round(-size * 0.38)} ${Math.round(size * 0.48)} ${Math.round(-size * 0.03)}q${Math.round(size * 0.32)} ${Math.round(size * 0.06)} ${Math.round(size * 0.19)} ${Math.round(size * 0.39)}q${Math.round(-size * 0.4)} ${Math.round(size * 0.2)} ${Math.round(-size * 0.84)} 0Z`
  d.path(crown, d.fade([mix(colour, light.orb, 0.3), colour, mix(colour, light.near, 0.4)]))
}

/**
 * Each bird is two small arcs, 10 to 18 wide in all, scattered up to 60 sideways and 22 up or down
 * around the given point.
 */
export function birds(d: Drawing, x: number, y: number, count: number, colour: string, random: Random) {
  let path = ''
  for (let i = 0; i < count; i++) {
    const size = random.between(5, 9)
    const at = [x + random.between(-60, 60), y + random.between(-22, 22)].map(Math.round)
    path += `M${at[0]} ${at[1]}q${Math.round(size * 0.6)} ${-Math.round(size * 0.7)} ${Math.round(size)} 0q${Math.round(size * 0.6)} ${-Math.round(size * 0.7)} ${Math.round(size)} 0`
  }
  d.stroke(path, colour, 1.8, { opacity: 0.75 })
}

/** Draws the land by `mirrored`, and below `shore` still water in which the land is reflected. */
export function water(d: Drawing, shore: number, light: Light, random: Random, mirrored: () => void) {
  // The reflection refers to this id, so a picture can hold only one such group.
  d.group({ id: 'land' }, mirrored)
  d.rect(
    0,
    shore,
    d.width,
    d.height - shore,
    d.fade([mix(light.water, light.mist, 0.45), light.water, mix(light.water, light.near, 0.3)]),
  )
  d.within(`M0 ${shore}H${d.width}V${d.height}H0Z`, () => {
    // Maps y to `1.8 * shore - 0.8 * y`: the shore stays in place, and a point 100 above it
    // appears 80 below. The clip is needed because land painted below the shore would be reflected
    // above it.
    d.shape('use', { href: '#land', transform: `matrix(1 0 0 -.8 0 ${Math.round(shore * 1.8)})`, opacity: 0.42 })
    let ripples = ''
    for (let i = 0; i < 16; i++) {
      // The exponent crowds the ripples towards the shore: 0.5 becomes 0.35. With the longer
      // ripples further down, this gives the surface its depth.
      const y = shore + 8 + (d.height - shore) * random() ** 1.5
      const long = random.between(30, 110) * (0.5 + (y - shore) / (d.height - shore))
      ripples += `M${random.whole(-30, d.width)} ${Math.round(y)}h${Math.round(long)}`
    }
    d.stroke(ripples, light.orb, 2, { opacity: light.night ? 0.25 : 0.5 })
  })
}

/** The line of a hill in the foreground, to put things on. */
export function knoll(d: Drawing, random: Random, left: number, right: number): Point[] {
  // `left` and `right` are the heights (y) of the line at the two edges, not positions across the
  // picture.
  const noise = waves(random, d.width)
  return Array.from({ length: 12 }, (_, i): Point => {
    const share = i / 11
    return [share * d.width, left + (right - left) * share ** 1.2 + noise(share * d.width) * 9]
  })
}

/**
 * The outline is closed straight down at its last point and back to x 0, so the points should span
 * the full width, as those from `knoll` do.
 */
export const ground = (d: Drawing, points: Point[], fill: string) => d.path(`${curve(points)}V${d.height}H0Z`, fill)
