/*
 * Paints a dish on a table, seen from above. `meal` lays the table, the shadow and the plate, then
 * moves the origin to the middle of the plate and lets an entry of `dishes` paint the food around
 * 0, 0, before it adds chopsticks and a small bowl. Most food is made by `spots`, which scatters
 * positions, and `strew`, which stamps one shape on each. Later shapes cover earlier ones, and the
 * shared generator makes the result depend on the order of the rolls.
 */
import { mix, type Drawing, type Random } from './draw'

/**
 * Whole units keep the path texts short.
 */
const int = Math.round
const tables = ['#c58b5a', '#8a5a3c', '#e8dcc6', '#dfe7e4', '#47505c', '#f0e2cf', '#b9d0c3', '#a9694a']

/** Returns positions that are spread evenly over the plate. The golden angle leaves no gaps. */
function spots(random: Random, count: number, radius: number): [x: number, y: number, turn: number][] {
  // With one roll here and one for each place, a call uses count + 1 rolls, even where the caller
  // ignores the turn.
  const start = random.between(0, 6)
  return Array.from({ length: count }, (_, i) => {
    // The square root gives each place the same area; without it they would crowd in the middle.
    // Four places in a radius of 100 lie 35, 61, 79 and 94 from the middle, so none reaches the
    // radius itself.
    const away = radius * Math.sqrt((i + 0.5) / count)
    const angle = start + i * 2.39996
    return [int(Math.cos(angle) * away), int(Math.sin(angle) * away), random.whole(0, 359)]
  })
}

type Place = [x: number, y: number, turn: number]

/** The same small shape in many places. */
function strew(d: Drawing, places: Place[], shape: string, fill: string, more: Record<string, string | number> = {}) {
  // The group carries the colour, so it isn't repeated for each shape. A shape turns around its
  // own 0, 0 before it is moved, and so has to be drawn around that point.
  d.group({ fill, ...more }, () => {
    for (const [x, y, turn] of places) d.shape('path', { d: shape, transform: `translate(${x} ${y}) rotate(${turn})` })
  })
}

const leaf = 'M-15 0Q0-13 17 0 0 11-15 0Z'
/**
 * The inner circle runs the opposite way to the outer one and cuts a hole into it.
 */
const ring = 'M-5 0a5 5 0 1 0 10 0a5 5 0 1 0-10 0ZM-2 0a2 2 0 1 1 4 0a2 2 0 1 1-4 0Z'
const chili = 'M-16-3Q0-9 15 2 17 5 13 5 0 5-16-3Z'

const scallions = (d: Drawing, random: Random, radius: number, count = 16) =>
  strew(d, spots(random, count, radius), ring, '#6cbf4b', { 'fill-rule': 'evenodd' })

