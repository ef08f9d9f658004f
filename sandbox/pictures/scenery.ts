/*
 * Paints whole landscapes, one object per view, by calling shared shapes from the imported modules
 * and a few local ones in strict back-to-front order. Whatever is drawn later covers what is
 * already there, so the order of calls inside a `draw` is the depth of the picture. All scenes but
 * `bamboo` begin with `sky`, and most of those hand the position it returns to `ranges` so that
 * the distant hills match the light. Sizes are mostly shares of `d.width` and `d.height`. All
 * variation comes from the one `random` passed along, so adding, removing or moving a call to it
 * shifts the values that every later call receives.
 */
import { curve, line, mix, type Drawing, type Point, type Random } from './draw'
import { coveredBridge, lanterns, pagoda, village } from './houses'
import type { Hour, Light } from './light'
import { birds, ground, knoll, mist, outline, peaks, pine, range, sky, tree, water, type Peak } from './nature'

/**
 * Path data is written in whole units, which keeps the strings short. Scale factors must not go
 * through this, as one such as 0.9 would become 1.
 */
const int = Math.round

interface Scene {
  /** Hours at which this view is at its best. */
  hours: Hour[]
  /**
   * Expected to fill the whole picture, background included, since nothing here paints beforehand.
   */
  draw: (d: Drawing, light: Light, random: Random) => void
}

/** Ranges one behind the other, from `first` (share of the height) down to `last`. */
function ranges(
  d: Drawing,
  light: Light,
  random: Random,
  count: number,
  first: number,
  last: number,
  sun: number,
  bend = 1.5,
) {
  // Drawn once for the whole group, so that the ranges can be set against each other by mirroring
  // it.
  const crown = random.between(0.3, 0.7)
  for (let i = 0; i < count; i++) {
    // Runs from 0 at the farthest range to 1 at the nearest: five ranges give 0, 0.25, 0.5, 0.75
    // and 1. The `Math.max` keeps a single range from dividing 0 by 0; it gets depth 0 and stands
    // at `first`.
    const depth = i / Math.max(1, count - 1)
    const base = d.height * (first + (last - first) * depth)
    // Odd ranges take the mirrored share, 0.7 where the even ones have 0.3, so neighbours don't
    // repeat the same skyline. The height passed on falls from 0.3 to 0.2 of the picture towards
    // the viewer, which leaves the far ranges visible above the near ones.
    const tops = peaks(d, random, 3 + (i % 3), d.height * (0.3 - 0.1 * depth), i % 2 ? 1 - crown : crown)
    const ridge = outline(d, random, base, tops, bend, 5 + 7 * depth)
    // The nearest range has depth 1 and so gets no sun. With `count` 2 only the far one is lit.
    range(d, light, random, ridge, {
      near: 0.08 + 0.7 * depth,
      sun: depth < 0.9 ? sun : undefined,
      veil: 0.85 - 0.2 * depth,
    })
    // Has to come after its own range and before the next one: it then lies over the foot of this
    // range, and the next range is painted over it.
    mist(d, base + d.height * 0.07, d.height * 0.07, light, 0.55, d.width * random.between(0.2, 0.8))
  }
}

/** A slope with firs in front of everything. */
function front(d: Drawing, light: Light, random: Random, y: number, trees = 20) {
  // Needs to be called after the ranges it should hide. `y` is a share of the height, not a
  // coordinate.
  const ridge = outline(d, random, d.height * y, peaks(d, random, 2, d.height * 0.09), 1, 6, 14)
  range(d, light, random, ridge, { near: 1, trees, veil: 0.12 })
}

function boat(d: Drawing, x: number, y: number, scale: number, light: Light) {
  const dark = mix(light.near, '#2b2320', 0.5)
  // The hull is drawn around its own origin, so `x` and `y` place the middle of the boat and the
  // last stroke, at 18 below, lies under the hull on the water. Callers derive the scale from
  // `d.height / 560`, which makes the boat full size at a height of 560.
  d.group({ transform: `translate(${int(x)} ${int(y)}) scale(${scale})` }, () => {
    d.path('M-70-6Q0 12 74-10 58 12 40 13H-38Q-60 10-70-6Z', dark)
    d.path('M-26 2Q-24-24 2-25T30 2Z', mix(light.leaf, '#8a6a40', 0.6))
    d.path('M46-2 44-30 52-33 58-4Z', mix(dark, '#d5573b', 0.55))
    d.path('M34-34 50-46 66-34Z', '#e9cf96')
    d.stroke('M62-40 78 20', dark, 2)
    d.stroke('M-84 18H92', light.orb, 2, { opacity: 0.5 })
  })
}

const ridges: Scene = {
  hours: ['sunrise', 'jade', 'gold', 'ink', 'violet', 'morning', 'rain'],
  draw(d, light, random) {
    const sun = sky(d, light, random, d.height * 0.55)
    ranges(d, light, random, 5, 0.5, 0.88, sun)
    front(d, light, random, 0.98)
    // The pine goes to the side away from the sun so that it doesn't stand in front of it. With a
    // width of 1000 and the sun at 700, it stands at 100 and gets direction 1.
    const left = sun > d.width / 2
    pine(d, d.width * (left ? 0.1 : 0.9), d.height * 0.98, d.height / 420, light, random, left ? 1 : -1)
    birds(d, d.width * 0.5, d.height * 0.25, 5, light.near, random)
  },
}

const lake: Scene = {
  hours: ['morning', 'noon', 'violet', 'autumn', 'snow', 'night', 'sunrise'],
  draw(d, light, random) {
    const shore = d.height * 0.64
    const sun = sky(d, light, random, shore)
    // What stands on the shore is drawn inside the callback, while the mist and the boat come
    // afterwards and lie on top of the finished water.
    water(d, shore, light, random, () => {
      // Each row is base, height, nearness and trees, from far to near. Only the last one has
      // trees, and the same number decides that it gets no sun. Its nearness of 0.8 also selects
      // fewer peaks and a different bend.
      for (const [base, height, near, trees] of [
        [0.62, 0.34, 0.15, 0],
        [0.63, 0.2, 0.45, 0],
        [0.645, 0.07, 0.8, 13],
      ] as const) {
        const ridge = outline(
          d,
          random,
          d.height * base,
          peaks(d, random, near > 0.7 ? 2 : 4, d.height * height),
          near > 0.7 ? 0.8 : 1.4,
          6,
        )
        // Keeps the hills above the waterline. The last base, 0.645, is lower than the shore at
        // 0.64, so that range would otherwise reach into the water.
        d.within(`M0 0H${d.width}V${int(shore)}H0Z`, () =>
          range(d, light, random, ridge, { near, trees, sun: trees ? undefined : sun, veil: 0.6 }),
        )
      }
    })
    mist(d, shore, d.height * 0.035, light, 0.7)
    boat(d, d.width * random.between(0.34, 0.66), d.height * 0.8, d.height / 560, light)
  },
}

