import { curve, line, mix, type Dice, type Drawing, type Point } from './draw'
import { coveredBridge, lanterns, pagoda, village } from './houses'
import type { Hour, Light } from './light'
import { birds, ground, knoll, mist, outline, peaks, pine, range, sky, tree, water, type Peak } from './nature'

const int = Math.round

interface Scene {
  /** Hours at which this view is at its best. */
  hours: Hour[]
  draw: (d: Drawing, light: Light, dice: Dice) => void
}

/** Ranges one behind the other, from `first` (share of the height) down to `last`. */
function ranges(
  d: Drawing,
  light: Light,
  dice: Dice,
  count: number,
  first: number,
  last: number,
  sun: number,
  bend = 1.5,
) {
  const crown = dice.between(0.3, 0.7)
  for (let i = 0; i < count; i++) {
    const depth = i / Math.max(1, count - 1)
    const base = d.height * (first + (last - first) * depth)
    const tops = peaks(d, dice, 3 + (i % 3), d.height * (0.3 - 0.1 * depth), i % 2 ? 1 - crown : crown)
    const ridge = outline(d, dice, base, tops, bend, 5 + 7 * depth)
    range(d, light, dice, ridge, {
      near: 0.08 + 0.7 * depth,
      sun: depth < 0.9 ? sun : undefined,
      veil: 0.85 - 0.2 * depth,
    })
    mist(d, base + d.height * 0.07, d.height * 0.07, light, 0.55, d.width * dice.between(0.2, 0.8))
  }
}

/** A slope with firs in front of everything. */
function front(d: Drawing, light: Light, dice: Dice, y: number, trees = 20) {
  const ridge = outline(d, dice, d.height * y, peaks(d, dice, 2, d.height * 0.09), 1, 6, 14)
  range(d, light, dice, ridge, { near: 1, trees, veil: 0.12 })
}

function boat(d: Drawing, x: number, y: number, scale: number, light: Light) {
  const dark = mix(light.near, '#2b2320', 0.5)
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
  draw(d, light, dice) {
    const sun = sky(d, light, dice, d.height * 0.55)
    ranges(d, light, dice, 5, 0.5, 0.88, sun)
    front(d, light, dice, 0.98)
    const left = sun > d.width / 2
    pine(d, d.width * (left ? 0.1 : 0.9), d.height * 0.98, d.height / 420, light, dice, left ? 1 : -1)
    birds(d, d.width * 0.5, d.height * 0.25, 5, light.near, dice)
  },
}

const lake: Scene = {
  hours: ['morning', 'noon', 'violet', 'autumn', 'snow', 'night', 'sunrise'],
  draw(d, light, dice) {
    const shore = d.height * 0.64
    const sun = sky(d, light, dice, shore)
    water(d, shore, light, dice, () => {
      for (const [base, height, near, trees] of [
        [0.62, 0.34, 0.15, 0],
        [0.63, 0.2, 0.45, 0],
        [0.645, 0.07, 0.8, 13],
      ] as const) {
        const ridge = outline(
          d,
          dice,
          d.height * base,
          peaks(d, dice, near > 0.7 ? 2 : 4, d.height * height),
          near > 0.7 ? 0.8 : 1.4,
          6,
        )
        d.within(`M0 0H${d.width}V${int(shore)}H0Z`, () =>
          range(d, light, dice, ridge, { near, trees, sun: trees ? undefined : sun, veil: 0.6 }),
        )
      }
    })
    mist(d, shore, d.height * 0.035, light, 0.7)
    boat(d, d.width * dice.between(0.34, 0.66), d.height * 0.8, d.height / 560, light)
  },
}

const karst: Scene = {
  hours: ['jade', 'sunrise', 'rain', 'morning', 'ink', 'gold'],
  draw(d, light, dice) {
    const shore = d.height * 0.7
    sky(d, light, dice, shore * 0.8)
    water(d, shore, light, dice, () => {
      for (let row = 0; row < 3; row++) {
        const count = 4 - row
        const tops: Peak[] = Array.from({ length: count }, (_, i) => ({
          x: d.width * ((i + dice.between(0.15, 0.85)) / count) * (row === 2 && i ? 1.1 : 1),
          height: d.height * dice.between(0.22, 0.42) * (1 - row * 0.12),
          width: d.width * dice.between(0.085, 0.13) * (1 + row * 0.25),
        }))
        const ridge = outline(d, dice, shore - 2, tops, 0.42, 3, 6)
        d.within(`M0 0H${d.width}V${int(shore)}H0Z`, () =>
          range(d, light, dice, ridge, { near: 0.12 + row * 0.3, veil: 0.75 - row * 0.1, trees: row === 2 ? 8 : 0 }),
        )
        if (row < 2) mist(d, shore - d.height * 0.05, d.height * 0.06, light, 0.7)
      }
    })
    boat(d, d.width * dice.between(0.3, 0.7), d.height * 0.84, (d.height / 560) * 0.9, light)
  },
}

