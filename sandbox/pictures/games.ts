/*
 * Builds a table from picture path to a function that draws that picture. Nothing is drawn while
 * the table is built: make wraps a size and a drawing step into a function, and the button entries
 * are wrapped by hand in the same way. Helpers such as festive, coin, packet and chest paint onto
 * a Drawing they are given, while ribbon, pack, popup, knob and prize return ready entries. Within
 * a picture later shapes cover earlier ones, so the order of calls matters. Random details come
 * from generators seeded with fixed text inside the drawing step, so no state passes between
 * pictures.
 */
import { Drawing, mix, seededRandom } from './draw'
import { button, text } from './marks'

/**
 * Each call starts a new Drawing, so one result can stand under several paths, as wheel does,
 * without the pictures sharing anything. What draw returns is ignored, which lets a step be a
 * single chained expression.
 */
const make = (width: number, height: number, draw: (d: Drawing) => unknown) => () => {
  const d = new Drawing(width, height)
  draw(d)
  return d
}

/**
 * Names are matched to colours by position, so a colour added in the middle shifts all names after
 * it.
 */
const [red, deep, gold, cream, brown] = ['#e8402c', '#b3231b', '#ffce5c', '#fff4dd', '#8a3b1c']

/** Rays and coins on red, the ground of every game. */
function festive(d: Drawing, from = '#f4573b', to = '#c92a1e') {
  const { width, height } = d
  d.rect(0, 0, width, height, d.fade([from, to]))
  let rays = ''
  // The rays meet 30% of the way down but no lower than 420: a height of 560 gives 168, while 1624
  // would give 487 and is held at 420.
  const [x, y] = [width / 2, Math.min(height * 0.3, 420)]
  // The diagonal is longer than the way from the meeting point to any corner, so the outer ends of
  // the rays fall outside the picture.
  const long = Math.hypot(width, height)
  // Sixteen wedges start π/8 apart, about 0.39, and each is 0.18 wide, so a little less than half
  // of the ground is lit.
  for (let i = 0; i < 16; i++) {
    const at = (turn: number) => `${Math.round(x + Math.cos(turn) * long)} ${Math.round(y + Math.sin(turn) * long)}`
    rays += `M${Math.round(x)} ${Math.round(y)}L${at((i * Math.PI) / 8)}L${at((i * Math.PI) / 8 + 0.18)}Z`
  }
  d.path(rays, '#ffffff', { opacity: 0.07 })
  // The seed is the size alone, '7501624' for 750 by 1624. Two grounds of one size therefore get
  // the same coins, whatever their colours.
  const random = seededRandom(`${width}${height}`)
  for (let i = 0; i < 14; i++) {
    // Coins keep to the outer 14% on either side, 0 to 105 and 645 to 750 at a width of 750, which
    // leaves the middle free for titles. The order of the random calls is part of the result: one
    // more call here moves the coins that follow.
    const side = random() < 0.5 ? random.between(0, 0.14) : random.between(0.86, 1)
    coin(d, width * side, random.between(30, height - 30), random.between(9, 20))
  }
}

function coin(d: Drawing, x: number, y: number, r: number) {
  // The face is smaller than the disc below it and sits higher, so the disc shows as a thick lower
  // edge. With r at 20 the rim is 4.4 wide at the bottom and 0.4 at the top.
  d.circle(x, y, r, '#f2a531')
    .circle(x, y - r * 0.1, r * 0.88, gold)
    .circle(x, y - r * 0.1, r * 0.6, 'none', { stroke: '#f2a531', 'stroke-width': r * 0.14 })
}

/** A red packet with its gold seal, its upper left corner at 0, 0; 86 by 122. */
function packet(d: Drawing, mark = '福') {
  d.rect(2, 2, 82, 118, d.fade(['#f5563f', '#d32f22']), { rx: 10 })
  // The flap's curve runs from y 40 towards 74 and so reaches 57 at its lowest, which is where the
  // seal is centred.
  d.path('M2 12Q2 2 12 2H74Q84 2 84 12V40Q43 74 2 40Z', '#e8402c', { stroke: '#b3231b', 'stroke-width': 1.5 })
  d.circle(43, 58, 18, gold)
  text(d, mark, 43, 66, 22, deep)
}