const karst: Scene = {
  hours: ['jade', 'sunrise', 'rain', 'morning', 'ink', 'gold'],
  draw(d, light, random) {
    const shore = d.height * 0.7
    sky(d, light, random, shore * 0.8)
    water(d, shore, light, random, () => {
      for (let row = 0; row < 3; row++) {
        // Four peaks at the back, then three, then two, each row wider and a little lower than the
        // one behind it, so the far rocks still show between the near ones.
        const count = 4 - row
        // Every peak stays in its own slot and keeps 0.15 of a slot clear at both sides, so two
        // can't share a place. With four peaks the second lies between 0.29 and 0.46 of the width.
        // In the front row the second is pushed outwards by a tenth, to between 0.63 and 1.02, and
        // may stand just past the edge.
        const tops: Peak[] = Array.from({ length: count }, (_, i) => ({
          x: d.width * ((i + random.between(0.15, 0.85)) / count) * (row === 2 && i ? 1.1 : 1),
          height: d.height * random.between(0.22, 0.42) * (1 - row * 0.12),
          width: d.width * random.between(0.085, 0.13) * (1 + row * 0.25),
        }))
        // The base is two units above the shore.
        const ridge = outline(d, random, shore - 2, tops, 0.42, 3, 6)
        d.within(`M0 0H${d.width}V${int(shore)}H0Z`, () =>
          range(d, light, random, ridge, { near: 0.12 + row * 0.3, veil: 0.75 - row * 0.1, trees: row === 2 ? 6 : 0 }),
        )
        // Separates one row from the next. The front row gets none, so it stays sharp.
        if (row < 2) mist(d, shore - d.height * 0.05, d.height * 0.06, light, 0.7)
      }
    })
    boat(d, d.width * random.between(0.3, 0.7), d.height * 0.84, (d.height / 560) * 0.9, light)
  },
}

const terraces: Scene = {
  hours: ['morning', 'spring', 'sunrise', 'gold', 'noon', 'autumn'],
  draw(d, light, random) {
    const sun = sky(d, light, random, d.height * 0.4)
    ranges(d, light, random, 2, 0.36, 0.44, sun)
    // `swing` and `phase` are drawn outside the loop because all terraces must share one wave.
    // Drawn per step, the edges would cross instead of running roughly side by side.
    const swing = random.between(0.6, 1.3)
    const phase = random.between(0, 6)
    const steps = 13
    for (let i = 0; i < steps; i++) {
      const depth = i / (steps - 1)
      // Fifteen points from -20 to 20 past the width, so the ends of the curve and of its stroke
      // lie outside the picture.
      const points = Array.from({ length: 15 }, (_, k): Point => {
        const x = (k / 14) * (d.width + 40) - 20
        const wave =
          Math.sin((x / d.width) * 5 * swing + phase + depth * 1.2) * (12 + 42 * depth) +
          Math.sin((x / d.width) * 11 + phase * 2 + i) * 5
        // The power makes the steps grow towards the viewer. The first gap is about 0.026 of the
        // height, the last about 0.06, and the last terrace has its base line at the lower edge.
        // The wave is measured for a height of 560 and scaled from there.
        return [x, d.height * (0.42 + 0.58 * depth ** 1.25) + wave * (d.height / 560)]
      })
      // Every third terrace is a flooded one, and `phase` decides where the count starts. A phase
      // of 4.2 floods steps 2, 5, 8 and 11.
      const wet = (i + int(phase)) % 3 === 0
      const green = mix(
        mix(light.leaf, light.far, 0.55 * (1 - depth)),
        i % 2 ? '#d8d36a' : light.near,
        i % 2 ? 0.28 : 0.16,
      )
      const fill = wet ? d.fade([mix(light.sky[1], light.orb, 0.35), mix(light.sky[1], light.water, 0.5)]) : green
      // Each terrace is filled down to the bottom of the picture and the next one covers all but a
      // strip of it. No gaps can open between them, but the loop has to run from far to near.
      d.path(`${curve(points)}V${d.height}H-20Z`, fill)
      d.stroke(curve(points), mix(light.near, light.leaf, 0.35), 1.5 + 2.5 * depth, { opacity: 0.6 })
    }
    village(d, d.width * 0.58, d.width * 0.8, d.height * 0.5, d.height * 0.045, light, random, true)
  },
}

