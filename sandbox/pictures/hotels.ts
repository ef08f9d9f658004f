/*
 * Turns a hotel's number and a picture index into one picture, painted back to front onto the
 * `Drawing` that is passed in. `hotel` chooses the light and the motif, then hands over to a
 * front, to `room`, to a meal or to the lake scene. The fronts share `hills` as their backdrop,
 * and two of them finish with `garden`, which has to follow the walls because it covers their
 * feet. Most positions are shares of the picture's width and height, so the motifs follow its
 * size, while small details keep fixed pixel sizes.
 */
import { mix, type Drawing, type Random } from './draw'
import { meal } from './food'
import { house, houseColours, roof } from './houses'
import { lights, type Hour, type Light } from './light'
import { mist, outline, peaks, range, sky, tree } from './nature'
import { scenes } from './scenery'

const int = Math.round

/**
 * The sky comes first because it covers the whole picture and yields the x of the sun, by which
 * both ranges shade their far sides. The paler range (0.12) precedes the nearer one (0.4), whose
 * lower base lets it overlap the first.
 */
function hills(d: Drawing, light: Light, random: Random) {
  const sun = sky(d, light, random, d.height * 0.45)
  for (const [base, near] of [
    [0.5, 0.12],
    [0.6, 0.4],
  ] as const) {
    range(d, light, random, outline(d, random, d.height * base, peaks(d, random, 4, d.height * 0.2), 1.4, 6), {
      near,
      sun,
      veil: 0.7,
    })
  }
  mist(d, d.height * 0.62, d.height * 0.08, light, 0.6)
}

function garden(d: Drawing, light: Light, random: Random, y: number) {
  const { width, height } = d
  // As tall as the whole picture but starting at `y`, so the ground reaches the lower edge
  // whatever `y` is.
  d.rect(0, int(y), width, height, d.fade([light.leaf, mix(light.leaf, light.near, 0.35)]))
  // The path widens from 12% of the width at `y` to 38% at the lower edge, which makes it seem to
  // come towards the viewer.
  d.path(
    `M${int(width * 0.44)} ${int(y)}H${int(width * 0.56)}L${int(width * 0.68)} ${height}H${int(width * 0.3)}Z`,
    mix('#efe6d3', light.near, light.night ? 0.5 : 0.08),
  )
  for (const [x, size] of [
    [0.05, 0.36],
    [0.95, 0.4],
    [0.16, 0.2],
    [0.86, 0.19],
  ] as const)
    tree(
      d,
      width * x,
      y + height * 0.06,
      height * size * random.between(0.85, 1.1),
      mix(light.leaf, light.near, random.between(0, 0.35)),
      light,
    )
  // One bump is 30 wide and the count is rounded up, so the hedge spans at least 40% of the width:
  // at 1000 that gives 14 bumps, or 420. The same string serves both sides, since its moves are
  // relative.
  const hedge = 'q15-26 30 0'.repeat(Math.ceil((width * 0.4) / 30))
  const leaves = mix(light.leaf, light.near, 0.5)
  const top = int(y + height * 0.035)
  d.path(`M${-int(width * 0.01)} ${top}${hedge}v14H-9Z`, leaves)
  d.path(`M${int(width * 0.59)} ${top}${hedge}v14H${int(width * 0.59)}Z`, leaves)
}

/**
 * A front paints the entire picture, backdrop included, and so needs nothing drawn beneath it.
 */
type Front = (d: Drawing, light: Light, random: Random) => void

/**
 * `satisfies` checks each entry against `Front` but keeps the exact keys, from which `hotel`
 * derives the type of its `house` parameter. A new entry is selectable there without further
 * changes.
 */