function chest(d: Drawing, x: number, y: number, size: number) {
  // The chest is drawn in a square of 100 and then scaled, with x and y as the square's upper left
  // corner. The translation comes first in the list so that x and y are not scaled too. To centre
  // it, take half the size from the middle: 280 - 180 / 2 gives the 190 used in popup.
  d.group({ transform: `translate(${x} ${y}) scale(${size / 100})` }, () => {
    d.path('M8 46H92V96H8Z', d.fade(['#f2674c', '#cf3524'])).path('M3 30H97V50H3Z', '#f88468')
    d.path('M42 30H58V96H42Z', gold)
    d.path('M50 30Q20 2 16 16T50 30 80 2 84 16 50 30Z', gold)
  })
}

const ribbon = (content: string) =>
  make(460, 84, (d) => {
    // The tails go first because the band, from 44 to 416, has to cover their inner ends.
    d.path('M0 20H70V84L0 74 26 48ZM460 20H390V84L460 74 434 48Z', deep)
    d.path('M44 0H416V66H44Z', d.fade(['#f8674c', red]))
    d.stroke('M54 8H406M54 58H406', gold, 2.5)
    // Empty content leaves a blank ribbon.
    if (content) text(d, content, 230, 45, 34, cream)
  })

/** Clouds along the bottom of the coupon pages. */
const clouds = make(750, 180, (d) => {
  // The paler row at the back comes first and the front row is laid over it.
  for (const [y, colour, opacity] of [
    [70, '#ffd9a8', 0.75],
    [104, '#ffeccd', 0.95],
  ] as const) {
    let path = `M-60 ${y}`
    // Eight arcs of 110 run from -60 to 820, past both edges of the 750 wide picture. The
    // horizontal radius of 58 must stay above 55, half the step, or the arcs would be stretched to
    // fit. The vertical radius is chosen by comparing y with 70, so moving the back row means
    // changing that test as well.
    for (let x = -60; x < 800; x += 110) path += `a58 ${y === 70 ? 52 : 44} 0 0 1 110 0`
    d.path(`${path}V180H-60Z`, colour, { opacity })
  }
})

const pack = (content: string, from: string, to: string) =>
  make(690, 210, (d) => {
    // The two half circles cut from the top and bottom edges span 500 to 532, so their middle is
    // at 516.
    d.path(
      'M18 0H500a16 16 0 0 0 32 0H672q18 0 18 18V192q0 18-18 18H532a16 16 0 0 0-32 0H18q-18 0-18-18V18Q0 0 18 0Z',
      cream,
    )
    // The quarter arcs of this coloured end follow the right halves of the notches, and its left
    // edge and the dotted line both lie at 516. Moving the notches means moving all three.
    d.path('M532 0H672q18 0 18 18V192q0 18-18 18H532a16 16 0 0 0-16-16V16A16 16 0 0 0 532 0Z', d.fade([from, to]))
    d.stroke('M516 26V186', mix(to, '#ffffff', 0.5), 2.5, { 'stroke-dasharray': '2 9' })
    text(d, content, 604, 118, 34, '#ffffff')
  })

const popup = (title: string, line: string, label: string) =>
  make(560, 640, (d) => {
    d.rect(20, 90, 520, 530, d.fade(['#f8674c', '#d4301f']), { rx: 36 })
    d.rect(56, 200, 448, 260, cream, { rx: 22 })
    // The chest's foot is at 6 + 96 * 1.8, about 179, so it rises above the panel's top at 90 and
    // still ends before the cream card at 200.
    chest(d, 190, 6, 180)
    text(d, title, 280, 300, 46, deep)
    text(d, line, 280, 370, 28, brown, { 'font-weight': 400 })
    d.rect(110, 500, 340, 84, d.fade(['#ffe7a6', gold]), { rx: 42 })
    text(d, label, 280, 554, 34, brown)
  })

