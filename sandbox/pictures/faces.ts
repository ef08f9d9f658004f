/*
 * Draws a portrait from layered SVG paths in a space 200 units wide. The looks are picked first,
 * then the layers are painted from back to front: hair behind the head, clothes, neck, collar,
 * face, hair over the forehead, and last a hat, glasses or an ornament. All choices come from the
 * one generator that is passed in, so a portrait depends on the order of the rolls. A roll that is
 * added or moved changes the choices after it, and with them the pictures of existing URLs.
 */
import { mix, type Drawing, type Random } from './draw'

const grounds = ['#ffd9b8', '#bfe3f5', '#c9ecd0', '#ffe6a3', '#f8cfd6', '#d7d2f5', '#b9e6e0', '#f3dcc4']
const clothes = [
  '#1280e4',
  '#22b938',
  '#e8604c',
  '#f2a531',
  '#6c63c7',
  '#2d3a55',
  '#0f9d94',
  '#d94f82',
  '#ffffff',
  '#3f6b50',
]
const skins = ['#ffe0c7', '#fcd3b4', '#f3c19c', '#e5ab83']
/**
 * The first colour is listed twice because pick gives each entry the same chance: it comes up in
 * two of five cases.
 */
const hairs = ['#2b2430', '#2b2430', '#3b2b28', '#5a3b2c', '#1f2433']

/** Hair of each style: behind the head, and over the forehead. The head's middle is 100, 92; it is 58 wide. */
const women: [behind: string, before: string][] = [
  // long and straight
  [
    'M62 90Q60 44 100 44T138 90L144 150Q100 166 56 150Z',
    'M69 92Q66 56 98 54 134 54 131 92 124 84 118 70 100 82 82 74 74 84 69 92Z',
  ],
  // a bob
  [
    'M60 96Q56 42 100 42T140 96Q142 124 128 128H72Q58 124 60 96Z',
    'M70 86Q68 54 100 54T130 86Q116 80 108 66 96 82 70 86Z',
  ],
  // a bun on top
  ['M82 46A18 17 0 1 1 118 46ZM66 88Q66 48 100 48T134 88Z', 'M69 88Q68 52 100 52T131 88Q128 72 112 64 86 66 69 88Z'],
  // a plait over the shoulder
  [
    'M64 92Q60 44 100 44T136 92Q142 120 134 146 126 168 116 166 122 140 118 110H70Z',
    'M69 90Q66 54 100 53T131 88Q120 80 112 62 94 78 69 90Z',
  ],
  // curls
  [
    'M64 118Q44 110 54 94 44 78 60 70 60 50 80 50 92 36 110 46 130 42 136 60 154 68 146 86 158 104 140 116 134 130 120 124H76Q68 126 64 118Z',
    'M70 84Q68 58 88 60 100 50 112 60 132 60 130 84 120 74 108 76 92 70 82 78 74 78 70 84Z',
  ],
]
/**
 * The same pairs as for women, but the hair behind the head ends at y 90 at the lowest, so none
 * hangs beside the neck.
 */
const men: [behind: string, before: string][] = [
  // short, parted
  [
    'M68 88Q64 50 100 48T132 88Z',
    'M68 90Q60 46 98 46 140 44 132 90 128 82 126 72 108 74 90 64 80 78 74 76 70 82 68 90Z',
  ],
  // brushed up
  [
    'M69 86Q68 56 100 54T131 86Z',
    'M68 88Q62 62 72 54 78 36 104 40 134 38 132 88 128 74 122 68 98 72 78 66 70 76 68 88Z',
  ],
  // crew cut
  ['M69 84Q70 52 100 52T131 84Z', 'M68 86Q64 50 100 49T132 86Q128 76 124 70 100 62 76 70 72 76 68 86Z'],
  // a fringe
  [
    'M67 90Q64 50 100 48T133 90Z',
    'M67 92Q60 46 100 46T133 92Q130 84 128 80L116 70 110 80 98 68 90 80 80 72 74 82Q70 84 67 92Z',
  ],
]

