/*
 * Paints a still life of one object on a table. The function ware is the way in: it derives wall
 * and dye from a number, paints wall, light, table and shadow from back to front, then moves the
 * origin to the table and calls one entry of wares. Each entry draws in its own units, with its
 * foot near y 0 and negative y going up, and knows nothing of the picture's size. Chance comes
 * only from the caller's generator, so the number and order of random calls in an entry decide
 * what later calls on that generator give.
 */
import { mix, type Drawing, type Random } from './draw'

const int = Math.round
const walls = ['#f6e3d0', '#dcebe6', '#fbe3df', '#e3e6f5', '#f4ecd4', '#d9e8f2', '#e9e2da', '#e2efd8']
const dyes = ['#1f6fb8', '#c8402f', '#2c8a5b', '#d98e2b', '#6a4c93', '#1f8a8a']

/**
 * An entry may leave out what it does not need: the tin takes no chance and the honey no dye. It
 * has to be called inside a group that has already moved and scaled the origin.
 */
type Ware = (d: Drawing, random: Random, dye: string) => void

/** Eight petals around a middle, as on most local patterns. */
const blossom = (d: Drawing, x: number, y: number, r: number, petal: string, middle: string, petals = 8) => {
  let path = ''
  for (let i = 0; i < petals; i++) {
    const angle = (i / petals) * Math.PI * 2
    const [tipX, tipY] = [x + Math.cos(angle) * r, y + Math.sin(angle) * r]
    // The bends of a petal lie 0.55 radians to either side of its axis, at 72% of its length. For
    // a petal of 40 pointing right from 0, 0 the path is M0 0, bend 25 -15, tip 40 0, bend 25 15
    // and back to 0 0.
    const side = (way: number) =>
      `${int(x + Math.cos(angle + way * 0.55) * r * 0.72)} ${int(y + Math.sin(angle + way * 0.55) * r * 0.72)}`
    path += `M${int(x)} ${int(y)}Q${side(-1)} ${int(tipX)} ${int(tipY)}Q${side(1)} ${int(x)} ${int(y)}Z`
  }
  // All petals share one path and one fill, so their overlaps do not show. The middle comes last
  // and hides the point where they meet.
  d.path(path, petal).circle(int(x), int(y), int(r * 0.24), middle)
}