/** A wall of rock from `x` outwards, broken into upright slabs, with bushes along its edge. */
function cliff(d: Drawing, light: Light, random: Random, x: number, way: number, top: number, near: number) {
  // `way` is 1 for a wall running to the right and -1 for one to the left. It multiplies every
  // horizontal step, so 0 would never reach the edge and the loop would not end.
  const { width, height } = d
  const rock = mix(mix(light.far, light.near, near), '#a08b74', light.night ? 0 : 0.26)
  const edge: Point[] = []
  let slabs = ''
  let bushes = ''
  // Walks outwards slab by slab until 60 units past the edge of the picture. `y` gets smaller on
  // the way, so the wall rises away from its starting point.
  for (let at = x, y = top, i = 0; way > 0 ? at < width + 60 : at > -60; i++) {
    const wide = width * random.between(0.05, 0.09)
    const lift = height * random.between(0.006, 0.05)
    // Two points per slab: the top climbs gently over nine tenths of the width, taking 0.4 of the
    // lift, and the rest comes in the last tenth. That makes the steep notches between slabs.
    edge.push([at, y], [at + way * wide * 0.9, y - lift * 0.4])
    slabs += `M${int(at)} ${int(y + 4)}L${int(at + way * wide * 0.34)} ${int(y + 2)}l${int(way * random.between(-6, 8))} ${int(height * random.between(0.2, 0.45))}l${-int(way * wide * 0.3)} ${int(height * 0.06)}Z`
    const size = height * random.between(0.022, 0.045)
    // Some minus signs are written into the text and double as separators, so `size` has to be
    // positive; a negative one would give two signs in a row and break the path.
    bushes += `M${int(at - size)} ${int(y + 3)}q${-int(size * 0.2)}-${int(size)} ${int(size * 0.8)}-${int(size * 0.9)}q${int(size * 0.6)}-${int(size * 0.8)} ${int(size * 1.2)} 0q${int(size)} 0 ${int(size * 0.7)} ${int(size)}Z`
    at += way * wide
    y -= lift
  }
  // There is a last point only if the loop ran at least once, so `x` must start inside the
  // picture, as it does for all callers.
  const last = edge.at(-1) as Point
  // The foot starts 0.02 of the width behind `x`, so the wall spreads a little into the gap
  // towards its bottom.
  d.path(
    `${line(edge)}L${int(last[0])} ${height}H${int(x - way * width * 0.02)}Z`,
    d.fade([mix(rock, light.leaf, 0.3), rock, mix(rock, light.mist, 0.45)]),
  )
  d.path(slabs, light.near, { opacity: 0.16 })
  d.path(bushes, mix(light.leaf, light.near, 0.15 + near * 0.25))
}

const waterfall: Scene = {
  hours: ['morning', 'noon', 'jade', 'spring', 'rain', 'autumn'],
  draw(d, light, random) {
    const { width, height } = d
    const sun = sky(d, light, random, height * 0.35)
    ranges(d, light, random, 2, 0.34, 0.42, sun)
    const middle = width * random.between(0.38, 0.62)
    const top = height * random.between(0.25, 0.31)
    const half = width * random.between(0.04, 0.07)
    const pool = height * 0.86
    const foam = d.glow([
      ['#ffffff', 0.95],
      ['#ffffff', 0.55],
      ['#ffffff', 0],
    ])
    // The water is `wide` to each side of `x` at the top and about one and a half times that at
    // the foot.
    const fall = (x: number, from: number, to: number, wide: number) => {
      d.path(
        `M${int(x - wide)} ${int(from)}Q${int(x)} ${int(from + 12)} ${int(x + wide)} ${int(from)}Q${int(x + wide * 1.1)} ${int((from + to) / 2)} ${int(x + wide * 1.5)} ${int(to)}H${int(x - wide * 1.4)}Q${int(x - wide * 1.1)} ${int((from + to) / 2)} ${int(x - wide)} ${int(from)}Z`,
        d.fade([mix('#ffffff', light.water, 0.35), '#ffffff', '#ffffff']),
      )
      let threads = ''
      // The number of threads follows the width: 50 gives 13, 14 gives 4.
      for (let i = 0; i < wide / 4; i++) {
        const t = random.between(-0.85, 0.85)
        // A thread starts at most 0.6 of the way down and is at most 0.34 long, so it ends before
        // the foot of the fall.
        const y = from + (to - from) * random.between(0.04, 0.6)
        threads += `M${int(x + t * wide)} ${int(y)}q${int(t * 3)} ${int((to - from) * 0.12)} ${int(t * 8)} ${int((to - from) * random.between(0.12, 0.34))}`
      }
      d.stroke(threads, light.water, 2.6, { opacity: 0.6 })
    }

    // The two walls leave a gap of 1.2 times `half`, while the main fall is twice `half` wide. The
    // water therefore overlaps the rock on both sides, and it has to be painted after the walls.
    cliff(d, light, random, middle + half * 0.6, 1, top, 0.42)
    cliff(d, light, random, middle - half * 0.6, -1, top, 0.42)
    // At 0.15 to 0.2 of the width from the middle, the side fall stays clear of the main one,
    // which reaches 0.105 at most, and of the nearer walls, whose feet begin at 0.24.
    const aside = middle + random.pick([-1, 1]) * width * random.between(0.15, 0.2)
    fall(aside, top + height * 0.015, pool, half * 0.28)
    fall(middle, top - 2, pool, half)
    mist(d, height * 0.74, height * 0.13, light, 0.7, middle)
    cliff(d, light, random, middle + width * 0.26, 1, height * 0.47, 0.72)
    cliff(d, light, random, middle - width * 0.26, -1, height * 0.5, 0.72)
    // Painted after the falls and all the walls, because its surface is what hides their lower
    // ends.
    d.path(
      `M-10 ${int(pool + 8)}Q${int(middle)} ${int(pool - height * 0.05)} ${width + 10} ${int(pool + 4)}V${height}H-10Z`,
      d.fade([mix(light.water, '#ffffff', 0.5), light.water]),
    )
    // Lies over both the pool and the foot of the fall, so the hard edge where they meet
    // dissolves.
    d.ellipse(middle, pool, half * 4.6, height * 0.075, foam)
    let gleam = ''
    for (let i = 0; i < 9; i++)
      gleam += `M${random.whole(0, width)} ${int(random.between(pool + 14, height - 8))}h${random.whole(24, 90)}`
    d.stroke(gleam, '#ffffff', 3, { opacity: 0.55 })
    for (const way of [-1, 1]) {
      for (let i = 0; i < 3; i++) {
        const x = (way < 0 ? 0 : width) - way * width * (0.03 + i * 0.085 + random.between(0, 0.03))
        // Keeps trees from standing in front of the water. Only the innermost of each side can be
        // affected: with the middle at 0.38 of the width, one at 0.22 is left out and one at 0.2
        // stays.
        if (Math.abs(x - middle) > width * 0.17)
          tree(
            d,
            x,
            height * (0.93 + i * 0.02),
            height * random.between(0.2, 0.34) * (1 - i * 0.16),
            mix(light.leaf, light.near, random.between(0, 0.45)),
            light,
          )
      }
    }
  },
}