/** A friendly portrait: of a "woman", of a "man", or of anybody. */
export function face(d: Drawing, random: Random, who?: string) {
  const ground = random.pick(grounds)
  // Rolled even if `who` already decides, so that the later choices take the same place in the
  // sequence either way.
  const chance = random() < 0.52
  const woman = who ? who === 'woman' : chance
  const [behind, before] = random.pick(woman ? women : men)
  const old = random() < 0.14
  const skin = random.pick(skins)
  const hair = old ? '#b9bcc4' : random.pick(hairs)
  // White clothes are left out on the first ground, where pick chooses from nine colours instead
  // of ten.
  const cloth = random.pick(clothes.filter((colour) => colour !== '#ffffff' || ground !== '#ffd9b8'))
  const shade = mix(skin, '#c9714f', 0.28)

  // The head is enlarged and then moved back to the middle. At a width of 200 the scale is 1.18
  // and the shift -18 and -26, so the head's middle at 100, 92 lands at 100, 82.6. The shoulders
  // end at 204 * 1.18 - 26 = 215, below the edge, so no gap shows under them.
  const scale = (d.width / 200) * 1.18
  d.rect(0, 0, d.width, d.height, d.fade([mix(ground, '#ffffff', 0.3), ground]))
  d.group({ transform: `translate(${d.width * -0.09} ${d.width * -0.13}) scale(${scale})` }, () => {
    d.path(behind, mix(hair, '#000000', 0.12))
    d.path('M28 204Q30 158 74 150L100 146 126 150Q170 158 172 204Z', cloth)
    d.path('M87 118H113V146Q113 160 100 160T87 146Z', shade)
    // Has to come after the clothes and the neck, which it partly covers, and before the face,
    // whose chin lies over it.
    collar(d, random, cloth, skin, shade)
    d.path('M66 92A7 9 0 1 0 71 106M134 92A7 9 0 1 1 129 106', skin)
    d.path('M70 84Q70 58 100 58T130 84V100Q129 118 116 127 108 132 100 132T84 127Q71 118 70 100Z', skin)
    d.ellipse(79, 110, 6.5, 4, '#f58c74', { opacity: 0.4 })
    d.ellipse(121, 110, 6.5, 4, '#f58c74', { opacity: 0.4 })
    const dark = '#33272c'
    // One face in five smiles with closed eyes. The open eyes are arcs that end 0.1 beside their
    // start, because SVG leaves out an arc whose two ends are the same point.
    if (random() < 0.2) d.stroke('M82 99q5-5 10 0M108 99q5-5 10 0', dark, 2.8)
    else d.path('M87 95a3.2 3.9 0 1 0 .1 0ZM113 95a3.2 3.9 0 1 0 .1 0Z', dark)
    d.stroke(
      woman ? 'M80 89q6-4 12-1M108 88q6-3 12 1' : 'M79 88q7-4 13 0M108 88q6-4 13 0',
      mix(hair, skin, 0.2),
      woman ? 2 : 3,
    )
    d.stroke('M100 101q2.5 5-1 6', shade, 2.2)
    if (random() < 0.45)
      d.path('M90 114Q100 118 110 114 108 125 100 125T90 114Z', '#ffffff', { stroke: '#b9503f', 'stroke-width': 1.6 })
    else d.stroke('M91 115Q100 123 109 115', '#b9503f', 2.8)
    // A beard. The even-odd rule turns the second outline into a hole, through which the mouth
    // painted before stays visible. The roll is made for men only.
    if (!woman && random() < 0.14)
      d.path(
        'M74 108Q82 118 90 111 100 106 110 111 118 118 126 108 128 134 100 138 72 134 74 108ZM90 115Q100 128 110 115Z',
        hair,
        { 'fill-rule': 'evenodd', opacity: 0.85 },
      )
    d.path(before, hair)
    extras(d, random, woman, cloth)
  })
}

function collar(d: Drawing, random: Random, cloth: string, skin: string, shade: string) {
  // Mixing with white is linear, so '#1280e4' becomes '#c4dff8': its red of 18 gives 18 * 0.25 +
  // 255 * 0.75 = 196.
  const light = mix(cloth, '#ffffff', 0.75)
  const kind = random.whole(0, 3)
  if (kind === 0) d.path('M82 149Q100 172 118 149L124 151Q100 186 76 151Z', light)
  if (kind === 1) d.path('M84 148 100 168 116 148 124 152 112 176 100 168 88 176 76 152Z', light)
  if (kind === 2) d.path('M86 147Q100 160 114 147L116 150Q100 172 84 150Z', mix(skin, shade, 0.4))
  if (kind === 3) {
    d.path('M84 148 100 176 116 148Q100 160 84 148Z', skin)
    d.stroke('M84 148 100 176 116 148', light, 4)
  }
}

function extras(d: Drawing, random: Random, woman: boolean, cloth: string) {
  // A single roll decides, so nobody wears two extras. Glasses take 20% and sun hats 12%. Of the
  // men, 10% get a cap and 58% nothing. Women skip the cap's branch, so the comb takes its share
  // too and reaches 18%; 6% get the pink ornament and 44% nothing.
  const luck = random()
  if (luck < 0.2) {
    // The rings have their middles at x 87 and 113, like the eyes, so the two must be moved
    // together.
    d.stroke('M78 98a9 8 0 1 0 18 0a9 8 0 1 0-18 0M104 98a9 8 0 1 0 18 0a9 8 0 1 0-18 0M96 96q4-3 8 0', '#3b3f4e', 2.4)
  } else if (luck < 0.32) {
    // a sun hat
    const straw = random.pick(['#f2d58e', '#e9c07a', '#f7ead0'])
    d.path('M44 74Q100 50 156 74 158 82 148 82 100 66 52 82 42 82 44 74Z', straw)
    d.path('M70 68Q70 34 100 34T130 68Q100 56 70 68Z', straw)
    // The band matches the clothes, except that white ones get a red band.
    d.path('M70 68Q70 62 71 58 100 46 129 58 130 62 130 68 100 56 70 68Z', cloth === '#ffffff' ? '#e8604c' : cloth)
  } else if (luck < 0.42 && !woman) {
    // a cap
    const colour = random.pick(['#1280e4', '#e8604c', '#2d3a55', '#22b938'])
    d.path('M67 76Q66 40 100 40T133 76Q100 62 67 76Z', colour)
    d.path('M67 76Q100 60 133 76 140 86 132 84 100 72 68 84 60 86 67 76Z', mix(colour, '#000000', 0.25))
  } else if (luck < 0.5 && woman) {
    // a silver comb, as worn at festivals
    d.path('M70 66Q76 42 100 40T130 66Q100 50 70 66Z', '#e6ebf2')
    d.path('M76 50 70 30 84 42 90 22 100 38 110 22 116 42 130 30 124 50Q100 36 76 50Z', '#cfd8e4')
    d.path('M80 56a3 3 0 1 0 .1 0ZM100 50a3 3 0 1 0 .1 0ZM120 56a3 3 0 1 0 .1 0Z', '#e8604c')
  } else if (luck < 0.56 && woman) {
    d.path('M118 56q10-12 16-2 8-4 8 6-8 8-16 4-8 2-8-8Z', '#f2788f')
  }
}