/** Each is drawn above the point 0, 0 and about 300 high. */
export const wares = {
  /** A tin of tea, with a cup. */
  tin: (d, _, dye) => {
    d.path('M-96-262H62V0H-96Z', d.fade([mix(dye, '#ffffff', 0.22), dye, mix(dye, '#000000', 0.25)], 'right'))
    // The lid reaches down to -248 and overlaps the body, which starts at -262, so no gap shows
    // between them.
    d.path(
      'M-102-290H68Q74-290 74-282V-248H-108V-282Q-108-290-102-290Z',
      d.fade([mix(dye, '#ffffff', 0.1), mix(dye, '#000000', 0.3)], 'right'),
    )
    d.path('M-72-206H38V-60H-72Z', '#fbf5e6')
    d.path('M-72-92Q-44-140-22-108 0-166 38-100V-60H-72Z', mix(dye, '#7fb59a', 0.45))
    d.circle(14, -176, 13, '#e8604c')
    d.stroke('M-56-190h34M-56-178h22', dye, 5)
    d.path('M70-62H170Q168-8 120-4 72-8 70-62Z', '#ffffff')
    d.ellipse(120, -62, 50, 11, '#e9efe9').ellipse(120, -61, 42, 8, '#b98b35')
    steam(d, 120, -84)
  },
  /** A teapot. */
  pot: (d, random, dye) => {
    // The dye is one of the four choices, so a pot may or may not take the picture's colour. All
    // shades below are mixed from the clay picked here.
    const clay = random.pick(['#9a4f35', '#7d4332', dye, '#4f6f68'])
    // Handle and spout come before the body, which then covers their joints.
    d.path('M104-148Q176-190 172-110 166-54 92-60', 'none', { stroke: clay, 'stroke-width': 22 })
    d.path('M-92-100Q-140-110-166-186L-140-196Q-130-150-84-140Z', clay)
    d.path(
      'M-112-110Q-112-196 0-196T112-110Q110 0 0 0T-112-110Z',
      d.fade([mix(clay, '#ffffff', 0.25), clay, mix(clay, '#000000', 0.3)]),
    )
    d.path('M-58-188Q0-232 58-188 0-176-58-188Z', mix(clay, '#ffffff', 0.14))
    d.circle(0, -220, 15, mix(clay, '#000000', 0.1))
    d.path('M-84-130Q-78-172-34-180', 'none', {
      stroke: '#ffffff',
      'stroke-width': 9,
      'stroke-linecap': 'round',
      opacity: 0.35,
    })
    blossom(d, 8, -92, 40, mix(clay, '#ffffff', 0.45), clay, 6)
    d.path('M-196-54H-126Q-126 0-161 0T-196-54Z', mix(clay, '#ffffff', 0.3)).ellipse(-161, -54, 35, 8, '#c98f3f')
  },
  /** A vase with a branch. */
  vase: (d, random, dye) => {
    // The branch starts at -220, below the neck's top at -236, and is drawn first so that the vase
    // hides its lower end.
    d.stroke('M0-220Q-20-300-90-340M-6-250Q40-300 96-330M-40-308-50-356', '#6b4a3a', 7)
    // Each flower picks its own colour, which takes seven random calls.
    for (const [x, y] of [
      [-92, -342],
      [-50, -358],
      [-60, -312],
      [96, -332],
      [56, -306],
      [20, -290],
      [-26, -282],
    ] as const)
      blossom(d, x, y, 23, random.pick(['#f7a6b5', '#fbc6cf', '#ffffff']), '#e0566e', 5)
    d.path(
      'M-34-236H34Q28-200 62-158 112-96 62 0H-62Q-112-96-62-158-28-200-34-236Z',
      d.fade(['#ffffff', '#f4f6f7', '#cbd6dd'], 'right'),
    )
    d.stroke('M-34-214H34M-76-136Q0-112 76-136M-80-40Q0-20 80-40', dye, 5)
    blossom(d, 0, -82, 40, dye, '#f4d27a')
    d.path('M-62-60q-14-26 8-34M62-60q14-26-8-34', 'none', {
      stroke: dye,
      'stroke-width': 5,
      'stroke-linecap': 'round',
    })
  },
  /** Embroidery in its hoop. */
  embroidery: (d, random, dye) => {
    d.circle(0, -156, 152, d.fade(['#e5bd83', '#b98549'])).circle(0, -156, 135, '#fdf8ec')
    d.path('M-16-318H16V-298H-16Z', '#b9995a')
    // Leaving out the dye itself ensures that the two thread colours differ.
    const second = random.pick(dyes.filter((other) => other !== dye))
    blossom(d, 0, -160, 62, dye, '#f4c84f')
    for (let i = 0; i < 6; i++) {
      // The half radian turns the ring of flowers so that none sits exactly level with the middle
      // one. At a distance of 94 with petals of 25 they reach 119, just inside the dashed circle
      // at 124.
      const angle = (i / 6) * Math.PI * 2 + 0.5
      blossom(
        d,
        Math.cos(angle) * 94,
        -156 + Math.sin(angle) * 94,
        25,
        i % 2 ? second : mix(dye, '#ffffff', 0.3),
        '#f4c84f',
        5,
      )
    }
    d.circle(0, -156, 78, 'none', { stroke: second, 'stroke-width': 4, 'stroke-dasharray': '10 8' })
    d.circle(0, -156, 124, 'none', { stroke: dye, 'stroke-width': 4, 'stroke-dasharray': '4 9' })
  },
  /** A box of cakes. */
  cakes: (d, _, dye) => {
    d.path('M-150-190H150V0H-150Z', d.fade([mix(dye, '#ffffff', 0.12), mix(dye, '#000000', 0.18)]))
    d.path('M-164-224H164V-168H-164Z', mix(dye, '#ffffff', 0.1))
    d.path('M-30-224H30V0H-30Z', '#f6d58a')
    d.path('M0-226Q-70-296-88-250-84-214 0-224 84-214 88-250 70-296 0-226Z', '#f9e2ab').circle(0, -228, 15, '#e7bd62')
    // The round label goes over the vertical band, so it has to follow it.
    d.circle(0, -92, 52, '#fffaf0').circle(0, -92, 43, 'none', { stroke: dye, 'stroke-width': 4 })
    blossom(d, 0, -92, 33, dye, '#f4c84f', 6)
    for (const x of [-196, 190]) {
      // Two discs 4 apart in height give the cake a darker lower edge.
      d.circle(x, -30, 33, '#d99a4a').circle(x, -34, 31, '#f0bf74')
      blossom(d, x, -34, 21, '#d99a4a', '#c9813a', 6)
    }
  },
  /** A paper umbrella. */
  umbrella: (d, _, dye) => {
    // The umbrella lies on its rim and its handle.
    d.group({ transform: 'translate(-104 -4) rotate(37)' }, () => {
      // The umbrella is drawn upright and then turned by 37 degrees. The right corner of the rim,
      // 196 -150, lands near 143 -6 and the end of the handle, 14 6, near -96 9, both close to the
      // table. Another angle needs another shift, or one of them leaves the table.
      d.stroke('M0-300V-8q0 14 14 14', '#7a4b2c', 9)
      d.path(
        'M-196-150Q-180-300 0-316 180-300 196-150Q164-176 131-150 98-176 65-150 33-176 0-150-33-176-65-150-98-176-131-150-164-176-196-150Z',
        d.fade([mix(dye, '#ffffff', 0.25), dye]),
      )
      // The ribs end at x 0, 65 and 131 on both sides, where the scallops of the rim meet, so the
      // two paths have to change together.
      d.stroke(
        'M0-314Q-60-250-65-152M0-314Q60-250 65-152M0-314Q-130-260-131-152M0-314Q130-260 131-152M0-314V-152',
        mix(dye, '#000000', 0.22),
        3,
      )
      for (const [x, y, r] of [
        [-96, -214, 23],
        [100, -206, 27],
        [26, -244, 19],
        [-30, -190, 16],
      ] as const)
        blossom(d, x, y, r, '#fff2e4', '#f4c84f', 5)
    })
  },
  /** Honey. */
  honey: (d, random) => {
    d.path(
      'M-92-214Q-108-196-108-170V-26Q-108 0-80 0H80Q108 0 108-26V-170Q108-196 92-214Z',
      d.fade(['#ffc94d', '#f3a11f', '#d97f12']),
    )
    d.path('M-84-190Q-92-180-92-160V-40', 'none', {
      stroke: '#ffffff',
      'stroke-width': 10,
      'stroke-linecap': 'round',
      opacity: 0.5,
    })
    d.path('M-98-262H98V-214H-98Z', '#8a5a3c').path('M-98-246H98V-238H-98Z', '#a9764f')
    d.path('M-70-150H70V-40H-70Z', '#fffaf0')
    // A cell is 35 wide and 30 high, with x and y near its middle. The two right cells are 32
    // apart, which leaves a gap of 2, and the left one sits halfway between them in height.
    const cell = (x: number, y: number) => `M${x - 17} ${y}l9-15h17l9 15-9 15h-17Z`
    d.path(cell(-18, -95) + cell(10, -79) + cell(10, -111), '#f6b53a')
    d.stroke('M150-6 206-120', '#b9814c', 9)
    d.path('M120-44q30-20 56 6 8 34-18 46-44 0-50-22Z', '#d99b5f')
    d.stroke('M128-40 170-12M122-26 160 2', '#a96f3a', 4)
    // The flower appears in about six of ten pictures, but the random call is made either way.
    if (random() < 0.6) blossom(d, -160, -22, 28, '#ffffff', '#f4c84f', 7)
  },
  /** Cloth dyed with wax. */
  cloth: (d, random, dye) => {
    const blue = random.pick(['#1d4f91', '#23408e', '#1a5f7a', dye])
    // The folds are stacked from the bottom up, the numbers being half widths. Each is 58 high and
    // the next starts 62 higher, so a gap of 4 separates them.
    for (const [i, width] of [170, 162, 152].entries()) {
      const y = -i * 62
      // The middle fold is cream, and its stitches and flowers swap colours to stay visible on it.
      const colour = i === 1 ? '#f5efe0' : blue
      d.path(
        `M${-width} ${y - 58}Q${-width - 22} ${y - 29} ${-width} ${y}H${width}Q${width + 8} ${y - 29} ${width} ${y - 58}Z`,
        d.fade([mix(colour, '#ffffff', 0.12), mix(colour, '#000000', 0.2)]),
      )
      d.stroke(`M${-width + 12} ${y - 12}H${width - 12}`, i === 1 ? blue : '#ffffff', 4, {
        'stroke-dasharray': '14 9',
        opacity: 0.8,
      })
      // The flowers start 46 from the left end and stop before the last 20 on the right: five on
      // the folds of 170 and 162, four on the one of 152.
      for (let x = -width + 46; x < width - 20; x += 62)
        blossom(d, x, y - 35, 17, i === 1 ? blue : '#f5f8fc', i === 1 ? '#f5efe0' : blue, 6)
    }
    // The band reaches from -186 to 0 and so wraps all three folds, whose top is at -182.
    d.path('M-36-186Q0-200 36-186V0H-36Z', '#e9c07a', { opacity: 0.95 })
    d.circle(0, -92, 25, '#fbf5e6')
    blossom(d, 0, -92, 17, blue, '#e8604c', 6)
  },
  /** Silver. */
  silver: (d, random, dye) => {
    d.path('M-140 0Q-150-230 0-250 150-230 140 0Z', d.fade([mix(dye, '#2a2233', 0.5), mix(dye, '#2a2233', 0.75)]))
    const silver = d.fade(['#ffffff', '#c3ccd8', '#eef2f7', '#9aa6b6'])
    d.path('M-96-180Q0 40 96-180L112-168Q0 90-112-168Z', silver)
    d.path('M-70-184Q0-30 70-184L80-176Q0-4-80-176Z', silver)
    for (let i = 0; i < 7; i++) {
      // Here t runs from -0.5 to 0.5 and the pendants hang along a parabola: the first at x -86, y
      // -124.5, the middle one at 0, -42, the lowest point.
      const t = i / 6 - 0.5
      const [x, y] = [t * 172, -42 - t * t * 330]
      d.stroke(`M${int(x)} ${int(y)}v20`, '#e3e8ef', 3)
      // The drop begins 16 below the chain's start while the chain is 20 long, so the two overlap
      // and never come apart by rounding.
      d.path(`M${int(x)} ${int(y + 16)}q15 22 0 30-15-8 0-30Z`, '#eef2f7')
    }
    blossom(d, 0, -76, 33, '#ffffff', random.pick(['#e8604c', '#2ba7a0', '#f4c84f']))
  },
  /** A round fan. */
  fan: (d, _, dye) => {
    d.stroke('M0-110V-12', '#7a4b2c', 13)
    d.path('M-74 0Q-70-22-40-22H40Q70-22 74 0Z', '#5a3520')
    d.stroke('M0-86Q44-80 46-50M41-50V-18M51-50V-18', '#d8402f', 5)
    // The rim is the 9 left between the radii 122 and 113. The disc also covers the top of the
    // stick, which starts at -110.
    d.circle(0, -212, 122, '#7a4b2c').circle(0, -212, 113, d.fade(['#fffaf0', mix(dye, '#fffaf0', 0.78)]))
    // The corners of both hills lie about 113 from the centre at 0, -212, right on the edge of the
    // face, so a new radius means redrawing them.
    d.path(
      'M-112-196Q-70-246-34-210 6-276 52-214 84-240 112-196 108-130 44-108H-44Q-108-130-112-196Z',
      mix(dye, '#ffffff', 0.55),
    )
    d.path('M-108-176Q-50-206 0-176T108-180Q96-120 40-107H-40Q-96-120-108-176Z', mix(dye, '#ffffff', 0.25))
    d.circle(44, -272, 16, '#e8604c')
    d.stroke('M-70-270q8-9 15 0 8-9 15 0M-38-290q6-7 11 0 6-7 11 0', '#4b4f5c', 3)
  },
  /** A bottle with its box. */
  bottle: (d, _, dye) => {
    d.path('M-150-296H-20V0H-150Z', d.fade([mix(dye, '#ffffff', 0.1), mix(dye, '#000000', 0.28)], 'right'))
    d.path('M-128-274H-42V-22H-128Z', 'none', { stroke: '#f4d58a', 'stroke-width': 4 })
    blossom(d, -85, -148, 33, '#f4d58a', dye)
    d.path(
      'M54-250H94V-200Q138-178 138-124V-18Q138 0 118 0H30Q10 0 10-18V-124Q10-178 54-200Z',
      d.fade(['#ffffff', '#f1f4f2', '#c7d2cf'], 'right'),
    )
    d.path('M50-284H98V-244H50Z', dye)
    d.path('M26-118H122V-40H26Z', dye)
    d.stroke('M58-100V-58M74-100V-58M90-100V-58', '#f8e7bd', 5)
  },
  /** A cloth tiger. */
  tiger: (d, random, dye) => {
    const fur = random.pick(['#f4a62a', '#f2c14e', '#e8704c'])
    // The tail comes before the body, and the ears before the head, so that the later shape hides
    // where they join.
    d.path('M120-60Q200-70 176-140 166-158 156-138 164-96 112-92Z', fur)
    d.path('M-100 0Q-130-120-60-150H70Q140-110 128 0H70V-30H-40V0Z', d.fade([fur, mix(fur, '#a8401f', 0.4)]))
    d.circle(-92, -246, 33, fur)
      .circle(24, -246, 33, fur)
      .circle(-92, -246, 17, '#f7b7c2')
      .circle(24, -246, 17, '#f7b7c2')
    // The face is mirrored around x -34: the ears at -92 and 24, the eyes at -76 and 8 and the
    // cheeks at -108 and 40 all have their middle there.
    d.path('M-132-170Q-136-262-34-262T64-170Q60-92-34-92T-132-170Z', fur)
    d.stroke('M-50-248h32M-44-234h20M-34-248v30M60-130q24 10 24 44M94-126q20 14 20 40', '#7b2f1d', 8)
    d.circle(-76, -180, 21, '#ffffff')
      .circle(8, -180, 21, '#ffffff')
      .circle(-72, -178, 11, '#2b2430')
      .circle(4, -178, 11, '#2b2430')
    d.path('M-46-156H-22L-34-143Z', '#c8402f')
    d.stroke('M-34-143v12q-16 14-30 0M-34-131q16 14 30 0', '#7b2f1d', 5)
    d.circle(-108, -146, 12, '#f2788f', { opacity: 0.6 }).circle(40, -146, 12, '#f2788f', { opacity: 0.6 })
    blossom(d, 34, -72, 30, dye, '#f4c84f')
  },
} satisfies Record<string, Ware>