const bamboo: Scene = {
  hours: ['morning', 'noon', 'jade', 'spring', 'gold'],
  draw(d, light, random) {
    const { width, height } = d
    // Takes the place of `sky` here: the backdrop is a green gradient, and the light comes from
    // the glow around `way`.
    d.rect(
      0,
      0,
      width,
      height,
      d.fade([
        mix(light.leaf, light.sky[2], 0.55),
        mix(light.sky[2], light.leaf, 0.12),
        mix(light.leaf, light.mist, 0.3),
      ]),
    )
    const way = width * random.between(0.4, 0.6)
    d.circle(
      way,
      height * 0.45,
      height * 0.5,
      d.glow([
        [light.orb, 0.95],
        [light.orb, 0.35],
        [light.orb, 0],
      ]),
    )
    // The path is 32 units wide at its far end and 320 at the bottom. It uses the same `way` as
    // the glow, so it leads towards the light.
    d.path(
      `M${int(way - 16)} ${int(height * 0.6)}Q${int(way + 50)} ${int(height * 0.74)} ${int(way - 60)} ${int(height * 0.84)}T${int(way - 130)} ${height}H${int(way + 190)}Q${int(way + 90)} ${int(height * 0.82)} ${int(way + 70)} ${int(height * 0.76)}T${int(way + 16)} ${int(height * 0.6)}Z`,
      mix('#efe3c4', light.mist, 0.2),
    )
    for (let row = 0; row < 3; row++) {
      const colour = mix(mix(light.leaf, light.near, 0.28 * row), light.orb, 0.42 - row * 0.2)
      let nodes = ''
      let leaves = ''
      const stems: string[] = []
      const count = 9 - row * 2
      for (let i = 0; i < count; i++) {
        let x = ((i + random.between(0.1, 0.9)) / count) * width
        // The opening kept free for the path grows with nearness: 0.1, 0.17 and 0.24 of the width
        // to each side.
        const clear = width * (0.1 + row * 0.07)
        // A stem inside the opening is moved to its border, or up to 40 units beyond, on the side
        // where it already was. With `way` 500 and `clear` 100, one at 450 ends up between 360 and
        // 400. The `|| 1` is for a stem exactly on `way`, where a sign of 0 would leave it in the
        // middle.
        if (Math.abs(x - way) < clear) x = way + Math.sign(x - way || 1) * (clear + random.between(0, 40))
        const foot = height * (0.66 + row * 0.14)
        const lean = random.between(-16, 16)
        stems.push(`M${int(x)} ${int(foot)}Q${int(x)} ${int(foot / 2)} ${int(x + lean)}-10`)
        // The joints must lie on the bent stem. Its control point is straight above the foot, so
        // the sideways shift grows with the square of the way up, hence `lean * (1 - y / foot) **
        // 2`. The `- 4 - row * 2` is half the length of the dash and centres it.
        for (let y = foot - 30; y > 0; y -= 46 + row * 18)
          nodes += `M${int(x + lean * (1 - y / foot) ** 2 - 4 - row * 2)} ${int(y)}h${8 + row * 4}`
        for (let k = 0; k < 4; k++) {
          const lx = int(x + random.between(-20, 20))
          const ly = int(random.between(0, height * 0.34))
          const s = 16 + row * 9
          // Several numbers have only their minus sign between them. That works because `s` is at
          // least 16; if one of these rounded to 0, the sign would vanish and two numbers would
          // run together.
          leaves += `M${lx} ${ly}q${s} ${-int(s * 0.1)} ${int(s * 1.9)} ${int(s * 0.8)}q${-int(s * 1.2)} ${int(s * 0.05)}${-int(s * 1.9)}${-int(s * 0.8)}q${-int(s * 0.9)} ${int(s * 0.15)}${-int(s * 1.5)} ${s}q${int(s * 1.2)}${-int(s * 0.2)} ${int(s * 1.5)}${-s}`
        }
      }
      d.stroke(stems.join(''), colour, 7 + row * 6)
      d.stroke(nodes, mix(colour, light.orb, 0.5), 2.2, { opacity: 0.7 })
      d.path(leaves, mix(colour, light.leaf, 0.4), { opacity: 0.9 })
    }
  },
}

const town: Scene = {
  hours: ['night', 'gold', 'violet', 'morning', 'rain', 'spring'],
  draw(d, light, random) {
    const shore = d.height * 0.72
    const sun = sky(d, light, random, d.height * 0.4)
    ranges(d, light, random, 2, 0.44, 0.56, sun)
    water(d, shore, light, random, () => {
      // Runs past both edges, so the row of houses doesn't end inside the picture.
      village(d, -20, d.width + 10, shore, d.height * 0.13, light, random, random() < 0.5)
      // The quay is drawn over the feet of the houses, with its lower edge on the shore.
      d.rect(0, int(shore - 7), d.width, 7, mix('#8d8a82', light.near, 0.4))
    })
    // Besides night, one palette is recognised by its exact first sky colour. Changing that colour
    // where the light is defined would turn the lanterns into a boat without any error.
    if (light.night || light.sky[0] === '#3f3f86')
      lanterns(d, -10, d.height * 0.1, d.width + 10, d.height * 0.06, 7, d.height * 0.03)
    else boat(d, d.width * random.between(0.3, 0.7), d.height * 0.87, (d.height / 560) * 0.9, light)
  },
}

const bridge: Scene = {
  hours: ['morning', 'autumn', 'gold', 'jade', 'spring', 'night'],
  draw(d, light, random) {
    const shore = d.height * 0.72
    const sun = sky(d, light, random, d.height * 0.45)
    ranges(d, light, random, 3, 0.46, 0.66, sun)
    water(d, shore, light, random, () => {
      coveredBridge(d, d.width * 0.1, d.width * 0.9, shore - d.height * 0.115, light)
    })
    // Larger trees stand lower, 0.78 of the height for size 0.3 and 0.767 for size 0.17, so they
    // look nearer. All are placed near the sides, to frame the bridge.
    for (const [x, size] of [
      [0.03, 0.3],
      [0.12, 0.2],
      [0.97, 0.26],
      [0.88, 0.17],
    ] as const)
      tree(
        d,
        d.width * x,
        d.height * (0.75 + size * 0.1),
        d.height * size,
        mix(light.leaf, light.near, random.between(0, 0.4)),
        light,
      )
  },
}