/** The ring with its lamps. The page adds the slices. */
const wheel = make(750, 750, (d) => {
  // Two circles in one path, with evenodd, leave the inner one of radius 319 unpainted for the
  // slices. Each arc ends 0.1 beside its start because an arc back to the very same point draws
  // nothing.
  d.path('M375 0a375 375 0 1 0 .1 0ZM375 56a319 319 0 1 1-.1 0Z', d.fade(['#f8674c', '#c92a1e']), {
    'fill-rule': 'evenodd',
  })
  // The gold line covers radii 317.5 to 326.5 and so hides the ring's inner edge at 319.
  d.circle(375, 375, 322, 'none', { stroke: gold, 'stroke-width': 9 }).circle(375, 375, 370, 'none', {
    stroke: '#ffb25a',
    'stroke-width': 7,
  })
  for (let i = 0; i < 24; i++) {
    // The lamps are 15 degrees apart. Their number has to stay even, or two of the same colour
    // would meet where the circle closes.
    const turn = (i / 24) * Math.PI * 2
    d.circle(375 + Math.cos(turn) * 346, 375 + Math.sin(turn) * 346, 9, i % 2 ? '#ffffff' : gold)
  }
})

/** The knob in the middle of the wheel, with its pointer. */
const knob = (first: string, second: string, on = true) =>
  make(200, 242, (d) => {
    const [from, to] = on ? ['#ff7a5c', '#d4301f'] : ['#c9ccd6', '#9298a8']
    // The pointer comes before the circles, which cover its base and leave the tip above y 46.
    d.path('M100 0 140 96H60Z', to)
    d.circle(100, 142, 96, on ? gold : '#e3e5eb').circle(100, 142, 84, d.fade([from, to]))
    // Without a second line the first one moves down to the middle and grows from 42 to 50.
    text(d, first, 100, second ? 136 : 158, second ? 42 : 50, '#ffffff')
    if (second) text(d, second, 100, 184, 42, '#ffffff')
  })

const prize = (place: string) =>
  make(120, 120, (d) => {
    chest(d, 12, 16, 96)
    // An empty place leaves the chest without a badge. The empty group lets the text function
    // follow in the same chain.
    if (place) d.circle(94, 28, 22, gold).group({}, () => text(d, place, 94, 38, 28, deep))
  })