/** The food in the dish. `r` is its radius. */
export const dishes = {
  /** Rice noodles in red broth. */
  noodles: (d, random, r) => {
    d.circle(0, 0, r, d.glow(['#f0953f', '#dd5f2a', '#b93f1d']))
    let noodles = ''
    // Thirteen strands, 0.085 of the radius apart. At a radius of 165 they run from x -102 to 96
    // and from y -91 to 78, which keeps them inside the bowl.
    for (let i = 0; i < 13; i++) {
      const y = -r * 0.55 + i * r * 0.085
      noodles += `M${int(-r * 0.62)} ${int(y)}q${int(r * 0.3)} ${random.whole(-26, 26)} ${int(r * 0.6)} 0t${int(r * 0.6)} ${random.whole(-6, 12)}`
    }
    // The same path is drawn twice: the thin darker line on top runs along the middle of each
    // strand and makes it look round.
    d.stroke(noodles, '#fdf0d2', 7)
    d.stroke(noodles, '#ecd3a0', 1.6)
    strew(d, spots(random, 5, r * 0.5), 'M-26-14Q0-24 26-12 30 8 20 16-4 22-26 12-32 0-26-14Z', '#9c4f33')
    egg(d, r * 0.42, -r * 0.34, r * 0.25)
    strew(d, spots(random, 5, r * 0.8), leaf, '#4fa23c')
    scallions(d, random, r * 0.8)
  },
  /** Fish in sour soup. */
  fish: (d, random, r) => {
    d.circle(0, 0, r, d.glow(['#f7b64c', '#ee8730', '#d8612a']))
    strew(d, spots(random, 9, r * 0.82), 'M-15 0a15 15 0 1 0 30 0a15 15 0 1 0-30 0Z', '#e8452f')
    d.path(
      `M${int(-r * 0.78)} 4Q${int(-r * 0.3)} ${int(-r * 0.5)} ${int(r * 0.42)} ${int(-r * 0.06)}L${int(r * 0.82)} ${int(-r * 0.28)}Q${int(r * 0.68)} 4 ${int(r * 0.82)} ${int(r * 0.26)}L${int(r * 0.42)} ${int(r * 0.1)}Q${int(-r * 0.3)} ${int(r * 0.46)} ${int(-r * 0.78)} 4Z`,
      d.fade(['#b9c4c2', '#f2f1e6', '#d9d8c6']),
    )
    d.stroke(
      `M${int(-r * 0.24)} ${int(-r * 0.2)}q14 ${int(r * 0.2)}-2 ${int(r * 0.4)}M${int(-r * 0.02)} ${int(-r * 0.2)}q14 ${int(r * 0.2)}-2 ${int(r * 0.38)}M${int(r * 0.18)} ${int(-r * 0.14)}q10 ${int(r * 0.14)}-2 ${int(r * 0.28)}`,
      '#94a09c',
      4,
    )
    // The eye belongs to the left end of the fish, as the tail fin is on the right.
    d.circle(int(-r * 0.56), -4, 6, '#2f3432')
    strew(d, spots(random, 8, r * 0.75), leaf, '#5aab3f')
    strew(d, spots(random, 7, r * 0.85), chili, '#d32a22')
  },
  /** Dumplings. */
  dumplings: (d, random, r) => {
    d.circle(0, 0, r, '#fbfaf5')
    for (const [x, y] of spots(random, 9, r * 0.72)) {
      // Turns the pleated edge outwards. For a dumpling at 100, 0 the angle is 0 and the turn 90,
      // which points its upper side to the right, away from the middle.
      const turn = int((Math.atan2(y, x) * 180) / Math.PI) + 90
      d.group({ transform: `translate(${x} ${y}) rotate(${turn})` }, () => {
        d.path('M-42 14Q-40-26 0-28T42 14Q0 26-42 14Z', d.fade(['#fff8e6', '#f0d9ac']))
        d.stroke('M-36 2q6-14 12-2 6-16 12-3 6-16 12-3 6-16 12 0 6-12 11 2', '#d9b780', 3)
      })
    }
    scallions(d, random, r * 0.85, 12)
  },
  /** Chicken with chillies. */
  chicken: (d, random, r) => {
    d.circle(0, 0, r, '#f3e4cf')
    strew(d, spots(random, 26, r * 0.82), 'M-21-9Q-4-21 17-11 27 5 11 15-12 20-22 7Z', '#c9702f')
    strew(d, spots(random, 15, r * 0.76), 'M-13-7Q-2-14 11-7 16 4 6 10-8 11-14 4Z', '#e39a4a')
    strew(d, spots(random, 24, r * 0.85), chili, '#d7261f')
    strew(d, spots(random, 9, r * 0.8), leaf, '#5aab3f')
  },
  /** Greens. */
  greens: (d, random, r) => {
    d.circle(0, 0, r, '#f5f3e4')
    // The leaves stay further inside than other food because they are long: the outermost place is
    // 107 from the middle and a leaf reaches about 59 beyond it, roughly to the rim at 165.
    for (const [x, y, turn] of spots(random, 13, r * 0.66)) {
      d.group({ transform: `translate(${x} ${y}) rotate(${turn})` }, () => {
        d.path('M-6 2Q-20-34 10-58 44-52 46-22 44 4 6 8Z', random.pick(['#3f9a3f', '#57b04a', '#2f8440']))
        d.stroke('M0 4Q10-22 28-42M8-16 26-18', '#cfeab0', 4)
      })
    }
    strew(d, spots(random, 9, r * 0.7), 'M-8-5Q0-11 8-5 9 4 0 8-10 5-8-5Z', '#fdf6df')
    strew(d, spots(random, 5, r * 0.7), chili, '#e0382a')
  },
  /** Rice with sausage, egg and vegetables. */
  rice: (d, random, r) => {
    d.circle(0, 0, r, '#fffdf6')
    strew(d, spots(random, 60, r * 0.92), 'M-5 0Q0-4 5 0 0 4-5 0Z', '#e8e0cd')
    // The slices are scattered around the middle and then moved left, the greens below to the
    // lower right. That leaves the upper right for the egg.
    strew(
      d,
      spots(random, 9, r * 0.5).map(([x, y, turn]): Place => [x - int(r * 0.3), y + int(r * 0.12), turn]),
      'M-19 0a19 12 0 1 0 38 0a19 12 0 1 0-38 0Z',
      '#b9372c',
    )
    strew(
      d,
      spots(random, 8, r * 0.34).map(([x, y, turn]): Place => [x + int(r * 0.44), y + int(r * 0.36), turn]),
      leaf,
      '#4a9f3a',
    )
    egg(d, r * 0.32, -r * 0.36, r * 0.34)
    scallions(d, random, r * 0.85, 14)
  },
  /** Mushrooms in broth. */
  mushrooms: (d, random, r) => {
    d.circle(0, 0, r, d.glow(['#f3cf84', '#e0a94f', '#c4873a']))
    for (const [x, y, turn] of spots(random, 11, r * 0.74)) {
      // The remainder limits the tilt to 59 degrees, so no mushroom stands on its head. A turn of
      // 359 becomes 59.
      d.group({ transform: `translate(${x} ${y}) rotate(${turn % 60} )` }, () => {
        d.path('M-9 0Q-12 30 0 32T9 0Z', '#f6e6c8')
        d.path('M-30 4Q-28-26 0-28T30 4Q0 14-30 4Z', random.pick(['#8b5634', '#a8693d', '#d9b98a']))
        d.path('M-14-14q6-6 12-5', 'none', {
          stroke: '#ffffff',
          'stroke-width': 4,
          'stroke-linecap': 'round',
          opacity: 0.4,
        })
      })
    }
    strew(d, spots(random, 12, r * 0.85), 'M-8-4Q0-9 8-4 9 4 0 7-9 4-8-4Z', '#d8352a')
    scallions(d, random, r * 0.85, 14)
  },
  /** Sweet rice balls. */
  sweets: (d, random, r) => {
    d.circle(0, 0, r, d.glow(['#fdf1d3', '#f6dca6']))
    const colours = ['#ffffff', '#f7b7c2', '#cfe8a9', '#c9b3e6', '#ffe08a']
    for (const [x, y] of spots(random, 16, r * 0.76)) {
      d.circle(x, y, int(r * 0.155), random.pick(colours))
      // The highlight sits at the upper left of each ball, whatever its place, so the light seems
      // to come from one side.
      d.ellipse(x - 8, y - 10, 8, 5, '#ffffff', { opacity: 0.75 })
    }
    strew(d, spots(random, 16, r * 0.88), 'M-5 0Q0-5 5 0 0 5-5 0Z', '#d9452f')
    strew(d, spots(random, 9, r * 0.9), 'M-9 0Q0-7 9 0 0 6-9 0Z', '#f2a531')
  },
} satisfies Record<string, (d: Drawing, random: Random, r: number) => void>