/** Bushes or flowers side by side along a line, each row nearer and larger than the one before. */
function rows(
  d: Drawing,
  random: Random,
  from: number,
  count: number,
  size: number,
  gap: number,
  paint: (row: number, nearness: number) => string[],
) {
  const { width, height } = d
  // Shared by all rows, so that they follow the same swell of the ground.
  const [swing, phase] = [random.between(0.7, 1.3), random.between(0, 6)]
  for (let row = 0; row < count; row++) {
    // Needs at least two rows; with one this would be 0 divided by 0 and every coordinate would be
    // lost.
    const near = row / (count - 1)
    const thick = size * (0.22 + 0.78 * near)
    // Rows lie closer together in the distance. The last one is at 1.02 of the height, just below
    // the edge, so no bare strip remains at the bottom.
    const y = height * (from + (1.02 - from) * near ** 1.35)
    const path = curve(
      Array.from({ length: 9 }, (_, i): Point => {
        const x = (i / 8) * (width + 80) - 40
        return [x, y + Math.sin((x / width) * 3.4 * swing + phase + near) * height * 0.03 * (0.4 + near)]
      }),
    )
    // `paint` gives the colours from the bottom layer to the top one. There are widths for three
    // layers, so it may return no more than that.
    for (const [layer, colour] of paint(row, near).entries()) {
      // The line is a string of almost empty dashes, which become round bushes through round line
      // caps. The spacing follows `thick` rather than the layer's own width, so all layers keep
      // the same rhythm. With a gap of 0.46 the bushes merge into a hedge; with 0.74 the second
      // layer just touches and the third shows as separate dots.
      d.stroke(path, colour, thick * [1, 0.74, 0.36][layer]!, {
        'stroke-dasharray': `.1 ${Math.round(thick * gap * 10) / 10}`,
        transform: `translate(${int(random.between(-9, 9))} ${-int(layer * thick * 0.17)})`,
      })
    }
  }
}

const tea: Scene = {
  hours: ['morning', 'spring', 'jade', 'noon', 'sunrise'],
  draw(d, light, random) {
    const { width, height } = d
    const sun = sky(d, light, random, height * 0.4)
    ranges(d, light, random, 3, 0.38, 0.54, sun, 1.2)
    ground(
      d,
      knoll(d, random, height * 0.56, height * 0.52),
      d.fade([mix(light.leaf, light.mist, 0.5), mix(light.leaf, light.near, 0.35)]),
    )
    village(d, width * 0.06, width * 0.2, height * 0.585, height * 0.05, light, random)
    // Only two layers, a dark body and a lit top, since tea has no blossoms.
    rows(d, random, 0.6, 10, height * 0.07, 0.46, (_, near) => {
      const bush = mix(mix(light.leaf, light.mist, 0.4), light.leaf, near)
      return [mix(bush, light.near, 0.65), mix(bush, light.orb, 0.08 + 0.12 * near)]
    })
    tree(d, width * random.between(0.78, 0.88), height * 0.63, height * 0.2, mix(light.leaf, light.near, 0.25), light)
    // Size grows with `y`, so those further down look nearer.
    for (const [x, y, size] of [
      [0.3, 0.74, 0.075],
      [0.4, 0.79, 0.09],
      [0.66, 0.86, 0.12],
    ] as const) {
      picker(
        d,
        width * (x + random.between(-0.05, 0.05)),
        height * y,
        height * size,
        random.pick(['#d5573b', '#2f6fb5', '#e9a23b']),
        light,
      )
    }
  },
}

/** A person with a straw hat and a basket, up to the waist in the bushes. */
function picker(d: Drawing, x: number, y: number, size: number, cloth: string, light: Light) {
  // The figure is about 96 units tall, so `size` is roughly its height in the picture. Rounding
  // before the division keeps two decimals: 41.6 becomes a scale of 0.42.
  d.group({ transform: `translate(${int(x)} ${int(y)}) scale(${Math.round(size) / 100})` }, () => {
    d.path('M-24 0Q-28-52 0-56T24 0Z', mix(cloth, light.near, light.night ? 0.5 : 0.12))
    d.path('M16-6Q14-44 30-44T46-6Z', '#b98a52')
    d.path('M-34-54Q0-96 34-54 0-44-34-54Z', mix('#f0d79a', light.mist, 0.2))
  })
}

/** A single rock: steep, uneven, broader at its bottom, with bushes on its top and ledges. */
function pillar(d: Drawing, light: Light, random: Random, x: number, top: number, half: number, near: number) {
  const { height } = d
  const rock = mix(mix(light.far, light.near, near), '#b08d6a', light.night ? 0 : 0.26 * near)
  const rows = 9
  // `left` is filled from the top down and `right` from the foot up.
  const [left, right]: [Point[], Point[]] = [[], []]
  const lean = random.between(-0.35, 0.35) * half
  for (let row = 0; row < rows; row++) {
    const share = row / (rows - 1)
    // Half of `half` at the top and all of it at the foot, give or take the random part. The power
    // below 1 makes the rock widen quickly just under its head and then stay steep.
    const wide = half * (0.5 + 0.5 * share ** 0.6 + random.between(-0.1, 0.12))
    const y = top + (height - top) * share ** 1.15
    // The lean is full at the top and fades to nothing at the foot, so `x` is where the rock
    // stands, not where its head is.
    left.push([x + lean * (1 - share) - wide, y + random.between(-6, 6)])
    right.unshift([x + lean * (1 - share) + wide * random.between(0.85, 1.05), y + random.between(-4, 10)])
  }
  const head: Point[] = [
    [x + lean - half * 0.3, top - half * 0.22],
    [x + lean + half * 0.15, top - half * 0.3],
  ]
  // The outline goes up the left side, over the head and down the right side. `reverse` changes
  // the arrays in place, and the code below relies on that: from here on `left` starts at the foot
  // and `right` at the top.
  d.path(
    `${line([...left.reverse(), ...head, ...right.reverse()])}Z`,
    d.fade([rock, mix(rock, light.mist, 0.3), mix(rock, light.mist, 0.85)]),
  )
  // the side away from the light, and its clefts
  const shade: Point[] = [[x + lean + half * 0.12, top - half * 0.2], ...right.slice(0, 6)]
  // Goes down the upper six points of the right edge and comes back up inside the rock, which
  // leaves a ragged strip of shade.
  d.path(
    `${line([...shade, [x + half * 0.35, shade.at(-1)?.[1] ?? top], [x + lean + half * 0.2, top + half * 2.4], [x + half * 0.42, top + half * 1.3]])}Z`,
    light.near,
    { opacity: 0.15 },
  )
  let clefts = ''
  for (let i = 0; i < 3; i++) {
    const at = x + lean + half * random.between(-0.4, 0.1)
    clefts += `M${int(at)} ${int(top + half * random.between(0.3, 1.6))}l${random.whole(-4, 4)} ${int(half * random.between(0.7, 1.5))}`
  }
  d.stroke(clefts, light.near, 1 + near * 2, { opacity: 0.2 })
  const green = mix(mix(light.leaf, light.near, 0.25), light.mist, 0.62 * (1 - near))
  // Returns only a piece of path, so all bushes of a rock can be joined and filled in one call.
  const bush = (bx: number, by: number, size: number) => {
    const s = (share: number) => int(size * share)
    return `M${int(bx - size)} ${int(by)}q${s(-0.2)} ${s(-0.6)} ${s(0.45)} ${s(-0.55)}q${s(0.2)} ${s(-0.7)} ${s(0.7)} ${s(-0.25)}q${s(0.6)} ${s(-0.3)} ${s(0.65)} ${s(0.35)}q${s(0.4)} ${s(0.2)} ${s(0.1)} ${s(0.5)}q${s(-0.9)} ${s(0.35)} ${s(-1.9)} ${s(-0.05)}Z`
  }
  let bushes = ''
  for (const [bx, by] of [...head, left.at(-1), left.at(-2), right.at(-1), left.at(-4), right.at(-3)] as Point[]) {
    bushes += bush(bx, by + half * 0.12, half * random.between(0.22, 0.42))
  }
  d.path(bushes, green)
}