/** Pictures of the coupon grabbing and the lucky draws, by path without the ending. */
export const games: Record<string, () => Drawing> = {
  'coupon/dialog/banner': make(586, 230, (d) => {
    d.path('M40 0H546q40 0 40 40V170Q293 250 0 170V40Q0 0 40 0Z', d.fade(['#f8674c', '#e0402c']))
    for (const [x, y, r] of [
      [90, 70, 22],
      [500, 60, 26],
      [150, 150, 14],
      [440, 150, 15],
    ] as const)
      coin(d, x, y, r)
    text(d, '活动太火爆啦', 293, 118, 52, cream)
  }),
  'coupon/dialog/btn-bg': () => button('', '#ffb25a', '#f0563f', 240, 80),
  'coupon/bg-line': make(710, 60, (d) =>
    d
      .path('M0 60V30Q0 0 30 0H680Q710 0 710 30V60Z', cream)
      .stroke('M24 30H686', '#f7c98c', 4, { 'stroke-dasharray': '14 12' }),
  ),
  'coupon/bg-big': make(710, 900, (d) => {
    d.rect(0, 0, 710, 900, cream, { rx: 30 })
    d.rect(16, 16, 678, 868, 'none', { rx: 20, stroke: '#f7c98c', 'stroke-width': 3 })
  }),
  'coupon/rob': make(670, 230, (d) => {
    d.rect(0, 0, 670, 230, d.fade(['#ff9a62', '#f0563f'], 'across'), { rx: 24 })
    d.rect(12, 12, 646, 206, cream, { rx: 16 })
    d.circle(588, 115, 52, d.fade(['#ff7a5c', red]))
    text(d, '抢', 588, 133, 52, '#ffffff')
  }),
  'coupon/item': ribbon(''),
  'coupon/season/top': make(750, 760, (d) => {
    festive(d, '#ff9a5c', '#f4573b')
    // The colour fades in from nothing to the ground's own lower colour, so rays and coins vanish
    // and the picture ends in one plain tone.
    d.rect(0, 520, 750, 240, d.fade([['#f4573b', 0], '#f4573b']))
  }),
  'coupon/season/name': ribbon('霁川消费季'),
  'coupon/season/activities': ribbon('限时抢券'),
  'coupon/season/grab': ribbon('准点开抢'),
  'coupon/null': make(600, 360, (d) => {
    d.ellipse(300, 312, 210, 20, '#f8dcb8')
    chest(d, 200, 100, 200)
    d.path(
      'M96 140a18 18 0 0 1 4-36q10-26 38-20 20-20 42 2 28-2 28 26 18 4 14 28ZM430 106a13 13 0 0 1 3-26q8-18 28-14 15-14 30 2 20 0 20 18 13 4 10 20Z',
      '#fbe6c9',
    )
  }),
  'coupon/bg-yun': clouds,
  'coupon/bg-footer': make(750, 200, (d) => {
    d.rect(0, 0, 750, 200, d.fade(['#ffeccd', '#ffd9a8']))
    d.rect(125, 46, 500, 100, d.fade(['#ff7a5c', '#d4301f']), { rx: 50 })
    text(d, '我的券包', 375, 110, 42, cream)
  }),
  'coupon/cp-res-fix': popup('恭喜抢到啦', '优惠券已放入您的券包', '去看看'),
  'coupon/cp-res-over': popup('来晚了一步', '本场优惠券已抢完', '下次早点来'),
  'coupon/icon-m': make(60, 60, (d) =>
    d.circle(30, 30, 27, '#c4c6cf').group({}, () => text(d, '¥', 30, 42, 34, '#ffffff')),
  ),
  'coupon/icon-m-active': make(60, 60, (d) =>
    d.circle(30, 30, 27, '#f0563f').group({}, () => text(d, '¥', 30, 42, 34, '#ffffff')),
  ),
  'coupon/pkg-wks': pack('未开始', '#ffb25a', '#f08a2c'),
  'coupon/pkg-qsy': pack('去使用', '#ff7a5c', '#e0402c'),
  'coupon/pkg-ysy': pack('已使用', '#c4c8d2', '#a3a8b6'),
  'coupon/pkg-ygq': pack('已过期', '#c4c8d2', '#a3a8b6'),
  'coupon/pkg-ffz': pack('发放中', '#ffb25a', '#f0563f'),
  'coupon/pkg-ffsb': pack('已作废', '#c4c8d2', '#a3a8b6'),
  'coupon/promo-code/bg': make(750, 620, (d) => {
    festive(d, '#ff8a5c', '#f0563f')
    d.rect(0, 420, 750, 200, d.fade([['#f4f6f9', 0], '#f4f6f9']))
  }),
  'coupon/promo-code/coupon-bg': make(690, 420, (d) => {
    d.path(
      'M24 0H666q24 0 24 24V270a18 18 0 0 0 0 36V396q0 24-24 24H24q-24 0-24-24V306a18 18 0 0 0 0-36V24Q0 0 24 0Z',
      '#ffffff',
    )
    // The line lies at 288, halfway between the ends of the side notches at 270 and 306.
    d.stroke('M34 288H656', '#f3d3b4', 3, { 'stroke-dasharray': '3 11' })
  }),

  'my/activity/bg-container': make(750, 1624, (d) => festive(d)),
  'my/activity/bg': wheel,
  'my/activity/icon-board': make(600, 130, (d) => {
    d.stroke('M90 0V30M510 0V30', '#a8552c', 12)
    d.rect(10, 22, 580, 104, d.fade(['#ffe7a6', '#ffc34f']), { rx: 26 }).rect(22, 34, 556, 80, cream, { rx: 18 })
  }),
  'my/activity/bg-section': ribbon(''),
  'my/activity/icon-modal': make(560, 180, (d) => {
    d.path('M0 180V70Q0 40 30 40H530Q560 40 560 70V180Z', d.fade(['#f8674c', '#e0402c']))
    chest(d, 205, 0, 150)
  }),
  'my/activity/pointer': knob('立即', '抽奖'),
  'my/activity/pointer2': knob('已', '抽完', false),

  'luckyWheel/prize-bg': make(750, 1200, (d) => {
    festive(d)
    // With the stroke painted first, the fill covers its inner half, so the outline does not eat
    // into the characters.
    text(d, '幸运大转盘', 375, 130, 84, cream, { stroke: deep, 'stroke-width': 3, 'paint-order': 'stroke' })
  }),
  'luckyWheel/disc': wheel,
  'luckyWheel/disc-footer': make(600, 110, (d) =>
    d
      .path('M90 0H510L590 84Q600 110 570 110H30Q0 110 10 84Z', d.fade(['#f8674c', deep]))
      .path('M70 22H530L548 42H52Z', gold),
  ),
  'luckyWheel/btn-bg': () => button('', '#ffe7a6', '#f9b233', 440, 96),
  'luckyWheel/state1': knob('开始', '抽奖'),
  'luckyWheel/state3': knob('已', '结束', false),
  'luckyWheel/state4': knob('未', '开始', false),
  'luckyWheel/prize': prize(''),
  ...Object.fromEntries(
    ['1', '2', '3', '4', '5', '6', '7', '8'].map((place) => [`luckyWheel/prize${place}`, prize(place)]),
  ),
  'luckyWheel/prize-box1': prize(''),
  'luckyWheel/dialog': make(560, 240, (d) => {
    d.path('M0 240V110Q0 80 30 80H530Q560 80 560 110V240Z', d.fade(['#f8674c', '#e0402c']))
    chest(d, 190, 0, 180)
    for (const [x, y, r] of [
      [90, 140, 20],
      [470, 130, 24],
      [140, 200, 12],
      [430, 196, 13],
    ] as const)
      coin(d, x, y, r)
  }),
  'luckyWheel/redRain/bg': make(750, 1624, (d) => {
    festive(d, '#f0503a', '#8f1a1a')
    // This generator is separate from the one for the coins, so changing the packets leaves the
    // coins where they are.
    const random = seededRandom('rain')
    for (let i = 0; i < 9; i++) {
      // A packet is drawn at 0, 0, so the group has to place it, and it turns around its upper
      // left corner. Opacity set on the group fades the packet as a whole; set on each shape, the
      // flap and body would show through the seal.
      d.group(
        {
          transform: `translate(${random.whole(0, 680)} ${random.whole(420, 1400)}) rotate(${random.whole(-30, 30)}) scale(${random.pick([0.7, 0.9, 1.1])})`,
          opacity: 0.55,
        },
        () => packet(d),
      )
    }
    text(d, '红包雨', 375, 300, 150, cream, { stroke: deep, 'stroke-width': 6, 'paint-order': 'stroke' })
    text(d, '接住好运 满载而归', 375, 376, 40, gold)
  }),
  'luckyWheel/redRain/begin': () => button('开始抢红包', '#ffe7a6', '#f9b233', 460, 120, brown),
  'luckyWheel/redRain/list': () => button('我的奖品', '#ff9a62', '#e0402c', 460, 110),
  'luckyWheel/redRain/title': ribbon('红包雨'),
  'luckyWheel/redRain/red-packet': make(86, 122, (d) => packet(d)),
  'luckyWheel/redRain/red-packet2': make(86, 122, (d) => packet(d)),
  'luckyWheel/redRain/box': make(216, 380, (d) => {
    d.path('M24 190H192L180 370Q178 380 168 380H48Q38 380 36 370Z', d.fade(['#ffd86b', '#f0932c']))
    d.ellipse(108, 190, 92, 26, brown).ellipse(108, 196, 76, 17, '#5a2412')
    // The front half of the rim comes after the dark opening and covers its lower edge, which
    // makes the box look hollow.
    d.path('M16 190a92 30 0 0 0 184 0v14a92 30 0 0 1-184 0Z', gold)
    d.circle(108, 292, 44, red)
    text(d, '福', 108, 310, 52, gold)
  }),
  'luckyWheel/scratchCard/top-bg': make(750, 560, (d) => {
    festive(d, '#ff9a3c', '#f0563f')
    text(d, '刮刮乐', 375, 190, 130, cream, { stroke: brown, 'stroke-width': 5, 'paint-order': 'stroke' })
    text(d, '刮一刮 好运来', 375, 256, 36, cream)
  }),
  'luckyWheel/scratchCard/prize-box': make(650, 460, (d) => {
    d.rect(0, 0, 650, 460, d.fade(['#ffe29a', '#ffbe45']), { rx: 36 }).rect(18, 18, 614, 424, cream, { rx: 26 })
  }),
  'luckyWheel/scratchCard/prize-box-cover': make(600, 150, (d) => {
    d.path('M0 150V60Q0 20 40 20H560Q600 20 600 60V150Z', d.fade(['#ffb25a', '#f0563f']))
    for (const [x, y, r] of [
      [60, 70, 15],
      [470, 110, 12],
    ] as const)
      coin(d, x, y, r)
  }),
  'luckyWheel/scratchCard/prize-grey': make(627, 312, (d) => {
    d.rect(0, 0, 627, 312, d.fade(['#d3d7df', '#b7bcc8', '#cfd3dc'], 'across'))
    let weave = ''
    // Each line climbs 312 over a run of 312, the height of the card, and so slants at 45 degrees.
    // The first starts at -312 to pass through the upper left corner; starting at 0 would leave
    // that corner bare.
    for (let x = -312; x < 627; x += 26) weave += `M${x} 312L${x + 312} 0`
    d.stroke(weave, '#ffffff', 3, { opacity: 0.28 })
    text(d, '刮开有惊喜', 313, 176, 54, '#8a90a0')
  }),

  'giftBag/img-coupon-top': make(750, 720, (d) => {
    festive(d)
    text(d, '大礼包', 375, 170, 120, cream, { stroke: deep, 'stroke-width': 5, 'paint-order': 'stroke' })
    text(d, '一键领取 出游更省', 375, 236, 36, gold)
    chest(d, 225, 270, 300)
  }),
  'giftBag/btn-get': () => button('立即领取', '#ffe7a6', '#f9b233', 460, 116, brown),
  'giftBag/btn-know': () => button('知道了', '#ff7a5c', '#e0402c', 360, 96),
  'giftBag/icon-title-left': make(90, 24, (d) =>
    d.path('M0 12 60 8V16Z', gold).path('M66 12l12-10 12 10-12 10Z', gold),
  ),
  'giftBag/icon-title-right': make(90, 24, (d) =>
    d.path('M90 12 30 8V16Z', gold).path('M0 12l12-10 12 10-12 10Z', gold),
  ),
  'giftBag/img-dialog': make(600, 700, (d) => {
    d.rect(0, 110, 600, 590, cream, { rx: 36 })
    d.path('M0 240V146Q0 110 36 110H564Q600 110 600 146V240Q300 320 0 240Z', d.fade(['#f8674c', '#e0402c']))
    chest(d, 200, 10, 200)
  }),
}