export const fronts = {
  /** A house of several floors with balconies. */
  tower: (d, light, random) => {
    const { width, height } = d
    hills(d, light, random)
    const colours = houseColours(light)
    const [left, right, foot] = [width * 0.2, width * 0.8, height * 0.8]
    const floors = random.whole(4, 6)
    // The building keeps 52% of the picture's height however many floors it has; more floors only
    // become lower. With 4 floors each takes 13% of the height.
    const floor = (height * 0.52) / floors
    const stone = mix(random.pick(['#f7efe2', '#e9e2d6', '#f3e3cf', '#e3ebee']), light.near, light.night ? 0.6 : 0.04)
    d.rect(
      int(left),
      int(foot - floor * floors),
      int(right - left),
      int(floor * floors),
      d.fade([stone, mix(stone, light.near, 0.16)], 'right'),
    )
    let windows = ''
    let rails = ''
    // Rows count from the top and stop one short of the ground floor, which gets its own wide
    // front further down.
    for (let row = 0; row < floors - 1; row++) {
      for (let column = 0; column < 7; column++) {
        const x = left + ((column + 0.5) * (right - left)) / 7
        const y = foot - floor * (floors - row) + floor * 0.24
        // The middle column has no window because the wooden strip runs there. Its railing is
        // still added, and the strip is painted over it later.
        if (column !== 3) windows += `M${int(x - 18)} ${int(y)}h36v${int(floor * 0.6)}h-36Z`
        rails += `M${int(x - 23)} ${int(y + floor * 0.46)}h46`
      }
    }
    d.path(windows, light.night ? '#ffd27a' : mix(light.sky[0], '#ffffff', 0.25)).stroke(
      rails,
      mix('#7a4b2c', light.near, 0.2),
      4,
    )
    // The strip is as tall as the walls but shifted up by 14, so it sticks out at the top and ends
    // above the ground. The main roof and the ground floor's front, both drawn afterwards, overlap
    // those two ends.
    d.rect(
      int(width * 0.46),
      int(foot - floor * floors - 14),
      int(width * 0.08),
      int(floor * floors),
      mix(colours.wood, stone, 0.25),
    )
    d.path(roof(left - 12, foot - floor * floors + 3, right - left + 24, height * 0.09), colours.roof)
    d.path(
      `M${int(width * 0.36)} ${int(foot - floor * 0.95)}H${int(width * 0.64)}V${int(foot)}H${int(width * 0.36)}Z`,
      light.night ? '#ffe2a0' : mix('#fff4dc', light.mist, 0.2),
    )
    d.path(
      `M${int(width * 0.47)} ${int(foot - floor * 0.72)}h${int(width * 0.06)}V${int(foot)}h${-int(width * 0.06)}Z`,
      colours.wood,
    )
    d.path(roof(width * 0.34, foot - floor * 0.92, width * 0.32, floor * 0.42), mix(colours.roof, '#000000', 0.15))
    garden(d, light, random, foot)
  },
  /** Wooden houses on stilts. */
  stilts: (d, light, random) => {
    const { width, height } = d
    hills(d, light, random)
    const colours = houseColours(light, true)
    const foot = height * 0.8
    // The middle house comes last since it overlaps both neighbours: it spans 0.3 to 0.7 of the
    // width, while they end at 0.37 and begin at 0.62.
    for (const [x, w, floors] of [
      [0.07, 0.3, 2],
      [0.62, 0.32, 2],
      [0.3, 0.4, 3],
    ] as const) {
      const floor = height * 0.145
      // Storeys must be drawn from the bottom up. Each one's roof rises into the space of the next
      // storey, whose wall then covers the middle and leaves only the eaves showing at the sides.
      for (let i = 0; i < floors; i++) {
        const y = foot - i * floor
        d.rect(int(width * x), int(y - floor), int(width * w), int(floor), mix(colours.wall, light.near, 0.06 * i))
        let frames = ''
        // The number of windows follows the share of the width: 0.3 and 0.32 give 5, 0.4 gives 7.
        // Each window fills 60% of its slot, with 20% free on either side.
        const count = Math.round(w * 17)
        for (let k = 0; k < count; k++)
          frames += `M${int(width * (x + (w * (k + 0.2)) / count))} ${int(y - floor * 0.76)}h${int((width * w * 0.6) / count)}v${int(floor * 0.5)}h${-int((width * w * 0.6) / count)}Z`
        d.path(frames, light.night ? '#ffd27a' : mix('#fff1cf', light.mist, 0.25))
        d.rect(int(width * x - 9), int(y - floor * 0.2), int(width * w + 18), 6, colours.wood)
        // Only the topmost storey gets a full roof (0.62 of a floor); those below get a flat band
        // of eaves (0.26).
        d.path(
          roof(width * x - 12, y - floor + 3, width * w + 24, floor * (i === floors - 1 ? 0.62 : 0.26)),
          colours.roof,
        )
      }
    }
    garden(d, light, random, foot)
  },
  /** A white courtyard by the water. */
  courtyard: (d, light, random) => {
    const { width, height } = d
    hills(d, light, random)
    const colours = houseColours(light)
    const foot = height * 0.76
    house(d, width * 0.08, foot, width * 0.3, height * 0.24, random, colours)
    house(d, width * 0.62, foot, width * 0.3, height * 0.2, random, colours)
    // The connecting wall reaches from 0.26 to 0.74 of the width and so overlaps the inner edges
    // of both houses, which end at 0.38 and start at 0.62. It is drawn after them to hide the
    // joins.
    d.rect(int(width * 0.26), int(foot - height * 0.16), int(width * 0.48), int(height * 0.16), colours.wall)
    d.path(roof(width * 0.25, foot - height * 0.155, width * 0.5, height * 0.05), colours.roof)
    // Centre height and radius are the same 0.066, so the round gate just touches the ground line.
    d.circle(
      width * 0.5,
      foot - height * 0.066,
      height * 0.066,
      light.night ? '#ffd27a' : mix(light.leaf, '#ffffff', 0.4),
    )
    for (const x of [0.34, 0.66])
      d.path(`M${int(width * x - 17)} ${int(foot - height * 0.1)}h34v28h-34Z`, colours.window)
    d.rect(
      0,
      int(foot),
      width,
      height,
      d.fade([mix(light.water, '#ffffff', 0.35), light.water, mix(light.water, light.near, 0.3)]),
    )
    d.rect(0, int(foot), width, 9, mix('#c9c2b4', light.near, light.night ? 0.6 : 0.1))
    let gleam = ''
    // Gleams start 24 below the shore, clear of the 9 high edge, and end at 0.98 of the height,
    // since the shore lies at 0.76.
    for (let i = 0; i < 14; i++)
      gleam += `M${random.whole(0, width)} ${int(foot + random.between(24, height * 0.22))}h${random.whole(30, 110)}`
    d.stroke(gleam, light.orb, 3, { opacity: 0.5 })
    for (const x of [0.04, 0.97])
      tree(d, width * x, foot + 14, height * random.between(0.3, 0.42), mix(light.leaf, light.near, 0.2), light)
  },
  /** Tents under the stars, or in the morning. */
  tents: (d, light, random) => {
    const { width, height } = d
    hills(d, light, random)
    const foot = height * 0.72
    d.rect(0, int(foot), width, height, d.fade([light.leaf, mix(light.leaf, light.near, 0.4)]))
    // Sorted from back to front: the two smaller tents stand higher up in the picture, and the
    // large one is painted over them.
    for (const [x, y, size] of [
      [0.2, 0.78, 0.62],
      [0.8, 0.79, 0.66],
      [0.5, 0.9, 1],
    ] as const) {
      const canvas = mix(random.pick(['#fbf3e0', '#f6e0bd', '#ffffff']), light.near, light.night ? 0.28 : 0.02)
      // The tent's paths are laid out for a picture 560 high. There the front tent has a scale of
      // 1 and is 340 wide at its foot; at a height of 280 all of it halves.
      d.group({ transform: `translate(${int(width * x)} ${int(height * y)}) scale(${size * (height / 560)})` }, () => {
        d.path('M-170 0Q-120-60-104-104 0-230 104-104 120-60 170 0Z', d.fade([canvas, mix(canvas, light.near, 0.22)]))
        d.path('M0-172Q-12-70-56 0H56Q12-70 0-172Z', light.night ? '#ffcf70' : mix('#8a6a50', light.near, 0.3))
        d.stroke('M0-172V-196M-104-104Q-60-96 0-172 60-96 104-104', mix(canvas, '#8a6a50', 0.5), 4)
        d.path('M-190 0H190V14H-190Z', mix('#b98a5e', light.near, light.night ? 0.5 : 0.1))
      })
    }
    for (const x of [0.03, 0.97])
      tree(d, width * x, foot + height * 0.06, height * 0.4, mix(light.leaf, light.near, 0.3), light)
  },
} satisfies Record<string, Front>