const pillars: Scene = {
  hours: ['jade', 'sunrise', 'morning', 'ink', 'gold', 'rain'],
  draw(d, light, random) {
    const { width, height } = d
    sky(d, light, random, height * 0.5)
    // Where the group is tallest, as a share of the width.
    const crown = random.between(0.3, 0.7)
    for (let row = 0; row < 4; row++) {
      const count = [7, 5, 4, 2][row] as number
      for (let i = 0; i < count; i++) {
        // The two nearest rocks stand at the left and right edges and leave the view open. The
        // other rows spread theirs over equal slots.
        const share =
          row === 3
            ? ([random.between(0.02, 0.2), random.between(0.82, 0.98)][i] as number)
            : (i + random.between(0.2, 0.8)) / count
        // 1 at the crown, falling to 0 at two thirds of the width away. With the crown at 0.5, a
        // rock at 0.7 gets 0.7.
        const tall = 1 - Math.min(1, Math.abs(share - crown) * 1.5)
        const top = height * ([0.5, 0.56, 0.66, 0.52][row] as number) - height * tall * random.between(0.14, 0.3)
        pillar(
          d,
          light,
          random,
          width * share,
          top,
          width * random.between(0.026, 0.04) * (1 + row * 0.5),
          0.12 + row * 0.26,
        )
      }
      // After each row, so the next one rises out of the mist that hides the feet of this one.
      mist(d, height * (0.74 + row * 0.08), height * 0.12, light, 0.8, width * random.between(0.2, 0.8))
    }
    birds(d, width * 0.5, height * 0.16, 4, light.near, random)
  },
}

const flowers: Scene = {
  hours: ['spring', 'noon', 'morning', 'gold'],
  draw(d, light, random) {
    const { width, height } = d
    const sun = sky(d, light, random, height * 0.42)
    ranges(d, light, random, 3, 0.42, 0.56, sun, 1.3)
    village(d, width * 0.6, width * 0.86, height * 0.6, height * 0.06, light, random)
    const green = mix('#5fa84a', light.leaf, 0.4)
    const blooms = random.pick([
      ['#ffd23f', '#ffc21f'],
      ['#f58fb8', '#fbb7d0'],
      ['#a98be6', '#c7aef2'],
      ['#ffd23f', '#f58fb8', '#a98be6', '#ff8a70'],
    ])
    ground(d, knoll(d, random, height * 0.58, height * 0.57), d.fade([mix(green, light.mist, 0.35), green]))
    // Each row has a single colour. The palettes with two colours alternate from row to row, the
    // one with four repeats after four rows.
    rows(d, random, 0.6, 13, height * 0.075, 0.74, (row, near) => {
      const bloom = mix(blooms[row % blooms.length] as string, light.mist, 0.3 * (1 - near))
      return [mix(green, light.near, 0.2), bloom, mix(bloom, '#ffffff', 0.55)]
    })
    tree(
      d,
      width * random.between(0.1, 0.3),
      height * 0.66,
      height * 0.28,
      random.pick(['#f9a8c4', '#fbd0dc', green]),
      light,
    )
  },
}

const temple: Scene = {
  hours: ['violet', 'gold', 'ink', 'sunrise', 'snow', 'autumn'],
  draw(d, light, random) {
    const { width, height } = d
    const sun = sky(d, light, random, height * 0.5)
    ranges(d, light, random, 3, 0.5, 0.7, sun)
    // The pagoda stands on the side away from the sun.
    const x = width * (sun > width / 2 ? 0.32 : 0.68)
    const hill: Peak[] = [{ x, height: height * 0.24, width: width * 0.5 }]
    const ridge = outline(d, random, height * 0.92, hill, 0.8, 4, 12)
    // `y` grows downwards, so the smallest value is the summit.
    const top = Math.min(...ridge.map(([, y]) => y))
    // Stands 14 units below the summit and is drawn before the hill, which then covers its base.
    // Drawn afterwards, it would seem to float on the slope.
    pagoda(d, x, top + 14, height * 0.42, random.pick([5, 7]), light)
    range(d, light, random, ridge, { near: 0.85, trees: 20, veil: 0.2 })
    mist(d, height * 0.84, height * 0.06, light, 0.6)
    front(d, light, random, 1.0, 24)
  },
}

