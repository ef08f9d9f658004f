/*
 * Draws buildings and their trimmings out of flat shapes, with colours taken from the current
 * light. `houseColours` derives one set of colours, and `roof` returns path data without drawing
 * it; the houses, the pagoda and the bridge are put together from these two. `village` repeats
 * `house` in two rows. Heights are measured upwards from a foot line, so a smaller y is higher up,
 * and later shapes cover earlier ones.
 */
import { mix, type Drawing, type Random } from './draw'
import type { Light } from './light'

const int = Math.round

/** A tiled roof whose corners turn up, drawn from its left corner. */
export function roof(x: number, y: number, width: number, height: number, lift = height * 0.35): string {
  // `y` is the line of the eaves and the ridge lies `height` above it. For a roof of 100 by 40 at
  // the origin, the ridge runs from x 20 to 80 at y -40, while the tips reach out to -9 and 109
  // and curl up to y -6. Callers must leave room for this overhang. The lower edge sits 3 below
  // `y`, to overlap the wall.
  const over = width * 0.09
  return `M${int(x - over)} ${int(y - lift * 0.4)}Q${int(x + width * 0.1)} ${int(y)} ${int(x + width * 0.2)} ${int(y - height)}H${int(x + width * 0.8)}Q${int(x + width * 0.9)} ${int(y)} ${int(x + width + over)} ${int(y - lift * 0.4)}L${int(x + width)} ${int(y + 3)}H${int(x)}Z`
}

/**
 * The set that `house` needs; `village` passes altered copies for its back row.
 */
export interface Colours {
  wall: string
  roof: string
  window: string
  wood: string
}

/** White walls and grey tiles, as the light has them; at night the windows are lit. */
export function houseColours(light: Light, wooden = false): Colours {
  // The share of the light in the walls: at night they sink far into the dark `near`, by day they
  // only take on a little mist.
  const dim = light.night ? 0.72 : 0.16
  // Besides the night, windows are lit in the light whose `far` is exactly '#b8789f', which is the
  // violet entry in the table of lights. Whoever changes that colour there has to change it here
  // too, or those windows go dark.
  return {
    wall: mix(wooden ? '#b98452' : '#fbf7ee', light.night ? light.near : light.mist, dim),
    roof: light.snow ? '#f6f9fc' : mix('#3f4753', light.near, 0.35),
    window: light.night || light.far === '#b8789f' ? '#ffce6b' : mix('#4a4f5c', light.far, 0.25),
    wood: mix('#7a4b2c', light.near, light.night ? 0.6 : 0.2),
  }
}

export function house(
  d: Drawing,
  x: number,
  y: number,
  width: number,
  height: number,
  random: Random,
  colours: Colours,
) {
  // `y` is the foot of the wall and `height` that of the wall alone; the roof comes on top.
  // Limiting it by the width as well keeps narrow, tall houses from getting a steep spike.
  const roofHeight = Math.min(height * 0.42, width * 0.34)
  d.rect(int(x), int(y - height), int(width), int(height), colours.wall)
  d.path(roof(x, y - height + 2, width, roofHeight), colours.roof)
  let windows = ''
  // A column for about every 26 of width and a floor for about every 36 of height, at least one of
  // each. A wall of 78 by 72 gets 3 columns and 2 floors.
  const columns = Math.max(1, Math.round(width / 26))
  const floors = Math.max(1, Math.round(height / 36))
  for (let floor = 0; floor < floors; floor++) {
    for (let column = 0; column < columns; column++) {
      // Leaves out some windows at random, which keeps the front from looking like a regular grid.
      if (random() < 0.16) continue
      const left = x + ((column + 0.5) * width) / columns - 5
      const top = y - height + 9 + (floor * (height - 8)) / floors
      windows += `M${int(left)} ${int(top)}h10v13h-10Z`
    }
  }
  d.path(windows, colours.window)
}

/** Houses side by side, up the slope and down again. */
export function village(
  d: Drawing,
  left: number,
  right: number,
  y: number,
  size: number,
  light: Light,
  random: Random,
  wooden = false,
) {
  const colours = houseColours(light, wooden)
  // The back row goes first, so that the front row covers its feet.
  for (const back of [1, 0]) {
    // The factor `back` makes the front row begin exactly at `left`, while the back row starts at
    // a random offset. Only the start of a house is compared with `right`, so the last one may
    // stick out. `size` must be above 0, or x would never advance and the loop would not end.
    for (let x = left + random.between(0, size) * back; x < right;) {
      const width = size * random.between(0.8, 1.5)
      const height = size * random.between(0.7, 1.15)
      const lift = back * size * random.between(0.75, 1.1)
      // Houses behind lose contrast by taking on mist and distance.
      const tone = back
        ? {
            ...colours,
            wall: mix(colours.wall, light.mist, light.night ? 0.12 : 0.35),
            roof: mix(colours.roof, light.far, 0.3),
          }
        : colours
      house(d, x, y - lift, width, height + (back ? size * 0.3 : 0), random, tone)
      x += width + size * (back ? random.between(0.1, 0.9) : random.between(0, 0.12))
    }
  }
}