const fabrics = ['#2f6f8f', '#c9704a', '#3f7d5a', '#d9a441', '#6d6a9c', '#a8574f', '#4f7f86']

/** A room with its bed and a view, in the style of the hotel. */
export function room(d: Drawing, random: Random, number: number) {
  const { width, height } = d
  // `number` has to be a whole number of 0 or more, or the lookup finds no colour. As the
  // mirroring (`number % 2`) and the twin beds (`number % 3`) also repeat within six, a wall
  // colour always comes with the same layout.
  const wall = ['#f3e9dc', '#e7ece6', '#efe3dd', '#e5e9ee', '#f5efdd', '#e3dccf'][number % 6] as string
  const wood = random.pick(['#b5824f', '#8a5a3c', '#c99a66'])
  // The added sixth shifts the fabric each time the wall colours start over: rooms 0 and 6 share a
  // wall, yet get fabrics 0 and 5.
  const cloth = fabrics[(number * 3 + Math.floor(number / 6)) % fabrics.length] as string
  const floor = height * 0.72
  const mirrored = number % 2 === 1
  // The matrix maps x to `width - x`. Everything inside is written for a window on the left and a
  // bed on the right, and odd rooms flip the lot.
  d.group(mirrored ? { transform: `matrix(-1 0 0 1 ${width} 0)` } : {}, () => {
    d.rect(0, 0, width, height, d.fade([wall, mix(wall, '#c9a27a', 0.14)]))
    d.rect(0, int(floor), width, height, d.fade([mix(wood, '#ffffff', 0.35), mix(wood, '#ffffff', 0.12)]))
    d.path(
      `M${int(width * 0.2)} ${int(floor + 34)}H${int(width * 0.98)}L${int(width * 1.05)} ${height}H${int(width * 0.1)}Z`,
      mix(cloth, '#ffffff', 0.72),
    )

    // the view
    const [left, top, wide, high] = [width * 0.07, height * 0.11, width * 0.32, height * 0.47]
    // The view picks an hour of its own, independent of the light that `hotel` worked out.
    const hour = random.pick(['morning', 'noon', 'gold', 'jade', 'violet', 'autumn', 'night'] as Hour[])
    const light = lights[hour]
    d.within(`M${int(left)} ${int(top)}h${int(wide)}v${int(high)}h${-int(wide)}Z`, () => {
      // A full-size landscape is shrunk to 0.47, the window's share of the height. It is then 0.47
      // of the width, wider than the window's 0.32, so even after the shift left by 0.096 it still
      // covers the right edge. The clip around it cuts off the rest.
      d.group(
        {
          transform: `translate(${int(left - wide * 0.3)} ${int(top)}) scale(${Math.round((high / height) * 100) / 100})`,
        },
        () => {
          const sun = sky(d, light, random, height * 0.6)
          for (const [base, near] of [
            [0.66, 0.15],
            [0.8, 0.45],
            [0.98, 0.8],
          ] as const)
            range(d, light, random, outline(d, random, height * base, peaks(d, random, 3, height * 0.32), 1.4, 6, 20), {
              near,
              sun,
              veil: 0.7,
            })
        },
      )
    })
    // The frame follows the view, as its stroke hides the edge of the clipped landscape.
    d.path(`M${int(left)} ${int(top)}h${int(wide)}v${int(high)}h${-int(wide)}Z`, 'none', {
      stroke: '#ffffff',
      'stroke-width': 11,
    })
    d.stroke(`M${int(left + wide / 2)} ${int(top)}v${int(high)}`, '#ffffff', 7)
    // `x` is the curtain's outer edge at the top and `way` the direction in which it opens towards
    // the window: 1 for the left curtain, -1 for the right. One formula thereby gives two mirrored
    // shapes.
    const curtain = (x: number, way: number) =>
      `M${int(x)} ${int(top - 26)}h${int(way * 62)}Q${int(x + way * 50)} ${int(top + high * 0.6)} ${int(x + way * 40)} ${int(floor - 6)}H${int(x - way * 20)}Z`
    const fold = d.fade([mix(cloth, '#ffffff', 0.45), mix(cloth, '#ffffff', 0.6), mix(cloth, '#ffffff', 0.4)], 'right')
    d.path(curtain(left - 14, 1) + curtain(left + wide + 14, -1), fold)
    d.stroke(`M${int(left - 36)} ${int(top - 28)}h${int(wide + 72)}`, wood, 8)

    // picture, lamp, bed
    const bedLeft = width * 0.44
    d.rect(int(width * 0.6), int(height * 0.12), int(width * 0.22), int(height * 0.19), wood)
    d.rect(
      int(width * 0.6 + 7),
      int(height * 0.12 + 7),
      int(width * 0.22 - 14),
      int(height * 0.19 - 14),
      mix(cloth, '#ffffff', 0.82),
    )
    // The first three slopes take 40 + 26 + 34 = 100 of the width, and the last takes what remains
    // of the inner width of `0.22 * width - 14`. That remainder is positive only if the picture is
    // wider than about 518.
    d.path(
      `M${int(width * 0.6 + 7)} ${int(height * 0.27)}l40-38 26 20 34-44 ${int(width * 0.22 - 114)} 56v${int(height * 0.04 - 7)}h${-int(width * 0.22 - 14)}Z`,
      mix(cloth, '#ffffff', 0.35),
    )
    d.circle(width * 0.77, height * 0.17, 10, '#e8704c')
    const twin = number % 3 === 1
    const headTop = height * 0.4
    d.path(
      `M${int(bedLeft)} ${int(headTop + 12)}q0-12 12-12H${int(width * 0.96)}q12 0 12 12V${int(floor)}H${int(bedLeft)}Z`,
      d.fade([mix(cloth, '#ffffff', 0.12), mix(cloth, '#000000', 0.12)]),
    )
    // Paints one bed from the frame up to the blanket; each layer overlaps the one before, so the
    // order matters. `x` and `w` belong to the frame, and the bedding sticks out by 5 or 6 on both
    // sides.
    const bed = (x: number, w: number) => {
      d.rect(int(x), int(height * 0.74), int(w), int(height * 0.12), wood)
      d.path(
        `M${int(x - 5)} ${int(height * 0.61)}q4-16 22-16h${int(w - 34)}q18 0 22 16V${int(height * 0.81)}h${-int(w + 10)}Z`,
        d.fade(['#ffffff', '#e9e6e2']),
      )
      const pillow = (px: number, pw: number) =>
        `M${int(px)} ${int(height * 0.6)}q-6-${int(height * 0.085)} 12-${int(height * 0.09)}h${int(pw - 24)}q18 0 12 ${int(height * 0.09)}q${-int(pw / 2)} 12 ${-int(pw)} 0Z`
      // Both layouts are symmetrical: a single pillow takes 0.72 with 0.14 on either side, while
      // two pillows of 0.42 start at 0.06 and 0.52.
      const half = w * (twin ? 0.72 : 0.42)
      d.path(pillow(x + w * (twin ? 0.14 : 0.06), half) + (twin ? '' : pillow(x + w * 0.52, half)), '#fdfcfa', {
        stroke: '#dcd6cf',
        'stroke-width': 2,
      })
      d.path(
        `M${int(x + w * 0.36)} ${int(height * 0.605)}q-4-${int(height * 0.06)} 8-${int(height * 0.062)}h${int(w * 0.28 - 16)}q12 0 8 ${int(height * 0.062)}Z`,
        cloth,
      )
      d.path(
        `M${int(x - 6)} ${int(height * 0.69)}h${int(w + 12)}v${int(height * 0.1)}h${-int(w + 12)}Z`,
        d.fade([mix(cloth, '#ffffff', 0.15), cloth]),
      )
      d.stroke(`M${int(x - 2)} ${int(height * 0.705)}h${int(w + 4)}`, mix(cloth, '#ffffff', 0.6), 3, {
        'stroke-dasharray': '12 9',
      })
    }
    if (twin) {
      bed(bedLeft + 16, width * 0.24)
      bed(bedLeft + width * 0.285, width * 0.24)
    } else bed(bedLeft + 20, width * 0.48)
    const lampX = bedLeft - 34
    d.rect(int(lampX - 30), int(height * 0.66), 58, int(height * 0.17), wood)
    // The glow comes after the bed, so that it falls on the headboard, but before the stand and
    // shade, which it would otherwise tint.
    d.circle(
      lampX,
      height * 0.53,
      74,
      d.glow([
        ['#ffdf9a', 0.75],
        ['#ffdf9a', 0],
      ]),
    )
    d.stroke(`M${int(lampX)} ${int(height * 0.66)}V${int(height * 0.56)}`, mix(wood, '#000000', 0.3), 5)
    d.path(`M${int(lampX - 17)} ${int(height * 0.49)}h34l11 ${int(height * 0.08)}h-56Z`, '#fff0c9')
  })
}

/** The house itself. Further pictures show a room, the house at another hour, its kitchen and what lies around it. */
export function hotel(d: Drawing, random: Random, house: keyof typeof fronts, number: number, further: number) {
  // The step of 3 shares no factor with the 8 hours, so eight consecutive hotels all get different
  // light: indices 0, 3, 6, 1, 4, 7, 2, 5. Changing the length of the list to a multiple of 3
  // would lose that.
  const hours: Hour[] = ['morning', 'gold', 'night', 'noon', 'violet', 'spring', 'jade', 'autumn']
  const light = lights[hours[(number * 3 + further) % hours.length] as Hour]
  // Remainders 0 and 2 both fall through to the front. Their hours lie two places apart, so hotel
  // 0 shows itself in the morning and then at night. In this function `house` is a key of `fronts`
  // and hides the imported function of that name.
  switch (further % 5) {
    case 1:
      return room(d, random, number + further)
    case 3:
      return meal(d, random, random.pick(['fish', 'greens', 'mushrooms', 'sweets'] as const), number)
    case 4:
      return scenes.lake.draw(d, light, random)
    default:
      return fronts[house](d, light, random)
  }
}