const ropeway: Scene = {
  hours: ['noon', 'morning', 'autumn', 'snow', 'gold'],
  draw(d, light, random) {
    const { width, height } = d
    const sun = sky(d, light, random, height * 0.5)
    ranges(d, light, random, 4, 0.5, 0.86, sun, 1.8)
    front(d, light, random, 0.97)
    const from: Point = [-10, height * 0.58]
    const to: Point = [width + 10, height * 0.16]
    const dark = mix(light.near, '#2c3140', 0.5)
    // A point on the cable: the straight line between the ends plus a sag, 25 units at the middle.
    const at = (t: number) =>
      [from[0] + (to[0] - from[0]) * t, from[1] + (to[1] - from[1]) * t + 100 * t * (1 - t)] as Point
    // The same curve as `at`: a control point 50 below the middle of the line gives a sag of `100
    // * t * (1 - t)`. The two numbers must change together, or the cabins will hang beside the
    // cable.
    d.stroke(
      `M${int(from[0])} ${int(from[1])}Q${int(width / 2)} ${int((from[1] + to[1]) / 2 + 50)} ${int(to[0])} ${int(to[1])}`,
      dark,
      2.4,
    )
    const cabin = random.pick(['#ea5140', '#f4a62a', '#1280e4', '#22b938'])
    // The cabins get smaller towards the upper end, which makes the cable lead into the distance.
    for (const [t, scale] of [
      [0.5, 1.25],
      [0.74, 0.95],
      [0.91, 0.7],
    ] as const) {
      const [x, y] = at(t)
      d.group({ transform: `translate(${int(x)} ${int(y)}) scale(${(scale * height) / 560})` }, () => {
        d.stroke('M0 0V22', dark, 3)
        d.path('M-24 22H24Q33 22 33 32V62Q33 74 22 74H-22Q-33 74-33 62V32Q-33 22-24 22Z', cabin)
        d.path('M-26 32H-3V52H-26ZM3 32H26V52H3Z', '#dff2fb')
      })
    }
  },
}

const snowfield: Scene = {
  hours: ['snow'],
  draw(d, light, random) {
    const { width, height } = d
    const sun = sky(d, light, random, height * 0.45)
    ranges(d, light, random, 3, 0.5, 0.66, sun, 1.7)
    // Drawn before the snow, which then covers the feet of the houses.
    village(d, width * 0.2, width * 0.72, height * 0.76, height * 0.095, light, random, true)
    ground(d, knoll(d, random, height * 0.77, height * 0.74), d.fade(['#ffffff', '#cfdeee']))
    // Three firs at the left, from 0.02 to 0.16 of the width, and three at the right, from 0.8 to
    // 0.96, so the village between them stays visible.
    for (let i = 0; i < 6; i++)
      fir(
        d,
        width * (i < 3 ? 0.02 + i * 0.07 : 0.8 + (i - 3) * 0.08),
        height * (0.84 + random.between(0, 0.1)),
        height * random.between(0.16, 0.3),
      )
    let flakes = ''
    // A line of no length, which shows as a dot as wide as the stroke when the caps are round.
    for (let i = 0; i < 70; i++) flakes += `M${random.whole(0, width)} ${random.whole(0, height)}h0`
    d.stroke(flakes, '#ffffff', 5, { opacity: 0.85 })
  },
}

/**
 * Three tiers from the bottom up, each narrower than the last. They start 0.27 of `size` apart and
 * are 0.46 tall, so each overlaps the one below, and the whole tree is exactly `size` high.
 */
function fir(d: Drawing, x: number, y: number, size: number) {
  for (let i = 0; i < 3; i++) {
    const half = size * (0.3 - i * 0.07)
    const foot = y - size * i * 0.27
    d.path(
      `M${int(x - half)} ${int(foot)}L${int(x)} ${int(foot - size * 0.46)}L${int(x + half)} ${int(foot)}Z`,
      '#4f7591',
    )
    // The snow begins 0.13 of `size` above the foot of the tier, where the tier is about 0.72 as
    // wide, so its outer corners meet the slanting edges.
    d.path(
      `M${int(x - half * 0.72)} ${int(foot - size * 0.13)}L${int(x)} ${int(foot - size * 0.46)}L${int(x + half * 0.72)} ${int(foot - size * 0.13)}L${int(x + half * 0.2)} ${int(foot - size * 0.2)}L${int(x - half * 0.15)} ${int(foot - size * 0.12)}Z`,
      '#f4f8fc',
    )
  }
}

const balloons: Scene = {
  hours: ['sunrise', 'morning', 'spring', 'gold'],
  draw(d, light, random) {
    const { width, height } = d
    const sun = sky(d, light, random, height * 0.55)
    ranges(d, light, random, 4, 0.6, 0.9, sun)
    front(d, light, random, 0.99, 16)
    const colours = ['#ea5140', '#f4b03a', '#1280e4', '#2bb673', '#f2788f', '#7a6bea']
    // One shift for all balloons: five of them take consecutive entries out of six colours, so no
    // two are alike.
    const shift = random.whole(0, 5)
    for (const [i, [x, y, size]] of (
      [
        [0.28, 0.3, 1],
        [0.66, 0.2, 0.7],
        [0.84, 0.42, 0.5],
        [0.48, 0.5, 0.42],
        [0.1, 0.56, 0.32],
      ] as const
    ).entries()) {
      const colour = colours[(i + shift) % colours.length] as string
      d.group(
        {
          transform: `translate(${int(width * (x + random.between(-0.04, 0.04)))} ${int(height * (y + random.between(-0.04, 0.04)))}) scale(${Math.round((size * height) / 5.6) / 100})`,
        },
        () => {
          // Three nested shapes in alternating colours make the stripes of the envelope, so the
          // widest has to come first.
          d.path('M0-84Q70-84 70-18 70 26 18 66H-18Q-70 26-70-18-70-84 0-84Z', colour)
          d.path('M0-84Q34-70 34-18 34 30 9 66H-9Q-34 30-34-18-34-70 0-84Z', mix(colour, '#ffffff', 0.55))
          d.path('M0-84Q12-60 12-18 12 30 4 66H-4Q-12 30-12-18-12-60 0-84Z', colour)
          d.stroke('M-16 66-11 92M16 66 11 92', mix(light.near, '#5a3a28', 0.5), 2.5)
          d.path('M-14 92H14L11 112H-11Z', '#9a6a40')
        },
      )
    }
  },
}