/** A tower of several roofs, each smaller than the one below. */
export function pagoda(d: Drawing, x: number, y: number, height: number, floors: number, light: Light) {
  const colours = houseColours(light, true)
  // The extra 0.9 of a step keeps room for the cap above the last floor; the thin mast rises
  // beyond `height`.
  const step = height / (floors + 0.9)
  for (let floor = 0; floor < floors; floor++) {
    // Width shrinks evenly from floor to floor. With 5 floors the top one has 1 - 4 * 0.124, about
    // half of the lowest. Going upwards, each wall covers the middle of the roof beneath it.
    const width = height * 0.34 * (1 - floor * (0.62 / floors))
    const bottom = y - floor * step
    d.rect(int(x - width / 2), int(bottom - step), int(width), int(step), colours.wall)
    d.path(
      `M${int(x - width * 0.3)} ${int(bottom - 2)}v${-int(step * 0.5)}h${int(width * 0.18)}v${int(step * 0.5)}ZM${int(x + width * 0.12)} ${int(bottom - 2)}v${-int(step * 0.5)}h${int(width * 0.18)}v${int(step * 0.5)}Z`,
      colours.window,
    )
    d.path(roof(x - width * 0.68, bottom - step + 2, width * 1.36, step * 0.42), colours.roof)
  }
  const top = y - floors * step
  d.path(
    `M${int(x - height * 0.07)} ${int(top - step * 0.3)}L${int(x)} ${int(top - step * 0.95)}L${int(x + height * 0.07)} ${int(top - step * 0.3)}Z`,
    colours.roof,
  )
  d.stroke(`M${int(x)} ${int(top - step * 0.9)}v${-int(step * 0.5)}`, colours.roof, 3)
}

/** A covered bridge of wood on stone arches, with a pavilion over each pier. */
export function coveredBridge(d: Drawing, left: number, right: number, y: number, light: Light) {
  const colours = houseColours(light, true)
  const width = right - left
  const stone = mix('#a7a49b', light.near, light.night ? 0.7 : 0.25)
  const size = width / 11
  const spans = 3
  let arches = `M${int(left)} ${int(y)}H${int(right)}v${int(size * 1.5)}`
  // Traces the lower edge from right to left. Each span is half a pier, an arc over the opening
  // and another half pier. At a width of 330 a span is 110 with an opening of about 95. The arc
  // rises 1.25 of `size` out of 1.5, which leaves a thin layer of stone above it.
  for (let i = spans; i > 0; i--) {
    const span = width / spans
    const pier = span * 0.14
    arches += `h${-int(pier / 2)}a${int((span - pier) / 2)} ${int(size * 1.25)} 0 0 0 ${-int(span - pier)} 0h${-int(pier / 2)}`
  }
  d.path(`${arches}Z`, stone)
  d.rect(int(left), int(y - size * 0.95), int(width), int(size), colours.wood)
  let posts = ''
  // These panels are lighter than the wood or lit; the gaps of 0.19 of `size` between them are
  // what looks like posts.
  for (let x = left + size * 0.3; x < right; x += size * 0.55)
    posts += `M${int(x)} ${int(y - size * 0.85)}h${int(size * 0.36)}v${int(size * 0.48)}h${-int(size * 0.36)}Z`
  d.path(posts, light.night ? '#ffce6b' : mix(light.mist, light.far, 0.35))
  d.path(roof(left - size * 0.2, y - size * 0.9, width + size * 0.4, size * 0.5), colours.roof)
  // Two stacked roofs each, the upper one narrower, and the middle pavilion a quarter larger.
  for (const at of [0.1, 0.5, 0.9]) {
    const big = at === 0.5 ? 1.25 : 1
    const x = left + width * at
    for (const floor of [0, 1]) {
      const w = size * (1.9 - floor * 0.7) * big
      const bottom = y - size * (1.3 + floor * 0.62 * big)
      d.path(roof(x - w / 2, bottom, w, size * 0.55 * big), colours.roof)
    }
    d.stroke(`M${int(x)} ${int(y - size * (1.3 + 1.1 * big))}v${-int(size * 0.35)}`, colours.roof, 2.5)
  }
}

/** Red lanterns on a sagging line. */
export function lanterns(
  d: Drawing,
  fromX: number,
  fromY: number,
  toX: number,
  toY: number,
  count: number,
  size: number,
) {
  const sag = 26
  // A quadratic curve passes its middle at half the offset of its control point, hence the doubled
  // sag: 52 for the control point gives a dip of 26.
  d.stroke(
    `M${int(fromX)} ${int(fromY)}Q${int((fromX + toX) / 2)} ${int((fromY + toY) / 2 + sag * 2)} ${int(toX)} ${int(toY)}`,
    '#5a3a34',
    1.6,
  )
  const glow = d.glow([
    ['#ffb347', 0.55],
    ['#ff8a3c', 0],
  ])
  for (let i = 1; i <= count; i++) {
    // Dividing by `count + 1` keeps lanterns off both ends: three hang at 0.25, 0.5 and 0.75.
    const t = i / (count + 1)
    const x = fromX + (toX - fromX) * t
    // `4 * t * (1 - t)` is the same curve as the line, so the lanterns stay on it: the dip is 19.5
    // at a quarter and 26 in the middle. Altering one formula means altering the other.
    const y = fromY + (toY - fromY) * t + sag * 4 * t * (1 - t) + size * 0.7
    d.circle(int(x), int(y), size * 2, glow)
    d.ellipse(int(x), int(y), size * 0.8, size * 0.66, '#e5432f')
    d.path(
      `M${int(x - size * 0.3)} ${int(y - size * 0.75)}h${int(size * 0.6)}v${int(size * 0.2)}h${-int(size * 0.6)}ZM${int(x - size * 0.3)} ${int(y + size * 0.55)}h${int(size * 0.6)}v${int(size * 0.2)}h${-int(size * 0.6)}Z`,
      '#f6c04d',
    )
    d.stroke(`M${int(x)} ${int(y + size * 0.8)}v${int(size * 0.6)}`, '#f6c04d', 1.6)
  }
}