const terraces: Scene = {
  hours: ['morning', 'spring', 'sunrise', 'gold', 'noon', 'autumn'],
  draw(d, light, dice) {
    const sun = sky(d, light, dice, d.height * 0.4)
    ranges(d, light, dice, 2, 0.36, 0.44, sun)
    const swing = dice.between(0.6, 1.3)
    const phase = dice.between(0, 6)
    const steps = 13
    for (let i = 0; i < steps; i++) {
      const depth = i / (steps - 1)
      const points = Array.from({ length: 15 }, (_, k): Point => {
        const x = (k / 14) * (d.width + 40) - 20
        const wave =
          Math.sin((x / d.width) * 5 * swing + phase + depth * 1.2) * (12 + 42 * depth) +
          Math.sin((x / d.width) * 11 + phase * 2 + i) * 5
        return [x, d.height * (0.42 + 0.58 * depth ** 1.25) + wave * (d.height / 560)]
      })
      const wet = (i + int(phase)) % 3 === 0
      const green = mix(
        mix(light.leaf, light.far, 0.55 * (1 - depth)),
        i % 2 ? '#d8d36a' : light.near,
        i % 2 ? 0.28 : 0.16,
      )
      const fill = wet ? d.fade([mix(light.sky[1], light.orb, 0.35), mix(light.sky[1], light.water, 0.5)]) : green
      d.path(`${curve(points)}V${d.height}H-20Z`, fill)
      d.stroke(curve(points), mix(light.near, light.leaf, 0.35), 1.5 + 2.5 * depth, { opacity: 0.6 })
    }
    village(d, d.width * 0.58, d.width * 0.8, d.height * 0.5, d.height * 0.045, light, dice, true)
  },
}

const waterfall: Scene = {
  hours: ['morning', 'noon', 'jade', 'spring', 'rain', 'autumn'],
  draw(d, light, dice) {
    const { width, height } = d
    const sun = sky(d, light, dice, height * 0.35)
    ranges(d, light, dice, 2, 0.38, 0.46, sun)
    const middle = width * dice.between(0.42, 0.58)
    const half = width * dice.between(0.07, 0.12)
    const top = height * 0.3
    const cliff = mix(light.near, light.far, 0.3)
    const side = (way: number) => {
      const points: Point[] = []
      for (let i = 0; i < 8; i++)
        points.push([
          middle + way * (half + i * width * 0.085 + dice.between(-8, 8)),
          top + (i % 2 ? -1 : 1) * dice.between(0, 14) - i * height * 0.022,
        ])
      return `${line(points)}V${height}H${int(middle + way * half)}Z`
    }
    for (const way of [-1, 1]) {
      const face = side(way)
      d.path(face, d.fade([mix(cliff, light.leaf, 0.25), cliff, mix(cliff, light.near, 0.6)]))
      let cracks = ''
      for (let i = 0; i < 9; i++)
        cracks += `M${int(middle + way * (half + dice.between(14, width * 0.45)))} ${int(top + dice.between(20, 90))}l${dice.whole(-8, 8)} ${dice.whole(40, 120)}l${dice.whole(-10, 10)} ${dice.whole(20, 60)}`
      d.stroke(cracks, light.near, 3, { opacity: 0.28 })
    }
    d.rect(
      int(middle - half - 3),
      int(top + 4),
      int(half * 2 + 6),
      height,
      d.fade(['#ffffff', mix('#ffffff', light.water, 0.3), '#ffffff']),
    )
    let threads = ''
    for (let i = 0; i < 12; i++)
      threads += `M${int(middle + dice.between(-half, half))} ${int(top + dice.between(10, 120))}v${dice.whole(40, 170)}`
    d.stroke(threads, light.water, 3, { opacity: 0.55 })
    const pool = height * 0.82
    d.ellipse(
      middle,
      height * 0.95,
      width * 0.62,
      height * 0.15,
      d.fade([mix(light.water, '#ffffff', 0.5), light.water]),
    )
    d.ellipse(
      middle,
      pool,
      half * 3.4,
      height * 0.09,
      d.glow([
        ['#ffffff', 0.95],
        ['#ffffff', 0.5],
        ['#ffffff', 0],
      ]),
    )
    for (const way of [-1, 1]) {
      for (let i = 0; i < 4; i++)
        tree(
          d,
          middle + way * (half * 1.9 + i * width * 0.1 + dice.between(0, 20)),
          height * (0.86 + i * 0.045),
          height * dice.between(0.16, 0.24),
          i % 2 ? light.leaf : mix(light.leaf, light.near, 0.4),
          light,
        )
    }
  },
}