const festival: Scene = {
  hours: ['night'],
  draw(d, light, random) {
    const { width, height } = d
    const shore = height * 0.78
    sky(d, light, random, height * 0.4)
    const colours = ['#ffd15c', '#ff7a6b', '#7fd4ff', '#9be37c', '#f59be0']
    for (const [i, [x, y, size]] of (
      [
        [0.28, 0.26, 1],
        [0.66, 0.2, 1.15],
        [0.86, 0.38, 0.65],
        [0.48, 0.42, 0.6],
      ] as const
    ).entries()) {
      // The shift is drawn anew for each firework, so two of them may have the same colour.
      const colour = colours[(i + random.whole(0, 4)) % colours.length] as string
      const [cx, cy, r] = [
        width * (x + random.between(-0.05, 0.05)),
        height * (y + random.between(-0.03, 0.03)),
        height * 0.17 * size,
      ]
      d.circle(
        cx,
        cy,
        r * 1.5,
        d.glow([
          [colour, 0.35],
          [colour, 0],
        ]),
      )
      let rays = ''
      let sparks = ''
      for (let ray = 0; ray < 18; ray++) {
        // 0.349 radians is about 20 degrees, so 18 rays make a full circle.
        const [cos, sin] = [Math.cos(ray * 0.349), Math.sin(ray * 0.349)]
        const out = r * random.between(0.8, 1.1)
        // The end is lowered by a tenth of the radius and the control point is pulled in, which
        // makes the rays droop.
        rays += `M${int(cx + cos * r * 0.3)} ${int(cy + sin * r * 0.3)}Q${int(cx + cos * out * 0.8)} ${int(cy + sin * out * 0.75)} ${int(cx + cos * out)} ${int(cy + sin * out + r * 0.1)}`
        sparks += `M${int(cx + cos * out * 1.12)} ${int(cy + sin * out * 1.12 + r * 0.14)}h0`
      }
      d.stroke(rays, colour, 2.6 * size + 0.8, { opacity: 0.85 }).stroke(sparks, '#ffffff', 4.5)
    }
    water(d, shore, light, random, () => {
      village(d, -20, width + 10, shore, height * 0.11, light, random, true)
      d.rect(0, int(shore - 6), width, 6, mix('#8d8a82', light.near, 0.5))
    })
    let lamps = ''
    for (let i = 0; i < 16; i++)
      lamps += `M${random.whole(10, width - 10)} ${int(shore + random.between(16, height * 0.19))}h0`
    // The same points twice, first wide and faint, then small and bright, so each lamp has a halo.
    d.stroke(lamps, '#ff9d4d', 16, { opacity: 0.35 }).stroke(lamps, '#ffe19a', 6)
  },
}

const lotus: Scene = {
  hours: ['morning', 'jade', 'noon', 'spring', 'sunrise'],
  draw(d, light, random) {
    const { width, height } = d
    const shore = height * 0.52
    const sun = sky(d, light, random, shore)
    water(d, shore, light, random, () => {
      // The mist that `ranges` lays below its last base would reach past the shore, so everything
      // is held above it.
      d.within(`M0 0H${width}V${int(shore)}H0Z`, () => ranges(d, light, random, 3, 0.42, 0.52, sun))
      const x = width * random.between(0.3, 0.7)
      pagoda(d, x, shore, height * 0.2, 2, light)
      d.rect(int(x - width * 0.12), int(shore - 8), int(width * 0.24), 8, mix('#8d8a82', light.near, 0.4))
    })
    for (let row = 0; row < 4; row++) {
      const size = height * (0.035 + row * 0.026)
      const y = height * (0.63 + row * 0.115)
      // The bound may be a fraction, which rounds the number up: 9, 8, 6 and 5 leaves, fewer as
      // they get larger.
      for (let i = 0; i < 9 - row * 1.5; i++) {
        const x = width * ((i + random()) / (8.5 - row * 1.5))
        const at = y + random.between(-0.03, 0.03) * height
        const green = mix(light.leaf, random.pick([light.orb, light.near]), random.between(0.05, 0.3))
        // From the centre to the rim, around the long way and back, which leaves the open notch of
        // a lotus leaf. The arc is much wider than high because the leaf lies flat on the water.
        d.path(
          `M${int(x)} ${int(at)}L${int(x + size * 1.5)} ${int(at - size * 0.25)}A${int(size * 1.6)} ${int(size * 0.55)} 0 1 1 ${int(x + size * 1.1)} ${int(at - size * 0.4)}Z`,
          green,
        )
        // Drawn right after its leaf, so leaves and flowers that follow can overlap it.
        if (random() < 0.42)
          bloom(d, x - size * 0.2, at - size * 0.5, size * 0.95, random.pick(['#f58bab', '#f9b3c6', '#fff3f5']), green)
      }
    }
  },
}

function bloom(d: Drawing, x: number, y: number, size: number, colour: string, green: string) {
  // The stem comes first, so that the petals cover its upper end.
  d.stroke(`M${int(x)} ${int(y + size * 0.9)}V${int(y)}`, green, size * 0.1)
  // The sign of `way` picks the side and its size the spread. The pairs below go from the outer,
  // low petals to the inner, tall ones, and the middle petal closes them off.
  const petal = (way: number, tall: number) =>
    `M${int(x)} ${int(y)}Q${int(x + way * size * 1.1)} ${int(y - tall * size * 0.4)} ${int(x + way * size * 0.75)} ${int(y - tall * size)}Q${int(x)} ${int(y - tall * size * 0.8)} ${int(x)} ${int(y)}Z`
  d.path(petal(-1.3, 0.55) + petal(1.3, 0.55), mix(colour, '#d94f7d', 0.2))
  d.path(petal(-0.75, 0.95) + petal(0.75, 0.95), colour)
  d.path(
    `M${int(x)} ${int(y + 2)}Q${int(x - size * 0.5)} ${int(y - size * 0.6)} ${int(x)} ${int(y - size * 1.15)}Q${int(x + size * 0.5)} ${int(y - size * 0.6)} ${int(x)} ${int(y + 2)}Z`,
    mix(colour, '#ffffff', 0.35),
  )
}

/**
 * `satisfies` checks every entry against `Scene` but keeps the exact keys. With a type annotation
 * instead, `Subject` would be just `string`.
 */
export const scenes = {
  ridges,
  lake,
  terraces,
  town,
  waterfall,
  temple,
  karst,
  tea,
  pillars,
  bridge,
  bamboo,
  flowers,
  ropeway,
  lotus,
  balloons,
  festival,
  snowfield,
} satisfies Record<string, Scene>
export type Subject = keyof typeof scenes