function steam(d: Drawing, x: number, y: number) {
  // The t command mirrors the previous bend, so each wisp sways one way and then the other. They
  // rise 66 and 58 from where they start.
  d.stroke(`M${x - 14} ${y}q-12-18 0-34t0-32M${x + 14} ${y - 4}q-12-16 0-30t0-28`, '#ffffff', 6, { opacity: 0.75 })
}

/** Something to take home, set on a table in soft light. */
export function ware(d: Drawing, random: Random, kind: keyof typeof wares, number: number) {
  const { width, height } = d
  // The step of 5 shares no factor with the 8 walls, so eight numbers in a row give eight
  // different walls. A list of 10 would only ever show two. The number should be whole and not
  // negative, since others can miss the list.
  const wall = walls[(number * 5) % walls.length] as string
  // Six dyes would repeat in step with every dozen, so each full dozen shifts them by one: number
  // 0 takes dye 0, while 12 takes (12 + 1) % 6, which is dye 1.
  const dye = dyes[(number + Math.floor(number / 12)) % dyes.length] as string
  d.rect(0, 0, width, height, d.fade([mix(wall, '#ffffff', 0.35), wall]))
  d.circle(width * 0.5, height * 0.42, height * 0.36, mix(wall, '#ffffff', 0.55))
  // light from a window
  d.path(
    `M${int(width * 0.62)} 0H${int(width * 0.84)}L${int(width * 0.5)} ${int(height * 0.76)}H${int(width * 0.24)}Z`,
    '#ffffff',
    { opacity: 0.22 },
  )
  const table = height * 0.76
  // The rectangle is as high as the whole picture and runs past the bottom edge, so no strip of
  // wall can remain below it.
  d.rect(0, int(table), width, height, d.fade([mix(wall, '#b98a5e', 0.26), mix(wall, '#b98a5e', 0.4)]))
  // The foot stands at 84% of the height, below the table's back edge at 76%, so the object rests
  // on the table and not on its edge.
  const foot = height * 0.84
  // The shadow is painted before the object and fades to nothing at its rim, so it has no visible
  // outline.
  d.ellipse(
    width * 0.5,
    foot + 3,
    width * 0.36,
    height * 0.045,
    d.glow([
      ['#3a2416', 0.4],
      ['#3a2416', 0.2],
      ['#3a2416', 0],
    ]),
  )
  // Height alone sets the scale, rounded to hundredths: 600 gives 1.28, so an object of 300
  // becomes 384 high, and 300 gives 0.64. A narrow picture does not shrink the object, so wide
  // ones such as the cakes can reach past its sides.
  const scale = int((height / 600) * 128) / 100
  d.group({ transform: `translate(${int(width * 0.5)} ${int(foot)}) scale(${scale})` }, () => {
    wares[kind](d, random, dye)
  })
}