function egg(d: Drawing, x: number, y: number, r: number) {
  // The four bends add up to zero, across as 1.1 + 0.8 - 1 - 0.9, so the outline ends where it
  // began. In the third bend only the minus sign separates two numbers, so `r` must be positive
  // and not round to 0.
  d.path(
    `M${int(x - r)} ${int(y)}q${int(r * 0.1)} ${int(-r * 1.1)} ${int(r * 1.1)} ${int(-r * 0.9)}q${int(r * 1.1)} ${int(r * 0.1)} ${int(r * 0.8)} ${int(r)}q${int(r * 0.1)} ${int(r)}${int(-r)} ${int(r * 0.9)}q${int(-r)} ${int(-r * 0.1)} ${int(-r * 0.9)} ${int(-r)}Z`,
    '#fffdf7',
  )
  d.circle(int(x + r * 0.02), int(y), int(r * 0.46), d.glow(['#ffd35a', '#fbb02d']))
}

/** A dish on a table, seen from above. */
export function meal(d: Drawing, random: Random, dish: keyof typeof dishes, number: number) {
  const { width, height } = d
  // Steps of three through eight tables: the numbers 1, 2 and 3 get the entries 3, 6 and 1, and
  // eight numbers in a row use them all. With nine tables, only three would ever appear.
  const table = tables[(number * 3) % tables.length] as string
  const dark = table === '#47505c'
  d.rect(0, 0, width, height, table)
  // These colours, like the one for `dark`, must match their entries in `tables`. A brown changed
  // only there would get a runner instead of boards.
  if (['#c58b5a', '#8a5a3c', '#a9694a'].includes(table)) {
    let boards = ''
    // At a height of 560 the seams lie at 93, 205, 317, 429 and 541.
    for (let y = height / 6; y < height; y += height / 5) boards += `M0 ${int(y)}H${width}`
    d.stroke(boards, mix(table, '#3a2416', 0.35), 3)
    let grain = ''
    for (let i = 0; i < 16; i++)
      grain += `M${random.whole(0, width)} ${random.whole(0, height)}h${random.whole(40, 150)}`
    d.stroke(grain, mix(table, '#3a2416', 0.25), 2, { opacity: 0.6 })
  } else {
    // a woven runner
    const cloth = mix(
      table,
      dark ? '#ffffff' : random.pick(['#1280e4', '#e8604c', '#22b938', '#f2a531']),
      dark ? 0.12 : 0.24,
    )
    d.rect(int(width * 0.12), 0, int(width * 0.76), height, cloth)
    d.stroke(`M${int(width * 0.15)} 0V${height}M${int(width * 0.85)} 0V${height}`, mix(cloth, '#ffffff', 0.5), 5, {
      'stroke-dasharray': '3 15',
    })
  }

  const r = height * 0.37
  const x = width * 0.5
  const y = height * 0.5
  const plate = random.pick(['#ffffff', '#ffffff', '#f4efe4', '#35507a', '#3d4043', '#dbe9e4'])
  // The shadow is shifted down and to the right and fades to nothing at its rim, so it has no hard
  // edge.
  d.circle(
    x + 8,
    y + 18,
    r * 1.08,
    d.glow([
      ['#20140c', 0.5],
      ['#20140c', 0.42],
      ['#20140c', 0],
    ]),
  )
  d.circle(x, y, r, plate)
  d.circle(x, y, r * 0.94, 'none', {
    stroke: mix(plate, random.pick(['#1f4f8f', '#b9372c', '#8a8f98', '#d9a441']), 0.55),
    'stroke-width': 4,
  })
  d.circle(x, y, r * 0.84, mix(plate, '#8a8378', 0.28))
  // The food fills 80% of the plate's radius. At a height of 560, `r` is 207 and the scale 1.
  d.group({ transform: `translate(${int(x)} ${int(y)}) scale(${Math.round((r * 80) / 165) / 100})` }, () => {
    // The radius is fixed and the group does the scaling, because many shapes in the dishes have
    // fixed sizes and wouldn't follow another radius.
    dishes[dish](d, random, 165)
    d.path('M-120-92Q-70-146 0-150', 'none', {
      stroke: '#ffffff',
      'stroke-width': 9,
      'stroke-linecap': 'round',
      opacity: 0.28,
    })
  })

  // Chopsticks and a small dish or a cup beside it.
  const left = random() < 0.5 ? 1 : -1
  // With `left` at 1 the chopsticks lie on the right, around x 656 of 750, and the small bowl on
  // the left at 82. With -1 they change places. Both stay clear of the plate, which spans 168 to
  // 582.
  const sticks = x + left * width * 0.375
  d.stroke(
    `M${int(sticks)} ${int(height * 0.16)}L${int(sticks - 8)} ${int(height * 0.86)}M${int(sticks + 19)} ${int(height * 0.17)}L${int(sticks + 9)} ${int(height * 0.86)}`,
    dark ? '#c9a06a' : '#4b2c1f',
    8,
  )
  const side = x - left * width * 0.39
  // The bowl stands near an upper or a lower corner, at 112 or 437 of 560.
  const up = height * random.pick([0.2, 0.78])
  d.circle(side + 3, up + 7, height * 0.112, '#20140c', { opacity: 0.2 })
  d.circle(side, up, height * 0.108, '#fbfaf5')
  d.circle(side, up, height * 0.082, random.pick(['#b9772c', '#8f2d1f', '#d6c07a', '#7c9a3c']))
  d.ellipse(side - 10, up - 12, 14, 7, '#ffffff', { opacity: 0.35 })
}