const bamboo: Scene = {
  hours: ['morning', 'noon', 'jade', 'spring', 'gold'],
  draw(d, light, dice) {
    const { width, height } = d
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
    const way = width * dice.between(0.4, 0.6)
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
        let x = ((i + dice.between(0.1, 0.9)) / count) * width
        const clear = width * (0.1 + row * 0.07)
        if (Math.abs(x - way) < clear) x = way + Math.sign(x - way || 1) * (clear + dice.between(0, 40))
        const foot = height * (0.66 + row * 0.14)
        const lean = dice.between(-16, 16)
        stems.push(`M${int(x)} ${int(foot)}Q${int(x)} ${int(foot / 2)} ${int(x + lean)}-10`)
        for (let y = foot - 30; y > 0; y -= 46 + row * 18)
          nodes += `M${int(x + lean * (1 - y / foot) ** 2 - 4 - row * 2)} ${int(y)}h${8 + row * 4}`
        for (let k = 0; k < 4; k++) {
          const lx = int(x + dice.between(-20, 20))
          const ly = int(dice.between(0, height * 0.34))
          const s = 16 + row * 9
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
  draw(d, light, dice) {
    const shore = d.height * 0.72
    const sun = sky(d, light, dice, d.height * 0.4)
    ranges(d, light, dice, 2, 0.44, 0.56, sun)
    water(d, shore, light, dice, () => {
      village(d, -20, d.width + 10, shore, d.height * 0.13, light, dice, dice() < 0.5)
      d.rect(0, int(shore - 7), d.width, 7, mix('#8d8a82', light.near, 0.4))
    })
    if (light.night || light.sky[0] === '#3f3f86')
      lanterns(d, -10, d.height * 0.1, d.width + 10, d.height * 0.06, 7, d.height * 0.03)
    else boat(d, d.width * dice.between(0.3, 0.7), d.height * 0.87, (d.height / 560) * 0.9, light)
  },
}

const bridge: Scene = {
  hours: ['morning', 'autumn', 'gold', 'jade', 'spring', 'night'],
  draw(d, light, dice) {
    const shore = d.height * 0.72
    const sun = sky(d, light, dice, d.height * 0.45)
    ranges(d, light, dice, 3, 0.46, 0.66, sun)
    water(d, shore, light, dice, () => {
      coveredBridge(d, d.width * 0.1, d.width * 0.9, shore - d.height * 0.115, light)
    })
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
        mix(light.leaf, light.near, dice.between(0, 0.4)),
        light,
      )
  },
}

const tea: Scene = {
  hours: ['morning', 'spring', 'jade', 'noon', 'sunrise'],
  draw(d, light, dice) {
    const { width, height } = d
    const sun = sky(d, light, dice, height * 0.4)
    ranges(d, light, dice, 3, 0.38, 0.54, sun, 1.2)
    const vanish = width * dice.between(0.25, 0.75)
    ground(d, knoll(d, dice, height * 0.54, height * 0.5), d.fade([mix(light.leaf, light.mist, 0.4), light.leaf]))
    const rows = 15
    for (let i = 0; i < rows; i++) {
      const share = i / (rows - 1) - 0.5
      const top: Point = [vanish + share * width * 0.75, height * (0.55 + 0.02 * Math.cos(share * 5))]
      const foot = vanish + share * width * 3.6
      const bend = share * width * 0.5
      const wide = width * 0.085
      d.path(
        `M${int(top[0] - 7)} ${int(top[1])}Q${int(top[0] + bend - wide * 0.4)} ${int(height * 0.68)} ${int(foot - wide)} ${height + 10}H${int(foot + wide)}Q${int(top[0] + bend + wide * 0.4)} ${int(height * 0.68)} ${int(top[0] + 7)} ${int(top[1])}Z`,
        d.fade([mix(light.leaf, light.orb, 0.25), mix(light.leaf, light.near, 0.45)]),
      )
    }
    village(d, width * 0.06, width * 0.2, height * 0.56, height * 0.05, light, dice)
    tree(d, width * 0.84, height * 0.62, height * 0.22, light.leaf, light)
  },
}

const pillars: Scene = {
  hours: ['jade', 'sunrise', 'morning', 'ink', 'gold', 'rain'],
  draw(d, light, dice) {
    const { width, height } = d
    sky(d, light, dice, height * 0.5)
    for (let row = 0; row < 4; row++) {
      const near = 0.1 + row * 0.24
      const colour = mix(mix(light.far, light.near, near), '#a98a6a', light.night ? 0 : 0.22 * near)
      const count = 6 - row
      for (let i = 0; i < count; i++) {
        const x = width * ((i + dice.between(0.1, 0.9)) / count)
        const half = width * dice.between(0.028, 0.055) * (1 + row * 0.42)
        const top = height * (dice.between(0.14, 0.42) + row * 0.09)
        const left: Point[] = []
        const right: Point[] = []
        for (let y = top, k = 0; y < height; y += height * 0.07, k++) {
          left.push([x - half * (0.72 + 0.045 * k + dice.between(0, 0.22)), y])
          right.unshift([x + half * (0.72 + 0.045 * k + dice.between(0, 0.22)), y + 9])
        }
        const body = `${line([...left, [left.at(-1)?.[0] ?? x, height], [right[0]?.[0] ?? x, height], ...right])}Z`
        d.path(body, d.fade([colour, mix(colour, light.mist, 0.35), mix(colour, light.mist, 0.8)]))
        d.path(
          `M${int(x + half * 0.15)} ${int(top + 5)}l${int(half * 0.5)} 6l${int(half * 0.2)} ${int(height * 0.3)}l${-int(half * 0.5)}${-int(height * 0.1)}Z`,
          light.near,
          { opacity: 0.16 },
        )
        const green = mix(mix(light.leaf, light.near, 0.3), light.far, 1 - near * 0.9)
        const firs = wreath(x, top + 6, half * 0.95, 10 + row * 5, dice)
        d.path(firs, green)
      }
      mist(d, height * (0.7 + row * 0.09), height * 0.12, light, 0.75, width * dice.between(0.2, 0.8))
    }
    birds(d, width * 0.5, height * 0.16, 4, light.near, dice)
  },
}

/** A row of firs on a rock's head. */
function wreath(x: number, y: number, half: number, size: number, dice: Dice) {
  let path = `M${int(x - half)} ${int(y + 4)}`
  const count = Math.max(3, Math.round((half * 2.2) / (size * 0.55)))
  for (let i = 0; i < count; i++) {
    const wide = (half * 2) / count
    const high = size * dice.between(0.7, 1.35)
    path += `l${(wide / 2).toFixed(1)} ${-int(high)}l${(wide / 2).toFixed(1)} ${int(high)}`
  }
  return `${path}l${-int(half * 0.5)} 9h${-int(half)}Z`
}

const flowers: Scene = {
  hours: ['spring', 'noon', 'morning', 'gold'],
  draw(d, light, dice) {
    const { width, height } = d
    const sun = sky(d, light, dice, height * 0.42)
    ranges(d, light, dice, 3, 0.42, 0.56, sun, 1.3)
    village(d, width * 0.6, width * 0.86, height * 0.6, height * 0.06, light, dice)
    const bloom = dice.pick(['#ffd23f', '#ffd23f', '#f59ac0', '#b48be0', '#ff8a70'])
    for (let row = 0; row < 4; row++) {
      const y = height * (0.58 + row * 0.1)
      const colour = mix(mix(light.leaf, bloom, 0.66 - row * 0.06), light.mist, 0.25 - row * 0.08)
      ground(
        d,
        knoll(d, dice, y + dice.between(-12, 12), y + dice.between(-12, 12)),
        d.fade([colour, mix(colour, light.leaf, 0.55)]),
      )
      let dots = ''
      for (let i = 0; i < 46; i++) dots += `M${dice.whole(0, width)} ${int(y + 16 + dice.between(0, height * 0.1))}h0`
      d.stroke(dots, row % 2 ? mix(bloom, '#ffffff', 0.4) : bloom, 4 + row * 3.2)
    }
    tree(d, width * dice.between(0.1, 0.25), height * 0.7, height * 0.3, mix(bloom, '#ffffff', 0.25), light)
  },
}

const temple: Scene = {
  hours: ['violet', 'gold', 'ink', 'sunrise', 'snow', 'autumn'],
  draw(d, light, dice) {
    const { width, height } = d
    const sun = sky(d, light, dice, height * 0.5)
    ranges(d, light, dice, 3, 0.5, 0.7, sun)
    const x = width * (sun > width / 2 ? 0.32 : 0.68)
    const hill: Peak[] = [{ x, height: height * 0.24, width: width * 0.5 }]
    const ridge = outline(d, dice, height * 0.92, hill, 0.8, 4, 12)
    const top = Math.min(...ridge.map(([, y]) => y))
    pagoda(d, x, top + 14, height * 0.42, dice.pick([5, 7]), light)
    range(d, light, dice, ridge, { near: 0.85, trees: 20, veil: 0.2 })
    mist(d, height * 0.84, height * 0.06, light, 0.6)
    front(d, light, dice, 1.0, 24)
  },
}

const ropeway: Scene = {
  hours: ['noon', 'morning', 'autumn', 'snow', 'gold'],
  draw(d, light, dice) {
    const { width, height } = d
    const sun = sky(d, light, dice, height * 0.5)
    ranges(d, light, dice, 4, 0.5, 0.86, sun, 1.8)
    front(d, light, dice, 0.97)
    const from: Point = [-10, height * 0.58]
    const to: Point = [width + 10, height * 0.16]
    const dark = mix(light.near, '#2c3140', 0.5)
    const at = (t: number) =>
      [from[0] + (to[0] - from[0]) * t, from[1] + (to[1] - from[1]) * t + 100 * t * (1 - t)] as Point
    d.stroke(
      `M${int(from[0])} ${int(from[1])}Q${int(width / 2)} ${int((from[1] + to[1]) / 2 + 50)} ${int(to[0])} ${int(to[1])}`,
      dark,
      2.4,
    )
    const cabin = dice.pick(['#ea5140', '#f4a62a', '#1280e4', '#22b938'])
    for (const [t, scale] of [
      [0.24, 1.25],
      [0.56, 0.95],
      [0.83, 0.7],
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
  draw(d, light, dice) {
    const { width, height } = d
    const sun = sky(d, light, dice, height * 0.45)
    ranges(d, light, dice, 3, 0.5, 0.66, sun, 1.7)
    village(d, width * 0.2, width * 0.72, height * 0.76, height * 0.095, light, dice, true)
    ground(d, knoll(d, dice, height * 0.77, height * 0.74), d.fade(['#ffffff', '#cfdeee']))
    for (let i = 0; i < 6; i++)
      fir(
        d,
        width * (i < 3 ? 0.02 + i * 0.07 : 0.8 + (i - 3) * 0.08),
        height * (0.84 + dice.between(0, 0.1)),
        height * dice.between(0.16, 0.3),
      )
    let flakes = ''
    for (let i = 0; i < 70; i++) flakes += `M${dice.whole(0, width)} ${dice.whole(0, height)}h0`
    d.stroke(flakes, '#ffffff', 5, { opacity: 0.85 })
  },
}

function fir(d: Drawing, x: number, y: number, size: number) {
  for (let i = 0; i < 3; i++) {
    const half = size * (0.3 - i * 0.07)
    const foot = y - size * i * 0.27
    d.path(
      `M${int(x - half)} ${int(foot)}L${int(x)} ${int(foot - size * 0.46)}L${int(x + half)} ${int(foot)}Z`,
      '#4f7591',
    )
    d.path(
      `M${int(x - half * 0.72)} ${int(foot - size * 0.13)}L${int(x)} ${int(foot - size * 0.46)}L${int(x + half * 0.72)} ${int(foot - size * 0.13)}L${int(x + half * 0.2)} ${int(foot - size * 0.2)}L${int(x - half * 0.15)} ${int(foot - size * 0.12)}Z`,
      '#f4f8fc',
    )
  }
}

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
  snowfield,
} satisfies Record<string, Scene>
export type Subject = keyof typeof scenes
